#include "app/metagame/Menu.h"
#include "app/session/Session.h"
#include "metagame/heroes/EditTeamPresenter.h"
#include "metagame/heroes/HeroPagePanel.h"
#include "metagame/heroes/HeroPagePresenter.h"
#include "metagame/heroes/HeroSelectPresenter.h"
#include "metagame/heroes/HeroTeamArrangement.h"
#include "metagame/heroes/ItemSelectPresenter.h"

namespace Tavrin::Omber {
namespace {

using namespace GUI;

struct HeroTabs {
    explicit HeroTabs(const Menu& menu)
        : heroes(menu.View<HeroSelectPanel>(), menu.services, *menu.session.Heroes, menu.tips),
          things(menu.View<ItemSelectPanel>(), menu.services),
          teamPanel(menu.View<HeroTeamArrangementPanel>()),
          editTeam(teamPanel.EditTeam(), teamPanel.SkillSets(), menu.services, *menu.session.Heroes),
          teams(teamPanel, editTeam) {}

    HeroSelectPresenter heroes;
    ItemSelectPresenter things;
    HeroTeamArrangementPanel& teamPanel;
    EditTeamPresenter editTeam;
    HeroTeamArrangementPresenter teams;
};

struct HeroPage final : private HeroTabs, HeroPagePresenter {
    explicit HeroPage(const Menu& menu)
        : HeroTabs(menu),
          HeroPagePresenter(menu.View<HeroPagePanel>(), menu.View<HeroPagePanel>(), menu.tips,
                            {&heroes, &things, &teams}) {
        heroes.OnShowHeroInformation.Connect(_connections, [this] { OnSelectHero.Raise(); });
        editTeam.ShowHeroInformation.Connect(_connections, [this] { ShowHeroInformation.Raise(); });
    }

private:
    Engine::Connections _connections;
};

}  // namespace

std::unique_ptr<IHeroPagePresenter> MakeHeroes(const Menu& menu) { return std::make_unique<HeroPage>(menu); }

}  // namespace Tavrin::Omber
