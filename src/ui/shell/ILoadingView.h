#pragma once

#include "async/executors/Routine.h"

namespace Tavrin::Omber::GUI {

// Covers the screen while one scene goes and another comes.
class ILoadingView {
public:
    virtual ~ILoadingView() = default;
    virtual Tessel::Routine Enter() = 0;
    virtual Tessel::Routine Leave() = 0;
    // 0 to 100.
    virtual void ShowProgress(float progress) = 0;
};

}  // namespace Tavrin::Omber::GUI
