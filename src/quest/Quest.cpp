#include "quest/Quest.h"

#include "quest/hud/BottomTextPopupView.h"
#include "quest/hud/LeaveQuestButton.h"
#include "quest/hud/QuestTitleForQA.h"
#include "quest/hud/WalkProgressBar.h"
#include "quest/hud/WalkerUIGroup.h"
#include "quest/interaction/DropItemInteractionPoint.h"
#include "quest/interaction/InteractionPointCollector.h"
#include "quest/level/LevelManagerView.h"
#include "quest/phases/CutsceneManagerView.h"
#include "quest/phases/WalkingManagerView.h"
#include "quest/road/CameraViewBound.h"
#include "quest/road/LevelRoadView.h"
#include "quest/road/SceneSky.h"
#include "quest/road/SceneryActor.h"
#include "quest/road/ShadowOnSpline.h"
#include "quest/road/WayItems.h"
#include "quest/run/SceneSwitchPresenter.h"
#include "quest/summary/HeroSummaryPanel.h"
#include "quest/summary/ItemSummaryScrollingPanel.h"
#include "quest/summary/QuestSummaryPanel.h"
#include "quest/summary/RewardBars.h"
#include "quest/summary/SubQuestSummaryPanel.h"
#include "quest/talk/CutsceneUIGroup.h"
#include "quest/talk/DialogMaid.h"
#include "quest/talk/EmoticonContainer.h"
#include "quest/texts/TextMeshManager.h"

void RegisterQuest(Engine::Registry& registry) {
    registry.Add<Tavrin::Omber::QuestRoad::CameraViewBound>();
    registry.Add<Tavrin::Omber::QuestRoad::LevelRoadView>();
    registry.Add<Tavrin::Omber::QuestRoad::WayItems>();
    registry.Add<SceneSky>();
    registry.Add<SceneryActor>();
    registry.Add<ShadowOnSpline>();
    registry.Add<GamePlay::LevelManagerView>();
    registry.Add<Tavrin::Omber::Quest::SceneSwitchInstaller>();
    registry.Add<GamePlay::WalkingManagerView>();
    registry.Add<GamePlay::CutsceneManagerView>();
    registry.Add<GamePlay::CutsceneUIGroup>();
    registry.Add<DialogMaid>();
    registry.Add<EmoticonContainer>();
    registry.Add<EmoticonStage>();
    registry.Add<GamePlay::WalkerUIGroup>();
    registry.Add<WalkProgressBar>();
    registry.Add<QuestTitleForQA>();
    registry.Add<Tavrin::Omber::QuestGUI::BottomTextPopupView>();
    registry.Add<Tavrin::Omber::QuestGUI::LeaveQuestButton>();
    registry.Add<Tavrin::Omber::QuestSceneView::InteractionPointCollector>();
    registry.Add<Tavrin::Omber::QuestSceneView::DropItemInteractionPoint>();
    registry.Add<Tavrin::Omber::QuestSceneView::SceneObjectInteractionPoint>();
    registry.Add<Tavrin::Omber::QuestGUI::FloatingText::FloatingText>();
    registry.Add<Tavrin::Omber::QuestGUI::FloatingText::TextMeshManager>();
    registry.Add<Tavrin::Omber::QuestSummary::HeroSummaryPanel>();
    registry.Add<Tavrin::Omber::QuestSummary::ExpRewardBar>();
    registry.Add<Tavrin::Omber::QuestSummary::SimpleRewardBar>();
    registry.Add<Tavrin::Omber::QuestSummary::ItemSummaryScrollingPanel>();
    registry.Add<Tavrin::Omber::QuestSummary::SubQuestSummaryPanel>();
    registry.Add<Tavrin::Omber::QuestSummary::QuestSummaryPanel>();
}
