#pragma once

#include <string>
#include <tuple>

#include "metagame/home/RewardRow.h"

namespace Engine {
class LocalizedParams;
class LocalizedText;
}  // namespace Engine

namespace Tavrin::Omber::GUI {

// What a point event gives for so many finds, as its page shows it.
struct EventRewardViewData {
    std::string Id;
    int Order = 0;
    std::string TargetItemId;
    int CurrentProgress = 0, TargetProgress = 0;
    std::string RewardFigureName, RewardItemKey;
    int RewardCount = 0;
    bool Rewarded = false;

    bool IsClaimable() const { return CurrentProgress >= TargetProgress && !Rewarded; }
    // What the player has had already comes last.
    friend bool operator<(const EventRewardViewData& a, const EventRewardViewData& b) {
        return std::tuple(a.Rewarded, a.Order) < std::tuple(b.Rewarded, b.Order);
    }
};

// A reward in the list.
class ShowPointEventElement final : public RewardRow {
public:
    void Fields(Engine::FieldVisitor& v) override;
    void SetupReward(Dunmore::IAssetSession& assetSession, const EventRewardViewData& reward);

private:
    Engine::Ref<Engine::LocalizedText> _pointEventDescriptionLocalize;
    Engine::Ref<Engine::LocalizedParams> _pointEventDescriptionParams;
    Engine::Ref<Engine::SceneObject> _rewardedMask;
};

}  // namespace Tavrin::Omber::GUI
