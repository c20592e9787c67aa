#pragma once

#include "metagame/heroes/EditTeamPresenter.h"
#include "metagame/heroes/HeroPagePanel.h"
#include "metagame/heroes/HeroPagePresenter.h"
#include "metagame/heroes/HeroSelectPresenter.h"
#include "metagame/heroes/HeroTeamArrangement.h"
#include "metagame/heroes/ItemSelectPresenter.h"

namespace Tavrin::Omber {

// What stands under the tabs of the hero page.
struct HeroTabs {
    HeroTabs(const Engine::SceneObject& page, const GUI::PageServices& services, GUI::HeroSelectInfo& heroSelectInfo,
             const GUI::ITipPresenter& tips);

    GUI::HeroSelectPresenter heroes;
    GUI::ItemSelectPresenter things;
    GUI::HeroTeamArrangementPanel& teamPanel;
    GUI::EditTeamPresenter editTeam;
    GUI::HeroTeamArrangementPresenter teams;
};

// The whole hero page. All that it is made with outlives it.
class HeroPage : protected HeroTabs, public GUI::HeroPagePresenter {
public:
    HeroPage(GUI::HeroPagePanel& panel, const GUI::PageServices& services, GUI::HeroSelectInfo& heroSelectInfo,
             const GUI::ITipPresenter& tips);

private:
    Engine::Connections _connections;
};

}  // namespace Tavrin::Omber
