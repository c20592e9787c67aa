#include "quest/hud/WalkerUIGroup.h"

#include <algorithm>
#include <cmath>

#include "engine/render/Screen.h"
#include "engine/ui/Input.h"
#include "quest/hud/WalkProgressBar.h"
#include "quest/level/LevelInfo.h"
#include "quest/level/LevelManagerView.h"
#include "quest/phases/WalkingManagerView.h"
#include "quest/road/LevelRoadView.h"
#include "ui/common/PointerButton.h"
#include "ui/shell/CheckPanel.h"

namespace GamePlay {

using namespace Engine;

void WalkerUIGroup::Fields(FieldVisitor& v) {
    v("_minWalkSpeed", _minWalkSpeed);
    v("_maxWalkSpeed", _maxWalkSpeed);
    v("_maxDragDistance", _maxDragDistance);
    v("_progress", _progress);
}

void WalkerUIGroup::SetLevel(LevelManagerView& level) { _level = &level; }

bool WalkerUIGroup::IsFor(const ILevelPhase& phase) const {
    return dynamic_cast<const WalkingManagerView*>(&phase) != nullptr;
}

void WalkerUIGroup::SetVisible(bool visible) {
    Object().SetActive(visible);
    if (visible) ShowRoad();
}

// From the road's first point, before which nobody walks, to where the level ends.
void WalkerUIGroup::ShowRoad() {
    const LevelEventModel& events = *_level->Level().EventData;
    const auto& road = *_level->Scenery().Road;
    std::vector<float> battles;
    for (const int index : events.GetBattlesIndices()) battles.push_back(road.GetRoadPointDistance(index));
    const int boss = events.IsLastSubQuest() ? static_cast<int>(battles.size()) - 1 : -1;
    _progress->SetLevelNameByID(_level->Level().Name);
    _progress->Init(road.GetRoadPointDistance(0), road.GetRoadPointDistance(events.eventPoints.back().RoadPointIndex),
                    battles, boss);
    _progress->UpdateDistance(_level->WalkingPresenter().CurrentDistance());
}

void WalkerUIGroup::SetFunctional(bool isWorking) {
    if (_screenWalkButton) _screenWalkButton->SetEnabled(isWorking);
    _keyShare = 0;
    if (!isWorking) return _screenButtonImpl.reset();
    _screenWalkButton = _level->Get<Tavrin::Omber::Common::GUIUtility::PointerButton>();
    if (!_screenWalkButton) return;
    _screenWalkButton->SetEnabled(true);
    _screenButtonImpl.emplace(Clock(), _minWalkSpeed, _maxWalkSpeed);
    _screenButtonImpl->EnterWalkingPhase(*_screenWalkButton, _level->WalkingPresenter(),
                                         static_cast<float>(Part<Screen>().Width()) * _maxDragDistance);
}

void WalkerUIGroup::OnUpdate() {
    if (!_screenButtonImpl) return;
    WalkByKeys();
    _progress->UpdateDistance(_level->WalkingPresenter().CurrentDistance());
}

// A key that stays down walks first, and then runs.
void WalkerUIGroup::WalkByKeys() {
    constexpr float kFirst = 0.3f, kSecondsToRun = 1.2f;
    const Input& input = Part<Input>();
    const CheckPanel* const question = _level->Scenery().Ui->CheckPanelSmall();
    const bool isAsked = question && question->IsShown();
    const int way = isAsked ? 0 : input.IsHeld(InputKey::Right) - input.IsHeld(InputKey::Left);
    if (way == 0) {
        if (std::exchange(_keyShare, 0.0f) != 0) _screenButtonImpl->StopWalking();
        return;
    }
    const bool isNew = _keyShare * way <= 0;
    const float grown = std::abs(_keyShare) + Clock().UnscaledDelta() * (1 - kFirst) / kSecondsToRun;
    _keyShare = way * (isNew ? kFirst : std::min(grown, 1.0f));
    _screenButtonImpl->StartWalking(_keyShare);
}

}  // namespace GamePlay
