#include "ui/shell/TabSwitcher.h"

#include "async/executors/Defer.h"

namespace Tavrin::Omber::GUI {

using namespace Gyre;
using Tessel::Monad::Do;

namespace {

Intent Exit(Block leave) { return IntentTool::MakeExit(IntentTool::Wrap(std::move(leave))); }

}  // namespace

TabSwitcher::TabSwitcher(ITabSelector& selector, std::vector<ITabPresenter*> subPresenters)
    : _tabSelector(selector), _tabs(std::move(subPresenters)) {
    _tabSelector.OnSelect.Connect(_connections, [this](int idx) { Select(idx); });
}

MonadPtr<Intent> TabSwitcher::Run(std::string tag) {
    _isRunning = true;
    _next = _current;  // the last run may have been stopped on its way to another page
    return Do<Intent>([this, tag](IReturn<Intent>& result) -> Routine {
        const Tessel::Defer end([this] {
            _isRunning = false;
            _page = nullptr;
        });
        result.Accept(co_yield IntentTool::Run(RunTab(tag)));
    });
}

Intent TabSwitcher::RunTab(std::string tag) {
    return Intent([this, tag](IReturn<Intent>& next) -> Routine {
        if (!_isRunning) {  // stopped before the first page, or between two
            next.Accept(IntentTool::MakeExit(IntentTool::End()));
            co_return;
        }
        _tabSelector.Select(_current);
        _afterTab = nullptr;
        ITabPresenter& page = *_tabs[static_cast<std::size_t>(_current)];
        _page = &page;
        Block leave = co_yield Do<Block>([&page, tag](IReturn<Block>& ret) { return page.Run(tag, ret); });
        if (!leave) leave = BlockTool::Make([] {});
        next.Accept(_afterTab ? _afterTab(leave) : Exit(leave));
    });
}

Intent TabSwitcher::SwitchTab(Block leave) {
    return Intent([this, leave](IReturn<Intent>& next) -> Routine {
        co_yield leave();
        _current = _next;
        next.Accept(RunTab({}));
    });
}

void TabSwitcher::Select(int idx) {
    if (idx < 0 || idx >= static_cast<int>(_tabs.size())) return;
    // A page that is still there may not have heard it.
    if (idx == _next && idx == _current) {
        auto* const page = dynamic_cast<IPressAgainTabPresenter*>(_tabs[static_cast<std::size_t>(idx)]);
        if (page) page->PressTabAgain();
        return;
    }
    _next = idx;
    if (!_isRunning) _current = idx;
    Renew();
}

void TabSwitcher::Renew() {
    if (_isRunning) Interrupt({}, [this](Block leave) { return SwitchTab(std::move(leave)); });
}

void TabSwitcher::Stop(std::string tag) {
    Interrupt(std::move(tag), Exit);
    _isRunning = false;
}

void TabSwitcher::Interrupt(std::string tag, SimpleNext next) {
    _afterTab = std::move(next);
    (_page ? _page : _tabs[static_cast<std::size_t>(_current)])->Interrupt(std::move(tag));
}

}  // namespace Tavrin::Omber::GUI
