/*
 * Runs a visit to the missions and keeps the latest list for HasCompletedMissions. Run fetches the
 * missions, opens a view, fills it and then serves the queue, in which each press for a reward
 * becomes a GetReward. The back button and a failed claim both interrupt the queue, so either way
 * the view leaves in the same manner. _missions outlives the visit, and RefreshMissionStatus can
 * renew it without a view.
 */
#include "metagame/home/MissionPresenter.h"

#include <algorithm>

#include "data/backend/MissionCalls.h"
#include "data/design/GameData.h"

namespace Tavrin::Omber::GUI {

using Tessel::IReturn;
using Tessel::None;
using Tessel::Routine;

MissionPresenter::MissionPresenter(OpenView openView, const PageServices& services)
    : _openView(std::move(openView)), _services(services) {}

Routine MissionPresenter::Run(IReturn<None>& ret) {
    const auto request = _services.Send([this] { return _services.user.GetMissions(); });
    co_yield request->Do();
    // A failed request ends the visit before a view is opened, so there is nothing to close.
    if (request->Error()) {
        ret.Fail(request->Error());
        co_return;
    }
    // Lets go of the view however the routine ends. Being declared before whileOpen, it runs after
    // the connections are destroyed.
    const Tessel::Defer close([this] { _view.reset(); });
    _view = _openView();
    // An error left from an earlier visit would otherwise make this one fail at its end.
    _error = nullptr;
    _queue.Open();
    Engine::Connections whileOpen;
    _view->OnGetMissionReward.Connect(whileOpen, [this](const std::string& category, const std::string& id) {
        // The ids are copied, because the references of the signal may be gone when the queue runs
        // the reward.
        _queue.TryRun([this, category, id] { return GetReward(category, id); });
    });
    _view->OnBack.Connect(whileOpen, [this] { _queue.Interrupt(); });

    UpdateMissionList(request->Result().Data.Missions);
    co_yield _view->Enter();
    co_yield _queue.Serve();
    co_yield _view->Leave();
    // The error of a claim is handed on only after the view has left.
    if (_error) ret.Fail(_error);
}

Routine MissionPresenter::RefreshMissionStatus(IReturn<None>& ret) {
    const auto request = _services.user.GetMissions();
    co_yield request->Do();
    if (request->Error()) {
        ret.Fail(request->Error());
    } else {
        // Sets the list directly: UpdateMissionList would also use _view, which is null outside a
        // visit.
        _missions = GetMissionViewData(request->Result().Data.Missions);
    }
}

// The reward is shown before it is asked for.
Routine MissionPresenter::GetReward(std::string category, std::string missionId) {
    const MissionData* const mission = _services.data.Missions.Find(missionId);
    const ItemData* const item = mission ? _services.data.Items.Find(mission->ItemId) : nullptr;
    // An id that the tables don't know ends here, before a notice is shown or anything is sent.
    // The check covers a missing mission as well, since item is null then.
    if (!item) co_return;
    co_yield _view->DisplayGetRewardContent({.MissionId = missionId,
                                             .Category = category,
                                             .RewardFigureName = item->IconKey,
                                             .RewardItemKey = item->Id,
                                             .RewardCount = mission->RewardCount});
    const auto claim = ClaimReward(_services, *_view, item->Category == ItemCategory::Treasure,
                                   [=, this] { return _services.user.GetMissionReward(category, missionId); });
    co_yield claim->Do();
    if (claim->Error()) {
        _error = claim->Error();
        _queue.Interrupt();
    } else {
        // The answer to the claim brings the new missions, so no second GetMissions is needed.
        UpdateMissionList(claim->Result().Data.Missions);
    }
}

void MissionPresenter::UpdateMissionList(const MissionPack& pack) {
    _missions = GetMissionViewData(pack);
    _view->UpdateMissionList(_missions);
}

bool MissionPresenter::HasCompletedMissions() const {
    // Missions marked Complete were dropped from _missions, so this is true only for one that is
    // reached and not yet Complete.
    return std::ranges::any_of(_missions, &MissionViewData::IsReached);
}

// Those that the tables don't know can't be shown.
std::vector<MissionViewData> MissionPresenter::GetMissionViewData(const MissionPack& pack) const {
    std::vector<MissionViewData> rows;
    for (const auto& [category, missions] : pack) {
        for (const Mission& mission : missions) {
            const MissionData* const data = _services.data.Missions.Find(mission.MissionId);
            const ItemData* const item = data ? _services.data.Items.Find(data->ItemId) : nullptr;
            // A null item also stands for null data, so both may be used below this line.
            if (mission.Complete || !item) continue;
            rows.push_back({.MissionId = mission.MissionId,
                            .Order = data->Order,
                            .Category = category,
                            .CurrentProgress = mission.Current,
                            .TargetProgress = mission.Target,
                            .RewardFigureName = item->IconKey,
                            .RewardItemKey = data->ItemId,
                            .RewardCount = data->RewardCount,
                            .TimeLeft = {mission.ExpiredTime - _services.user.ServerUtcNow()}});
        }
    }
    std::ranges::sort(rows, std::less<>());
    return rows;
}

}  // namespace Tavrin::Omber::GUI
