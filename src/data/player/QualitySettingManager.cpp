#include "data/player/QualitySettingManager.h"

#include <algorithm>

namespace Tavrin::Omber {
namespace {

constexpr GraphicsQuality kDefault = GraphicsQuality::Mid;
constexpr float HIGH_DPI = 401, MID_DPI = 250, LOW_DPI = 125;
constexpr float kMaxHeight = 1080;

}  // namespace

QualitySettingManager::QualitySettingManager(ILocalStorage& storage, Engine::Screen& screen)
    : _storage(storage), _screen(screen) {
    screen.Changed.Connect(_connections, [this] { ApplyDeviceGraphicsSetting(); });
}

GraphicsQuality QualitySettingManager::DeviceGraphicsQuality() const {
    return static_cast<GraphicsQuality>(_storage.GetQuality(static_cast<int>(kDefault)));
}

void QualitySettingManager::Step(int steps) {
    SetGraphicsQuality(static_cast<GraphicsQuality>((static_cast<int>(DeviceGraphicsQuality()) + steps) % 3));
}

void QualitySettingManager::ApplyDeviceGraphicsSetting() {
    const Engine::Vector2 full = _screen.FullSize();
    const Engine::Vector2 size = CalculateScreenDownScaleByDpi(full.x, full.y, _screen.Dpi(), DeviceGraphicsQuality());
    _screen.SetResolution(Engine::ToInt(size.x), Engine::ToInt(size.y));
}

Engine::Vector2 QualitySettingManager::CalculateScreenDownScaleByDpi(float width, float height, float dpi,
                                                                     GraphicsQuality quality) {
    const float target = quality == GraphicsQuality::High  ? HIGH_DPI
                         : quality == GraphicsQuality::Mid ? MID_DPI
                                                           : LOW_DPI;
    if (dpi == 0) dpi = HIGH_DPI;
    const float scale = dpi > target ? target / dpi : 1;
    const float newHeight = std::min(scale * height, kMaxHeight);
    return {width / height * newHeight, newHeight};
}

}  // namespace Tavrin::Omber
