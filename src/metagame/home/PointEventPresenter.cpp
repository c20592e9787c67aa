/*
 * Runs a visit to one group of rewards, from status that PointEventInfo already holds, so the page
 * opens without a request. Run fills the view, enters it and serves the queue until the back
 * button interrupts it. A press queues GetReward, which shows the notice, claims, stores the new
 * status and redraws. The group's id is kept in a field, because the redraw and the claim both
 * need it.
 */
#include "metagame/home/PointEventPresenter.h"

#include <algorithm>

#include "async/executors/Defer.h"
#include "data/design/GameData.h"
#include "data/player/PointEventInfo.h"
#include "net/backend/IBackendUser.h"

namespace Tavrin::Omber::GUI {

using Tessel::Routine;

PointEventPresenter::PointEventPresenter(OpenView openView, const PageServices& services,
                                         PointEventInfo& pointEventInfo)
    : _openView(std::move(openView)), _services(services), _pointEventInfo(pointEventInfo) {}

Routine PointEventPresenter::Run(std::string rewardGroupId, std::function<void()> disableTip) {
    // Drops the view on every way out of the routine, also when it is destroyed before its end.
    const Tessel::Defer close([this] { _view.reset(); });
    _view = _openView();
    _queue.Open();
    _currentRewardGroupId = rewardGroupId;
    Engine::Connections whileOpen;
    _view->OnGetPointEventReward.Connect(whileOpen, [this, disableTip](const std::string& id) {
        // Both are copied into the queued work, and GetReward takes them by value, since a
        // coroutine's reference parameters could dangle once it is suspended.
        _queue.TryRun([this, id, disableTip] { return GetReward(id, disableTip); });
    });
    _view->OnBack.Connect(whileOpen, [this] { _queue.Interrupt(); });

    // Needs the view and the group's id, and comes before Enter so that the page appears with its
    // content.
    UpdateRewardGroup();
    co_yield _view->Enter();
    co_yield _queue.Serve();
    co_yield _view->Leave();
}

void PointEventPresenter::UpdateRewardGroup() {
    std::vector<EventRewardViewData> rows;
    for (const Backend::RewardStatus& status : _pointEventInfo.GetRewardGroupStatus(_currentRewardGroupId)) {
        if (auto row = ViewDataOf(status)) rows.push_back(std::move(*row));
    }
    std::ranges::stable_sort(rows, std::less<>());
    // The maximum of an empty range is undefined, and front() would be, too.
    if (!rows.empty()) {
        // The bar runs up to the highest target: for targets of 10, 30 and 50 and a count of 20 it
        // gets 20 of 50. Item and count are read from the first row, so the rows of a group are
        // expected to share them.
        const int most = std::ranges::max(rows, {}, &EventRewardViewData::TargetProgress).TargetProgress;
        const ItemData* const target = _services.data.Items.Find(rows.front().TargetItemId);
        _view->UpdateTargetItem(_currentRewardGroupId, rows.front().TargetItemId, target ? target->IconKey : "",
                                rows.front().CurrentProgress, most);
    }
    // The rows are moved away, so this has to stay behind their last use.
    _view->UpdateRewardList(std::move(rows));
}

// None of what the tables don't know.
std::optional<EventRewardViewData> PointEventPresenter::ViewDataOf(const Backend::RewardStatus& status) const {
    const RewardGroupData* const reward = _services.data.RewardGroups.Find(status.Id);
    const ItemData* const item = reward ? _services.data.Items.Find(reward->RewardItemId) : nullptr;
    // Also covers an unknown reward, for which item is null.
    if (!item) return std::nullopt;
    return EventRewardViewData{.Id = status.Id,
                               .Order = reward->Order,
                               .TargetItemId = reward->TargetItemId,
                               .CurrentProgress = status.Current,
                               .TargetProgress = reward->TargetCount,
                               .RewardFigureName = item->IconKey,
                               .RewardItemKey = reward->RewardItemId,
                               .RewardCount = reward->RewardCount,
                               .Rewarded = status.Rewarded};
}

// The reward is shown before it is asked for.
Routine PointEventPresenter::GetReward(std::string id, std::function<void()> disableTip) {
    // The id is enough here: what the notice shows of a reward comes from the tables and not from
    // the status.
    const auto reward = ViewDataOf({.Id = id});
    if (!reward) co_return;
    co_yield _view->DisplayGetRewardContent(*reward);
    // The item is known to exist, as ViewDataOf has just found it under the same key.
    const bool isTreasure = _services.data.Items.At(reward->RewardItemKey).Category == ItemCategory::Treasure;
    const auto claim =
        ClaimReward(_services, *_view, isTreasure, [this, id] { return _services.user.GetPointEventReward(id); });
    co_yield claim->Do();
    if (claim->Error()) co_return;
    // Has to come first, because the redraw and the check for untaken rewards both read this
    // status.
    _pointEventInfo.SetRewardGroupStatus(_currentRewardGroupId, claim->Result().Data.RewardStatusList);
    UpdateRewardGroup();
    if (!_pointEventInfo.HasUntakenReward(_currentRewardGroupId)) disableTip();
}

}  // namespace Tavrin::Omber::GUI
