#include "quest/phases/WalkingManagerView.h"

#include <algorithm>
#include <utility>

#include "battle/view/camera/CameraRuler.h"
#include "battle/view/stage/BattleData.h"
#include "battle/view/stage/IBattleTutorials.h"
#include "battle/view/stage/IBattleUI.h"
#include "engine/core/Log.h"
#include "engine/text/Format.h"
#include "engine/text/Localization.h"
#include "quest/level/LevelInfo.h"
#include "quest/level/LevelManagerView.h"
#include "quest/road/LevelRoadView.h"
#include "quest/road/WayItems.h"

namespace GamePlay {

using namespace Engine;
using Tavrin::Omber::Common::Audio::MusicSnapshot;
using Tavrin::Tessel::NextFrame;
using Tavrin::Tessel::Routine;

namespace {

constexpr float kWalkingView = 1.2f;  // shows more of the road
constexpr float kPatience = 5;        // seconds for somebody who never gets ready
constexpr float kHalfWay = 17;        // of the road on which lessons are given
constexpr Vector2 kLessonText{1409, 572};

}  // namespace

void WalkingManagerView::Enter() {
    Log::Debug("[WalkingManagerView] Enter walking");
    LevelScenery& scenery = _level->Scenery();
    scenery.MainAudioPresenter()->SwitchSnapshot(MusicSnapshot::Main, 0.5f);
    scenery.Ui->SwitchUI(this);
    scenery.Ui->LiftCurtain();
    for (IBattleCharacterView* view : _level->Actors().Friends()) {
        view->SetVisible(true);
        view->IntoWalk();
    }
    scenery.UpdateViewBoundSizeRate(kWalkingView);
    scenery.Ruler->IntoWalk();
    if (auto* items = Tavrin::Omber::QuestRoad::WayItems::Instance()) _executer.Run(items->Lay(*_level));
    _executer.Run(_level->EndOnFailure(_level->WalkingPresenter().UpdateWalking()));
}

Routine WalkingManagerView::BeforeProcessCoroutine() {
    const auto findLate = [this] {
        const auto& friends = _level->Actors().Friends();
        const auto late = std::ranges::find_if(
            friends, [](IBattleCharacterView* view) { return view->ReadyForPhase() != CharacterPhase::WALK; });
        return late == friends.end() ? nullptr : *late;
    };
    for (float waited = 0; IBattleCharacterView* late = findLate(); waited += Clock().Delta()) {
        if (waited > kPatience) {
            Log::Error(Format("{0} isn't ready to walk, and comes along all the same", late->BodyObject().Name()));
            break;
        }
        co_yield NextFrame;
        if (IsDying()) co_return;
    }
    _level->Scenery().Ui->StartUIFunction();
    if (auto* lessons = Lessons()) lessons->TriggerTutorial(*this, LevelTutorialTriggerType::OnWalkingStart);
}

// The next phase may have taken the component's place by then: the walk still ends as it should.
Routine WalkingManagerView::ProcessCoroutine() {
    while (isInWalkingPhase) {
        _executer.Update();
        TellLessonsOfHalfWay();
        co_yield NextFrame;
    }
    if (std::exchange(_isTelling, false)) SetActive(false);  // the next walk tells it again
    for (IBattleCharacterView* view : _level->Actors().Friends()) view->LeaveWalk();
    LevelScenery& scenery = _level->Scenery();
    scenery.UpdateViewBoundSizeRate(1);
    co_yield scenery.BoundPresenter->AlignFocusForward(scenery.Road->GetWalkerBounds(),
                                                       scenery.Bound->AlignDurationBeforeBattle());
    Log::Debug("[WalkingManagerView] End walking");
    OnPhaseLeaved(*this);
    OnPhaseLeaved.DisconnectAll();
}

// ---- Lessons -------------------------------------------------------------------------------------------------------

ILevelTutorialManager* WalkingManagerView::Lessons() const {
    return _level->PlayerBattleData()->LevelTutorialManager.get();
}

void WalkingManagerView::TellLessonsOfHalfWay() {
    const auto& walk = _level->WalkingPresenter();
    if (!walk.IsMoving()) return;
    const float last = std::exchange(_lastWalkDistance, walk.CurrentDistance());
    if (last >= kHalfWay || _lastWalkDistance < kHalfWay) return;
    if (auto* lessons = Lessons()) lessons->AdvanceTutorial(*this, LevelTutorialAdvanceType::OnWalkedOverHalfWay);
}

void WalkingManagerView::SetActive(bool isActive) {
    if (auto* overlay = _level->Scenery().Ui->TutorialUi()) overlay->SetActive(isActive);
}

void WalkingManagerView::ShowText(const std::string& localizationKey) {
    IInGameTutorialUiView* const overlay = _level->Scenery().Ui->TutorialUi();
    if (!overlay) return;
    _isTelling = true;
    overlay->SetActive(true);
    overlay->SetMaskActive(true);
    overlay->UnmaskAll();
    overlay->SetErase2IndicatorActive(false);
    overlay->SetErase4IndicatorActive(false);
    overlay->SetFingerIndicatorActive(false);
    overlay->SetTapFingerIndicatorActive(false);
    overlay->SetSlideFingerIndicatorActive(true);
    overlay->SetTextActive(true);
    overlay->SetTextAlpha(1);
    overlay->SetText(Localization::Current().TranslateOrTerm(localizationKey));
    overlay->SetTextPosition(kLessonText);
    overlay->MatchSlideFingerIndicatorToTextbox();
    overlay->SetEraseFigureActive(false);
    overlay->SetReviveFigureActive(false);
}

const std::string& WalkingManagerView::GetCurrentLevelId() { return _level->Level().Name; }

}  // namespace GamePlay
