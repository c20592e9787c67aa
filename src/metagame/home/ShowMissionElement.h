#pragma once

#include <tuple>

#include "engine/text/Dates.h"
#include "metagame/home/RewardRow.h"

namespace Engine {
class LocalizedText;
}

namespace Tavrin::Omber::GUI {

// A mission, as its page shows it.
struct MissionViewData {
    std::string MissionId;
    int Order = 0;
    std::string Category;
    int CurrentProgress = 0, TargetProgress = 0;
    std::string RewardFigureName, RewardItemKey;
    int RewardCount = 0;
    Engine::TimeSpan TimeLeft;

    bool IsReached() const { return CurrentProgress >= TargetProgress; }
    // Those whose reward waits come first.
    friend bool operator<(const MissionViewData& a, const MissionViewData& b) {
        return std::tuple(!a.IsReached(), a.Order, std::string_view(a.MissionId)) <
               std::tuple(!b.IsReached(), b.Order, std::string_view(b.MissionId));
    }
};

// A mission in the list.
class ShowMissionElement final : public RewardRow {
public:
    void Fields(Engine::FieldVisitor& v) override;
    void SetupMission(Dunmore::IAssetSession& assetSession, const MissionViewData& mission);

private:
    Engine::Ref<Engine::LocalizedText> _missionDescription, _timeLeft;
    Engine::Ref<Engine::SceneObject> _time;  // around it; only missions that end have it
};

}  // namespace Tavrin::Omber::GUI
