#pragma once

#include "async/executors/Routine.h"
#include "engine/data/AssetRef.h"
#include "engine/math/Curve.h"
#include "quest/interaction/SceneObjectInteractionPoint.h"

namespace Engine {
class Template;
}

namespace Tavrin::Omber::QuestSceneView {

// A place beside the road where chests lie. A touch opens them, and shows what was in them.
class DropItemInteractionPoint final : public SceneObjectInteractionPoint {
public:
    void Initialize(Surroundings& level) override;

    void Fields(Engine::FieldVisitor& v) override;

private:
    using DropItems = std::vector<Quest::DropItemData>;

    void Touch(Surroundings& level) override;
    bool IsSpent() const override { return _dropItems.empty(); }
    void Lay(DropItems dropItems);
    Tessel::Routine PopAll(DropItems dropItems);
    Tessel::Routine Pop(Quest::DropItemData item);

    Engine::Ref<Engine::SceneObject> _goldStartFx, _goldEndFx, _silverStartFx, _silverEndFx;  // shut, and open
    Engine::AssetRef<Engine::Template> _popItem;
    float _secondsToPopItem = 0.3f, _popItemOffset = 1, _popItemDuration = 1.5f, _popItemInterval = 0.3f;
    Engine::Curve _popItemMotion, _popItemAlpha;  // over its time

    DropItems _dropItems;  // that are still in there
    Engine::Ref<Engine::SceneObject> _startFx, _endFx;
};

}  // namespace Tavrin::Omber::QuestSceneView
