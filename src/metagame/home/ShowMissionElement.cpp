#include "metagame/home/ShowMissionElement.h"

#include "engine/text/LocalizedText.h"
#include "ui/shell/Countdown.h"

namespace Tavrin::Omber::GUI {

void ShowMissionElement::Fields(Engine::FieldVisitor& v) {
    RewardRow::Fields(v);
    v("_missionDescription", _missionDescription);
    v("_timeLeft", _timeLeft);
    v("_time", _time);
}

void ShowMissionElement::SetupMission(Dunmore::IAssetSession& assetSession, const MissionViewData& mission) {
    ShowReward(assetSession, mission, mission.IsReached());
    _missionDescription->SetTerm("Mission/mission_" + mission.MissionId);
    const bool ends = mission.Category == "limit";
    _time->SetActive(ends);
    if (ends) ShowTimeLeft(*_timeLeft, static_cast<std::int64_t>(mission.TimeLeft.TotalSeconds()));
}

}  // namespace Tavrin::Omber::GUI
