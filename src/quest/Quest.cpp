#include "quest/Quest.h"

#include "quest/level/LevelManagerView.h"
#include "quest/phases/CutsceneManagerView.h"
#include "quest/phases/WalkingManagerView.h"
#include "quest/road/CameraViewBound.h"
#include "quest/road/LevelRoadView.h"
#include "quest/road/SceneSky.h"
#include "quest/run/SceneSwitchPresenter.h"
#include "quest/texts/TextMeshManager.h"

void RegisterQuest(Engine::Registry& registry) {
    registry.Add<Tavrin::Omber::QuestRoad::CameraViewBound>();
    registry.Add<Tavrin::Omber::QuestRoad::LevelRoadView>();
    registry.Add<SceneSky>();
    registry.Add<GamePlay::LevelManagerView>();
    registry.Add<Tavrin::Omber::Quest::SceneSwitchInstaller>();
    registry.Add<GamePlay::WalkingManagerView>();
    registry.Add<GamePlay::CutsceneManagerView>();
    registry.Add<Tavrin::Omber::QuestGUI::FloatingText::FloatingText>();
    registry.Add<Tavrin::Omber::QuestGUI::FloatingText::TextMeshManager>();
}
