#pragma once

#include <concepts>
#include <string>
#include <utility>

#include "ui/shell/ITabPresenter.h"
#include "ui/shell/PageQueue.h"

namespace Tavrin::Omber::GUI {

// Base of the pages under tabs: all that they do alike. What the player asks for goes through the queue.
template <std::derived_from<ITabPresenter> Base>
class TabPage : public Base {
public:
    Gyre::Routine Run(std::string tag, Tessel::IReturn<Gyre::Block>& ret) override {
        _queue.Open();
        _leaveTag.clear();
        co_yield Enter(std::move(tag));
        co_yield Serve();
        ret.Accept([this] { return Leave(_leaveTag); });
    }
    void Interrupt(std::string tag) override {
        _leaveTag = std::move(tag);
        _queue.Interrupt();
    }

protected:
    virtual Gyre::Routine Enter(std::string tag) = 0;
    // From the entrance until the queue ends: those who do more meanwhile do it beside the queue.
    virtual Gyre::Routine Serve() { return _queue.Serve(); }
    virtual Gyre::Routine Leave(std::string tag) = 0;

    PageQueue _queue;

private:
    std::string _leaveTag;
};

}  // namespace Tavrin::Omber::GUI
