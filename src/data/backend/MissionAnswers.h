/*
 * Holds the answers about missions and point events, each read through Fields by string keys. The
 * two reward answers build on PlayerTotals and add the refreshed lists and the items received.
 */
#pragma once

#include <string>
#include <vector>

#include "data/backend/PlayerTotals.h"
#include "data/player/Mission.h"

namespace Tavrin::Omber::Backend {

struct GetMissionResult {
    MissionPack Missions;

    void Fields(Engine::FieldVisitor& v) { v("missions", Missions); }
};

struct GetMissionRewardResult : PlayerTotals {
    MissionPack Missions;
    ItemPack DeltaItems;  // the reward

    void Fields(Engine::FieldVisitor& v) {
        v("missions", Missions);
        // This Fields hides the one of the base, so the totals are read only because it is called
        // here by name.
        PlayerTotals::Fields(v);
        v("deltaItems", DeltaItems);
    }
};

// How far the player has come toward one reward of a group.
struct RewardStatus {
    std::string Id;
    std::string TargetItemId;
    int Current = 0;
    int Target = 0;
    // Kept apart from the count: 10 of 10 with false means reached, but not yet handed out.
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

    void Fields(Engine::FieldVisitor& v) { v("events", RewardStatusList); }
};

struct GetPointEventRewardResult : PlayerTotals {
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

}  // namespace Tavrin::Omber::Backend
