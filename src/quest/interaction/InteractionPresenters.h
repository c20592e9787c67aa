#pragma once

#include <span>
#include <vector>

#include "async/executors/Executor.h"
#include "quest/interaction/DropItemInteractionPoint.h"
#include "quest/interaction/SceneObjectInteractionPoint.h"

namespace Engine {
class Random;
}
namespace Tavrin::Omber::QuestGUI {
class IBottomTextPopupView;
}

namespace Tavrin::Omber::QuestSceneView {

// Deals the quest's chests to the places that a level has for them. The points belong to the scene, and may be gone.
class DropItemInteractionPresenter {
public:
    // All outlive it.
    DropItemInteractionPresenter(Tessel::IExecutor& executor, std::span<DropItemInteractionPoint* const> dropItemPoints,
                                 std::span<const DropItem> dropItems, IDropItemPickRecord& itemRecord,
                                 Common::Audio::IAudioManagerPresenter* audioPresenter, Engine::Random& random);

    void Activate() { SetClickable(true); }
    void Deactivate() { SetClickable(false); }

private:
    void SetClickable(bool clickable);

    std::vector<Engine::Ref<DropItemInteractionPoint>> _points;
};

// Shows what the things of a level have to say.
class SceneObjectDescriptionPresenter {
public:
    SceneObjectDescriptionPresenter(QuestGUI::IBottomTextPopupView& popupView, Tessel::IExecutor& executor,
                                    std::span<SceneObjectInteractionPoint* const> points);

    void Activate() { SetClickable(true); }
    void Deactivate();

private:
    void SetClickable(bool clickable);

    Engine::Ref<QuestGUI::IBottomTextPopupView> _popupView;
    std::vector<Engine::Ref<SceneObjectInteractionPoint>> _points;
};

}  // namespace Tavrin::Omber::QuestSceneView
