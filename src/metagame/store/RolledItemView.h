#pragma once

#include <vector>

#include "async/executors/Routine.h"
#include "metagame/store/RankLook.h"

namespace Engine {
class Animator;
class Image;
}  // namespace Engine

namespace Tavrin::Omber::GUI {

// A stone of the row from which the heroes come. When it opens, it shows the sign of who is in it.
class RolledItemView final : public Engine::Component {
public:
    void Fields(Engine::FieldVisitor& v) override;

    void InitView(const Engine::AssetRef<Engine::Sprite>& stone, const RankLook& rank);
    void Show();
    void Hide() { Object().SetActive(false); }
    float GetAnchoredPosition() const;

    Tessel::Routine PlayClickAnimation(Engine::AssetRef<Engine::Sprite> totem);
    Tessel::Routine PlayCurrentSelectInAnimation();
    Tessel::Routine PlayCurrentSelectOutAnimation();

private:
    enum Layer { Scale, Symbol };

    Tessel::Routine Play(const char* state, Layer layer);

    Engine::Ref<Engine::Animator> _animator;
    Engine::Ref<Engine::Image> stoneImage, crackImage, glowImage;
    std::vector<Engine::Ref<Engine::Image>> _totems;  // the sign, and its echoes
    EffectPlace _particle;
};

}  // namespace Tavrin::Omber::GUI
