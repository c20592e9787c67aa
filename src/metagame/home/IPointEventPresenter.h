#pragma once

#include <functional>
#include <string>

#include "async/executors/Routine.h"

namespace Tavrin::Omber::GUI {

// What the page of trials knows of the rewards that open from it.
class IPointEventPresenter {
public:
    virtual ~IPointEventPresenter() = default;
    // Calls `disableTip` once nothing is left to be claimed.
    virtual Tessel::Routine Run(std::string rewardGroupId, std::function<void()> disableTip) = 0;
};

}  // namespace Tavrin::Omber::GUI
