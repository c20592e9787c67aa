#pragma once

#include "engine/data/AssetRef.h"
#include "engine/render/Texture.h"
#include "engine/scene/Component.h"

namespace BattleModel {
struct BuffForView;
}
namespace Engine {
class Image;
class Label;
class LocalizedText;
}  // namespace Engine

namespace GamePlay {

// One line of the list of buffs: the icon in a circle of the turns that are left, and what the buff does.
class BuffInfo final : public Engine::Component {
public:
    void SetContent(const BattleModel::BuffForView& buff);
    // Takes no room then.
    void Clear() { Object().SetActive(false); }
    bool HasContent() const { return Object().IsActiveSelf(); }
    float GetVerticalMargin() const;

    void Fields(Engine::FieldVisitor& v) override;

private:
    void ShowTurns(int turns, bool isForever);

    Engine::Ref<Engine::Image> turnCircle, buffIcon;
    Engine::Ref<Engine::Label> buffContent, buffDuration, buffStack;
    Engine::Ref<Engine::LocalizedText> _localize;
    Engine::Ref<Engine::SceneObject> _durationInfinity;
    Engine::AssetRef<Engine::Sprite> defaultIcon;
    Engine::AssetRef<Engine::Sprite> _duration1Circle, _duration2Circle, _duration3Circle, _duration4Circle,
        _durationMoreCircle;
};

}  // namespace GamePlay
