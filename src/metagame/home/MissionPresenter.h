#pragma once

#include <functional>
#include <memory>
#include <string>

#include "data/player/Mission.h"
#include "metagame/home/MissionPanel.h"
#include "ui/shell/PageQueue.h"

namespace Tavrin::Omber::GUI {

// The player's missions, and the rewards of those that are done.
class MissionPresenter final {
public:
    // Each visit has a page of its own, which goes with the last that holds it.
    using OpenView = std::function<std::shared_ptr<IMissionView>()>;

    // The services outlive it.
    MissionPresenter(OpenView openView, const PageServices& services);

    // A whole visit.
    Tessel::Routine Run(Tessel::IReturn<Tessel::None>& ret);
    // Asks the server, without the page.
    Tessel::Routine RefreshMissionStatus(Tessel::IReturn<Tessel::None>& ret);
    bool HasCompletedMissions() const;

private:
    Tessel::Routine GetReward(std::string category, std::string missionId);
    void UpdateMissionList(const MissionPack& pack);
    std::vector<MissionViewData> GetMissionViewData(const MissionPack& pack) const;

    const OpenView _openView;
    const PageServices& _services;
    std::shared_ptr<IMissionView> _view;  // during a visit
    std::vector<MissionViewData> _missions;
    PageQueue _queue;
    Engine::ErrorPtr _error;
};

}  // namespace Tavrin::Omber::GUI
