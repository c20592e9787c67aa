#pragma once

#include <vector>

#include "ui/shell/TabSwitcher.h"
#include "ui/shell/TopMenuPages.h"

namespace Tavrin::Omber::GUI {

class IHeroPageView;
class ITipPresenter;

// The hero page: one of three pages under tabs of its own.
class HeroPagePresenter : public IHeroPagePresenter {
public:
    // All outlive it. The tabs are in the order of the selector's.
    HeroPagePresenter(IHeroPageView& view, ITabSelector& selector, const ITipPresenter& tips,
                      std::vector<ITabPresenter*> tabs)
        : _view(view), _tips(tips), _tabSwitcher(selector, std::move(tabs)) {}

    Tessel::Routine Run(std::string tag, Tessel::IReturn<Gyre::Block>& ret) override;
    // Says where it begins, while it doesn't run.
    void Select(int tab) { _tabSwitcher.Select(tab); }
    void Interrupt(std::string tag) override { _tabSwitcher.Stop(std::move(tag)); }

private:
    IHeroPageView& _view;
    const ITipPresenter& _tips;
    TabSwitcher _tabSwitcher;
};

}  // namespace Tavrin::Omber::GUI
