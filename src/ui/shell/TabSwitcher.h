#pragma once

#include <functional>
#include <vector>

#include "async/intents/Intent.h"
#include "ui/shell/ITabPresenter.h"

namespace Tavrin::Omber::GUI {

// Runs one of several pages at a time, and leads from one to the next: the old one has left before the new one comes.
class TabSwitcher {
public:
    // Both outlive it.
    TabSwitcher(ITabSelector& selector, std::vector<ITabPresenter*> subPresenters);
    TabSwitcher(const TabSwitcher&) = delete;
    TabSwitcher& operator=(const TabSwitcher&) = delete;

    // Begins with the current page, and ends after Stop(). The result still has to be run: it plays the last page's
    // leave.
    Tessel::MonadPtr<Gyre::Intent> Run(std::string tag);
    // While it doesn't run, this only says where it begins. The current page hears that it was pressed again.
    void Select(int idx);
    // The current page leaves, and comes anew.
    void Renew();
    // The tag names the panel that follows.
    void Stop(std::string tag);

    int Current() const { return _current; }
    bool IsRunning() const { return _isRunning; }

private:
    // What follows, made of the page's leave.
    using SimpleNext = std::function<Gyre::Intent(Gyre::Block leave)>;

    Gyre::Intent RunTab(std::string tag);
    Gyre::Intent SwitchTab(Gyre::Block leave);
    void Interrupt(std::string tag, SimpleNext next);

    ITabSelector& _tabSelector;
    std::vector<ITabPresenter*> _tabs;
    int _current = 0, _next = 0;
    bool _isRunning = false;
    ITabPresenter* _page = nullptr;  // the one that runs, whatever was selected since a stop
    SimpleNext _afterTab;            // none unless the current page was interrupted
    Engine::Connections _connections;
};

}  // namespace Tavrin::Omber::GUI
