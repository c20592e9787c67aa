/*
 * Pairs the requests about missions and point events with their answers. A request's route names
 * its answer type, and Fields on both sides ties members to string keys. The status calls only
 * list progress, while the reward calls also bring the player's totals and the items received.
 */
#pragma once

#include <string>
#include <vector>

#include "data/backend/Call.h"
#include "data/backend/PlayerTotals.h"
#include "data/player/Mission.h"

namespace Tavrin::Omber::Backend {

struct GetMissionResult {
    MissionPack Missions;

    void Fields(Engine::FieldVisitor& v) { v("missions", Missions); }
};

struct GetMissions {
    // Takes no parameters, hence no Fields.
    static constexpr Route<GetMissionResult> route = {"/p/missions", kWithoutRevision};
};

struct GetMissionRewardResult : PlayerTotals {
    MissionPack Missions;
    ItemPack DeltaItems;  // the reward

    void Fields(Engine::FieldVisitor& v) {
        v("missions", Missions);
        // Called by name because this Fields hides the inherited one; without the call the totals
        // would keep their old values.
        PlayerTotals::Fields(v);
        v("deltaItems", DeltaItems);
    }
};

struct GetMissionReward {
    static constexpr Route<GetMissionRewardResult> route = {"/p/mission/reward"};
    std::string category, missionId;
    void Fields(Engine::FieldVisitor& v) {
        v("category", category);
        v("missionId", missionId);
    }
};

// How far the player has come toward one reward of a group.
struct RewardStatus {
    std::string Id;
    std::string TargetItemId;
    int Current = 0;
    int Target = 0;
    // Not derived from the numbers: Current 10 and Target 10 with false is a reward that was
    // reached but not yet handed out.
    bool Rewarded = false;

    void Fields(Engine::FieldVisitor& v) {
        v("id", Id);
        v("targetItemId", TargetItemId);
        v("current", Current);
        v("target", Target);
        v("rewarded", Rewarded);
    }
};

struct GetPointEventStatusResult {
    std::vector<RewardStatus> RewardStatusList;

    // The key is "events", not the member's name; GetPointEventRewardResult reads its list under
    // the same key.
    void Fields(Engine::FieldVisitor& v) { v("events", RewardStatusList); }
};

struct GetPointEventStatus {
    static constexpr Route<GetPointEventStatusResult> route = {"/p/point_events"};
    std::string rewardGroupId;
    void Fields(Engine::FieldVisitor& v) { v("rewardGroupId", rewardGroupId); }
};

struct GetPointEventRewardResult : PlayerTotals {
    // Comes along with the list of rewards, so both can be refreshed from one answer.
    MissionPack Missions;
    std::vector<RewardStatus> RewardStatusList;
    ItemPack DeltaItems;  // the reward, or what was in it

    void Fields(Engine::FieldVisitor& v) {
        v("missions", Missions);
        v("events", RewardStatusList);
        PlayerTotals::Fields(v);
        v("deltaItems", DeltaItems);
    }
};

struct GetPointEventReward {
    static constexpr Route<GetPointEventRewardResult> route = {"/p/point_event/reward"};
    std::string pointEventId;
    void Fields(Engine::FieldVisitor& v) { v("pointEventId", pointEventId); }
};

}  // namespace Tavrin::Omber::Backend
