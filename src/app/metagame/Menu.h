#pragma once

#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "async/intents/Intent.h"
#include "engine/core/Error.h"
#include "ui/shell/OpenPage.h"
#include "ui/shell/TipPresenter.h"
#include "ui/shell/TopMenuPages.h"
#include "ui/shell/UIPanel.h"

namespace Tavrin::Omber {

struct Session;

// What the pages of the menus are made with. It outlives them.
struct Menu {
    Session& session;
    const GUI::PageServices& services;
    std::vector<UIPanel*> panels;  // all that stand in the scene
    const std::map<std::string, Engine::AssetRef<Engine::Template>>& pages;
    const GUI::ITipPresenter& tips;

    // The panel of this class, or with this interface. Throws when the scene has none.
    template <class T>
    T& View() const {
        for (UIPanel* const panel : panels) {
            if (T* const view = dynamic_cast<T*>(panel)) return *view;
        }
        throw Engine::Exception("the scene of the menus has no " + std::string(Engine::ShortTypeName<T>()));
    }
    // The same by the name of its object.
    UIPanel& Panel(std::string_view name) const;
    // A page that the scene's installer names, for as long as what this answers lives. Throws when it names none.
    GUI::OpenPage Open(const std::string& name) const;
};

// Each makes the page under a tab, with all that opens from there. Each has a file of its own. To add a page
//   1. draw it in content/pages/, and name it among the `_pages` of content/scenes/Metagame.scene.json;
//   2. its panel is a ScreenPanel in src/metagame/, added to the classes by its folder's Register function;
//   3. its presenter takes the panel's interface and the services, and is made in the routine that shows it; see
//   OpenPage;
//   4. test it as a PageTest (tests/app/PageTest.h), and let others look at it alone (app/SamplePages.h).
std::unique_ptr<GUI::IMainPagePresenter> MakeHome(const Menu& menu);
std::unique_ptr<GUI::IHeroPagePresenter> MakeHeroes(const Menu& menu);
std::unique_ptr<GUI::ITabPresenter> MakeGuild(const Menu& menu);
std::unique_ptr<GUI::ISummonPagePresenter> MakeSummon(const Menu& menu, SummonModel& model);
std::unique_ptr<GUI::IStorePresenter> MakeStore(const Menu& menu);

// Who has come on a call from there, until the player goes back.
Tessel::Routine ShowSummonResult(const Menu& menu, SummonModel& model, Gyre::Intent back,
                                 Tessel::IReturn<Gyre::Intent>& ret);

}  // namespace Tavrin::Omber
