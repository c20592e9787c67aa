#pragma once

#include <functional>
#include <memory>
#include <optional>

#include "metagame/home/IPointEventPresenter.h"
#include "metagame/home/PointEventPanel.h"
#include "ui/shell/PageQueue.h"

namespace Tavrin::Omber {
class PointEventInfo;
}
namespace Tavrin::Omber::Backend {
struct RewardStatus;
}

namespace Tavrin::Omber::GUI {

// The rewards of one group. A failed claim leaves the page as it is.
class PointEventPresenter final : public IPointEventPresenter {
public:
    // Each visit has a page of its own, which goes with the last that holds it.
    using OpenView = std::function<std::shared_ptr<IPointEventView>()>;

    // All but the function outlive it.
    PointEventPresenter(OpenView openView, const PageServices& services, PointEventInfo& pointEventInfo);

    Tessel::Routine Run(std::string rewardGroupId, std::function<void()> disableTip) override;

private:
    void UpdateRewardGroup();
    std::optional<EventRewardViewData> ViewDataOf(const Backend::RewardStatus& status) const;
    Tessel::Routine GetReward(std::string id, std::function<void()> disableTip);

    const OpenView _openView;
    const PageServices& _services;
    PointEventInfo& _pointEventInfo;
    std::shared_ptr<IPointEventView> _view;  // during a visit
    std::string _currentRewardGroupId;
    PageQueue _queue;
};

}  // namespace Tavrin::Omber::GUI
