#include "quest/Quest.h"

#include "quest/level/LevelManagerView.h"
#include "quest/phases/CutsceneManagerView.h"
#include "quest/phases/WalkingManagerView.h"
#include "quest/road/CameraViewBound.h"
#include "quest/road/LevelRoadView.h"
#include "quest/road/SceneSky.h"
#include "quest/summary/HeroSummaryPanel.h"
#include "quest/summary/ItemSummaryScrollingPanel.h"
#include "quest/summary/QuestSummaryPanel.h"
#include "quest/summary/RewardBars.h"
#include "quest/summary/SubQuestSummaryPanel.h"
#include "quest/texts/TextMeshManager.h"

void RegisterQuest(Engine::Registry& registry) {
    registry.Add<Tavrin::Omber::QuestRoad::CameraViewBound>();
    registry.Add<Tavrin::Omber::QuestRoad::LevelRoadView>();
    registry.Add<SceneSky>();
    registry.Add<GamePlay::LevelManagerView>();
    registry.Add<GamePlay::WalkingManagerView>();
    registry.Add<GamePlay::CutsceneManagerView>();
    registry.Add<Tavrin::Omber::QuestGUI::FloatingText::FloatingText>();
    registry.Add<Tavrin::Omber::QuestGUI::FloatingText::TextMeshManager>();
    registry.Add<Tavrin::Omber::QuestSummary::HeroSummaryPanel>();
    registry.Add<Tavrin::Omber::QuestSummary::ExpRewardBar>();
    registry.Add<Tavrin::Omber::QuestSummary::SimpleRewardBar>();
    registry.Add<Tavrin::Omber::QuestSummary::ItemSummaryScrollingPanel>();
    registry.Add<Tavrin::Omber::QuestSummary::SubQuestSummaryPanel>();
    registry.Add<Tavrin::Omber::QuestSummary::QuestSummaryPanel>();
}
