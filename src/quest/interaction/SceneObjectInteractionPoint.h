#pragma once

#include <string>
#include <vector>

#include "engine/scene/Component.h"
#include "quest/interaction/DropItemData.h"

class GeneralButton;
namespace Dravel {
class CoroutineExecuter;
}
namespace Engine {
class Random;
}
namespace GamePlay {
class IBattleCharacterView;
}
namespace Tavrin::Omber::Common::Audio {
class IAudioManagerPresenter;
}
namespace Tavrin::Omber::QuestGUI {
class IBottomTextPopupView;
}

namespace Tavrin::Omber::QuestSceneView {

// What a level lends to the things beside its road. It outlives them.
struct Surroundings {
    Dravel::CoroutineExecuter& Executer;
    Engine::Random& Random;
    const std::vector<GamePlay::IBattleCharacterView*>& Team;
    IDropItemPickRecord& ItemRecord;
    std::vector<Quest::DropItemData> DropItems;  // that the player is to find, until they are dealt to places
    // Each may be none.
    Common::Audio::IAudioManagerPresenter* AudioPresenter = nullptr;
    Engine::Ref<QuestGUI::IBottomTextPopupView> PopupView;
};

// A thing beside the road. When it is touched it says its text, if it has one, and does what its kind does.
class SceneObjectInteractionPoint : public Engine::Component {
public:
    // Once.
    virtual void Initialize(Surroundings& level);
    // Nobody touches what is spent.
    void SetClickable(bool clickable);
    // Of its text; empty without one.
    std::string DescriptionTerm() const { return _descriptionKey.empty() ? "" : "SceneStr/" + _descriptionKey; }

    void Fields(Engine::FieldVisitor& v) override;

protected:
    virtual void Touch(Surroundings& /*level*/) {}
    virtual bool IsSpent() const { return false; }

private:
    Engine::Ref<GeneralButton> _button;
    std::string _descriptionKey;
};

}  // namespace Tavrin::Omber::QuestSceneView
