#include "quest/Quest.h"

#include "quest/road/CameraViewBound.h"
#include "quest/road/SceneSky.h"
#include "quest/texts/TextMeshManager.h"

void RegisterQuest(Engine::Registry& registry) {
    registry.Add<Tavrin::Omber::QuestRoad::CameraViewBound>();
    registry.Add<SceneSky>();
    registry.Add<Tavrin::Omber::QuestGUI::FloatingText::FloatingText>();
    registry.Add<Tavrin::Omber::QuestGUI::FloatingText::TextMeshManager>();
}
