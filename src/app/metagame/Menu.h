#pragma once

#include <memory>
#include <string>
#include <vector>

#include "async/intents/Intent.h"
#include "engine/core/Error.h"
#include "ui/shell/OpenPage.h"
#include "ui/shell/TipPresenter.h"
#include "ui/shell/TopMenuPages.h"
#include "ui/shell/UIPanel.h"

namespace Tavrin::Omber {

class IResonateModel;
class Lessons;
struct Session;

// What the pages of the menus are made with. It outlives them.
struct Menu {
    Session& session;
    const GUI::PageServices& services;
    std::vector<Engine::Ref<UIPanel>> panels;  // all that stood in the scene when it opened; some leave it
    const GUI::ITipPresenter& tips;
    IResonateModel& resonateModel;  // what they know of ranks
    Lessons& lessons;               // whoever makes a page has their visitor see it

    // The panel of this class, or with this interface. Throws when the scene has none.
    template <class T>
    T& View() const {
        for (const auto& panel : panels) {
            if (T* const view = dynamic_cast<T*>(panel.Get())) return *view;
        }
        throw Engine::Exception("the scene of the menus has no " + std::string(Engine::ShortTypeName<T>()));
    }
    // A page of content/pages/, for as long as what this answers lives. Throws when there is none of this name.
    GUI::OpenPage Open(const std::string& name) const;
    // The same for those who open pages again and again: the view on it, which keeps it open.
    template <class T>
    std::shared_ptr<T> OpenView(const std::string& name) const {
        const std::shared_ptr<const GUI::OpenPage> page(new GUI::OpenPage(Open(name)));
        return {page, &page->View<T>()};
    }
};

// Each makes the page under a tab, with all that opens from there, and has a file of its own. How a button of the home
// page leads to a page, say an almanac:
//   1. content/pages/almanac.template.json is the page, and a child of "SubPages" in content/pages/home.template.json
//      the button, called "Almanac". What both say stands in content/texts/pages.json;
//   2. src/metagame/home/AlmanacPanel.h and .cpp have the page's class, a ScreenPanel with a routine Run() for a whole
//      visit. RegisterHome beside them adds it to the classes;
//   3. a row in Home.cpp beside this file lets the button open the page:
//          {.name = "SubPages/Almanac",
//           .page = [this](Ret&) -> Tessel::Routine {
//               const GUI::OpenPage page = menu.Open("almanac");
//               co_yield page.View<GUI::AlmanacPanel>().Run();
//           }},
// A visit that fails ends the home page as well: only an ended session should, of which services.Send tells. What it
// asks the server is a call; see data/backend/Call.h. A PageTest (tests/app/samples/PageTest.h) tests it, and with data
// for it in app/samples/SamplePages.cpp others can look at it alone.
std::unique_ptr<GUI::IMainPagePresenter> MakeHome(const Menu& menu);
std::unique_ptr<GUI::IHeroPagePresenter> MakeHeroes(const Menu& menu);
std::unique_ptr<GUI::ITabPresenter> MakeGuild(const Menu& menu);
std::unique_ptr<GUI::ISummonPagePresenter> MakeSummon(const Menu& menu, SummonModel& model);
std::unique_ptr<GUI::IStorePresenter> MakeStore(const Menu& menu);

// The page of the hero whom the session's HeroSelectInfo names, over the one that `back` leads to.
Tessel::Routine ShowHeroInformation(const Menu& menu, Gyre::Intent back, Tessel::IReturn<Gyre::Intent>& next);

// Who has come on a call from there, until the player goes back.
Tessel::Routine ShowSummonResult(const Menu& menu, SummonModel& model, Gyre::Intent back,
                                 Tessel::IReturn<Gyre::Intent>& ret);

}  // namespace Tavrin::Omber
