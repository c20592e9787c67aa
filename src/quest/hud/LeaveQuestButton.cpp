#include "quest/hud/LeaveQuestButton.h"

#include "engine/ui/Button.h"
#include "quest/level/ILevelManager.h"

namespace Tavrin::Omber::QuestGUI {

void LeaveQuestButton::OnCreate() {
    if (auto* button = Get<Engine::Button>()) button->Clicked.Connect(Owned(), [this] { LeaveQuest(); });
}

void LeaveQuestButton::LeaveQuest() {
    if (auto* level = dynamic_cast<GamePlay::ILevelManager*>(ILevelStage::Current())) level->OnLeaveQuestButton();
}

}  // namespace Tavrin::Omber::QuestGUI
