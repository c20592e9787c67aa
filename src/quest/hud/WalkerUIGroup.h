#pragma once

#include <optional>

#include "battle/view/interface/CustomUIController.h"
#include "quest/road/QuestWalkVirtualCenterImpl.h"

class WalkProgressBar;

namespace Tavrin::Omber::Common::GUIUtility {
class PointerButton;
}

namespace GamePlay {

class LevelManagerView;

// What a walk has on the screen. The team walks by drags over the whole view, and by the arrow keys.
class WalkerUIGroup final : public Engine::Component, public IUIGroup {
public:
    // Before it is shown.
    void SetLevel(LevelManagerView& level);

    bool IsFor(const ILevelPhase& phase) const override;
    void SetVisible(bool visible) override;
    void SetFunctional(bool isWorking) override;

    void Fields(Engine::FieldVisitor& v) override;
    void OnUpdate() override;
    void OnDestroy() override { SetFunctional(false); }

private:
    void ShowRoad();
    void WalkByKeys();

    float _minWalkSpeed = 0.8f, _maxWalkSpeed = 2.5f;
    float _maxDragDistance = 0.15f;  // of the screen's width
    Engine::Ref<WalkProgressBar> _progress;

    Engine::Ref<LevelManagerView> _level;
    Engine::Ref<Tavrin::Omber::Common::GUIUtility::PointerButton> _screenWalkButton;  // while it works
    std::optional<Tavrin::Omber::QuestRoad::QuestWalkVirtualCenterImpl> _screenButtonImpl;
    float _keyShare = 0;  // how far a pointer would be that did what the keys do
};

}  // namespace GamePlay
