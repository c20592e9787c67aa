#pragma once

#include <functional>
#include <memory>
#include <utility>

#include "ui/shell/ITabPresenter.h"

namespace Tavrin::Omber {

// A tab that is only made while the player is there. A visit has the `presenter`, and all that belongs to it.
template <class Visit>
class VisitTab final : public GUI::ITabPresenter {
public:
    // What `begin` remembers lasts from one visit to the next.
    explicit VisitTab(std::function<std::unique_ptr<Visit>()> begin) : _begin(std::move(begin)) {}

    Gyre::Routine Run(std::string tag, Tessel::IReturn<Gyre::Block>& ret) override {
        _visit = _begin();
        const Gyre::Block leave = co_yield Tessel::Monad::Do<Gyre::Block>(
            [this, tag](Tessel::IReturn<Gyre::Block>& last) { return _visit->presenter.Run(tag, last); });
        ret.Accept([this, leave]() -> Gyre::Routine {
            co_yield leave();
            _visit.reset();
        });
    }
    void Interrupt(std::string tag) override {
        if (_visit) _visit->presenter.Interrupt(std::move(tag));
    }

private:
    const std::function<std::unique_ptr<Visit>()> _begin;
    std::unique_ptr<Visit> _visit;
};

}  // namespace Tavrin::Omber
