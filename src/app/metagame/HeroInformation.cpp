#include "app/metagame/Lessons.h"
#include "app/metagame/Menu.h"
#include "app/session/Session.h"
#include "metagame/heroes/HeroInformationPanel.h"
#include "metagame/heroes/HeroInformationPresenter.h"
#include "metagame/heroes/HeroInformationRankUpPresenter.h"

namespace Tavrin::Omber {

Tessel::Routine ShowHeroInformation(const Menu& menu, Gyre::Intent back, Tessel::IReturn<Gyre::Intent>& next) {
    const GUI::OpenPage page = menu.Open("hero");
    auto& panel = page.View<GUI::HeroInformationPanel>();
    GUI::HeroInformationRankUpPresenter rankUp(panel.RankUp(), menu.services, menu.resonateModel);
    GUI::HeroInformationPresenter presenter({.view = panel,
                                             .skillSubPanel = panel.Skills(),
                                             .skillSetSelectorView = panel.SkillSets(),
                                             .rankUpPresenter = rankUp,
                                             .tipPresenter = menu.tips,
                                             .heroSelectInfo = *menu.session.Heroes},
                                            menu.services, std::move(back));
    menu.lessons.visitor.Visit(presenter, rankUp);
    co_yield presenter.Run(next);
}

}  // namespace Tavrin::Omber
