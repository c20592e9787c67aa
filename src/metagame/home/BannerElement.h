#pragma once

#include <functional>
#include <string>

#include "async/executors/Executor.h"
#include "engine/core/Clock.h"
#include "engine/scene/Component.h"

namespace Engine {
class Image;
}

namespace Tavrin::Omber::GUI {

class WebPictures;

// A banner that is pressed: small in the strip, or large above it. It has a button beside it.
class BannerElement final : public Engine::Component {
public:
    void Fields(Engine::FieldVisitor& v) override;
    void OnUpdate() override { _executor.Resume(Clock().Delta()); }

    void AddClickAction(std::function<void()> action);
    // The picture comes when it has arrived; until then, and if it doesn't, the card is bare. A further load ends the
    // one before it. The pictures outlive the element.
    void LoadImage(WebPictures& pictures, const std::string& address);
    // Back to the bare card.
    void ClearImage();
    void ShowIndicator(bool isSelected);

private:
    Tessel::Routine Load(WebPictures& pictures, std::string address);

    Engine::Ref<Engine::Image> _image;
    Engine::Ref<Engine::SceneObject> _indicator;
    Tessel::Executor _executor{*this};
};

}  // namespace Tavrin::Omber::GUI
