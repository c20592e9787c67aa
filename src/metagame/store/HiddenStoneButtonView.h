#pragma once

#include <functional>
#include <string>

#include "engine/ui/PointerEvents.h"
#include "metagame/store/RankLook.h"

namespace Engine {
class Animator;
class Image;
}  // namespace Engine
namespace Tavrin::Omber::Common::Audio {
class IAudioManagerPresenter;
}

namespace Tavrin::Omber::GUI {

// A stone that waits to be touched, by a finger that comes down on it or passes over it. Then it cracks, and lights up
// in the colour of what is in it.
class HiddenStoneButtonView final : public Engine::Component,
                                    public Engine::IPointerDownHandler,
                                    public Engine::IPointerEnterHandler {
public:
    void Fields(Engine::FieldVisitor& v) override;

    // The presenter outlives it.
    void InitView(Common::Audio::IAudioManagerPresenter& audioPresenter, std::string SFXKey,
                  const Engine::AssetRef<Engine::Sprite>& stone, const RankLook& rank);
    void Show();
    void Hide();
    // The first one counts; any other only sounds and shines again.
    void Click();
    void EnableClick() { _clickEnabled = true; }
    void DisableClick() { _clickEnabled = false; }

    void OnPointerDown(Engine::PointerEvent&) override { Click(); }
    void OnPointerEnter(Engine::PointerEvent& event) override {
        if (event.isPressed) Click();
    }

    std::function<void()> onClick;

private:
    Engine::Ref<Engine::Animator> _animator;
    Engine::Ref<Engine::Image> _stone, _crack, _glow;
    EffectPlace _particle;

    Common::Audio::IAudioManagerPresenter* _audioPresenter = nullptr;
    std::string _SFXKey;
    bool _isClicked = false, _clickEnabled = false;
};

}  // namespace Tavrin::Omber::GUI
