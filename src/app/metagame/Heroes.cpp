#include "app/metagame/HeroPage.h"
#include "app/metagame/Lessons.h"
#include "app/metagame/Menu.h"
#include "app/session/Session.h"

namespace Tavrin::Omber {

using namespace GUI;

HeroTabs::HeroTabs(const Engine::SceneObject& page, const PageServices& services, HeroSelectInfo& heroSelectInfo,
                   const ITipPresenter& tips)
    : heroes(*page.GetInChildren<HeroSelectPanel>(true), services, heroSelectInfo, tips),
      things(*page.GetInChildren<ItemSelectPanel>(true), services),
      teamPanel(*page.GetInChildren<HeroTeamArrangementPanel>(true)),
      editTeam(teamPanel.EditTeam(), teamPanel.SkillSets(), services, heroSelectInfo),
      teams(teamPanel, editTeam) {}

HeroPage::HeroPage(HeroPagePanel& panel, const PageServices& services, HeroSelectInfo& heroSelectInfo,
                   const ITipPresenter& tips)
    : HeroTabs(panel.Object(), services, heroSelectInfo, tips),
      HeroPagePresenter(panel, panel, tips, {&heroes, &things, &teams}) {
    heroes.OnShowHeroInformation.Connect(_connections, [this] { OnSelectHero.Raise(); });
    editTeam.ShowHeroInformation.Connect(_connections, [this] { ShowHeroInformation.Raise(); });
}

namespace {

// In a lesson the page begins with the list of all heroes, whatever was done here last.
class TaughtHeroPage final : public HeroPage {
public:
    explicit TaughtHeroPage(const Menu& menu)
        : HeroPage(menu.View<HeroPagePanel>(), menu.services, *menu.session.Heroes, menu.tips), _lessons(menu.lessons) {
        _lessons.visitor.Visit(menu.View<HeroSelectPanel>(), heroes);
    }

    Tessel::Routine Run(std::string tag, Tessel::IReturn<Gyre::Block>& ret) override {
        if (_lessons.IsRunning()) {
            Select(0);
            heroes.Reset();
        }
        return HeroPage::Run(std::move(tag), ret);
    }

private:
    Lessons& _lessons;
};

}  // namespace

std::unique_ptr<IHeroPagePresenter> MakeHeroes(const Menu& menu) { return std::make_unique<TaughtHeroPage>(menu); }

}  // namespace Tavrin::Omber
