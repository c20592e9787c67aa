#pragma once

#include "data/player/GraphicsQuality.h"
#include "data/player/LocalStorage.h"
#include "engine/math/Vector.h"
#include "engine/render/Screen.h"

namespace Tavrin::Omber {

// Keeps the player's choice of graphics quality, and draws the screen as finely.
class QualitySettingManager {
public:
    QualitySettingManager(ILocalStorage& storage, Engine::Screen& screen);

    GraphicsQuality DeviceGraphicsQuality() const;
    void SetGraphicsQuality(GraphicsQuality quality) { _storage.SetQuality(static_cast<int>(quality)); }
    // Both go round.
    void IncreaseGraphicsQuality() { Step(1); }
    void DecreaseGraphicsQuality() { Step(2); }

    // Starts from the size of the window, and again whenever that has changed.
    void ApplyDeviceGraphicsSetting();

    // The size to draw a screen of this size and density at; a density of 0 is unknown.
    static Engine::Vector2 CalculateScreenDownScaleByDpi(float width, float height, float dpi, GraphicsQuality quality);

private:
    void Step(int steps);

    ILocalStorage& _storage;
    Engine::Screen& _screen;
    Engine::Connections _connections;
};

}  // namespace Tavrin::Omber
