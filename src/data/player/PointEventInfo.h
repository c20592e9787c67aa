#pragma once

#include <algorithm>
#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "data/backend/MissionCalls.h"

namespace Tavrin::Omber {

// How far the player has come toward the rewards of each group that is open.
class PointEventInfo {
public:
    using StatusList = std::vector<Backend::RewardStatus>;

    bool IsRewardGroupOpen(std::string_view rewardGroupId) const { return _data.contains(rewardGroupId); }
    void SetRewardGroupStatus(std::string rewardGroupId, StatusList status) {
        _data.insert_or_assign(std::move(rewardGroupId), std::move(status));
    }
    // Empty for a group that isn't open.
    StatusList GetRewardGroupStatus(std::string_view rewardGroupId) const {
        const auto group = _data.find(rewardGroupId);
        return group == _data.end() ? StatusList() : group->second;
    }
    bool HasUntakenReward(std::string_view rewardGroupId) const {
        return std::ranges::any_of(GetRewardGroupStatus(rewardGroupId), [](const Backend::RewardStatus& reward) {
            return reward.Current >= reward.Target && !reward.Rewarded;
        });
    }

private:
    std::map<std::string, StatusList, std::less<>> _data;
};

}  // namespace Tavrin::Omber
