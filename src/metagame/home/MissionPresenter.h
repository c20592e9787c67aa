#pragma once

#include <functional>
#include <memory>
#include <string>

#include "data/player/Mission.h"
#include "metagame/home/HomeSubPages.h"
#include "metagame/home/MissionPanel.h"
#include "ui/shell/PageQueue.h"

namespace Tavrin::Omber::GUI {

// The player's missions, and the rewards of those that are done.
class MissionPresenter final : public IMissionPresenter {
public:
    // Each visit has a page of its own, which goes with the last that holds it.
    using OpenView = std::function<std::shared_ptr<IMissionView>()>;

    // The services and the model outlive it.
    MissionPresenter(OpenView openView, const PageServices& services, MainPageModel& mainPageModel);

    Tessel::Routine Run(Tessel::IReturn<Tessel::None>& ret) override;
    Tessel::Routine RefreshMissionStatus(Tessel::IReturn<Tessel::None>& ret) override;

private:
    Tessel::Routine GetReward(std::string category, std::string missionId);
    void UpdateMissionList(const MissionPack& pack);
    void UpdateMainPageMissionStatus(const std::vector<MissionViewData>& missions);
    std::vector<MissionViewData> GetMissionViewData(const MissionPack& pack) const;

    const OpenView _openView;
    const PageServices& _services;
    MainPageModel& _mainPageModel;
    std::shared_ptr<IMissionView> _view;  // during a visit
    PageQueue _queue;
    Engine::ErrorPtr _error;
};

}  // namespace Tavrin::Omber::GUI
