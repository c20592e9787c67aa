#include "app/metagame/QuestPages.h"

#include "app/metagame/Lessons.h"
#include "app/session/Refresh.h"
#include "app/session/Session.h"
#include "metagame/heroes/EditTeamPanel.h"
#include "metagame/heroes/FightArrangementPresenter.h"
#include "metagame/home/ChallengeQuestPagePanel.h"
#include "metagame/home/ChallengeQuestPresenter.h"
#include "metagame/home/PointEventPresenter.h"
#include "metagame/home/RegionQuestPagePanel.h"
#include "metagame/home/RegionQuestPresenter.h"

namespace Tavrin::Omber {

using Gyre::Intent;
using Tessel::IReturn;
using Tessel::Routine;

namespace {

// Shows the team for the chosen quest, over the page of quests, and answers whether it goes.
Routine ArrangeTeam(const Menu& menu, GUI::IFunctionalView& bar, GUI::IFightArrangementViewCallback& pageBelow,
                    IReturn<GUI::FightArrangementResult>& ret) {
    const GUI::OpenPage page = menu.Open("team");
    auto& panel = page.View<GUI::FightArrangementPagePanel>();
    panel.SetPageBelow(pageBelow);
    GUI::EditTeamPresenter editTeam(panel.EditTeam(), panel.SkillSets(), menu.services, *menu.session.Heroes);
    GUI::FightArrangementPresenter presenter(panel, editTeam, bar, menu.services, *menu.session.Levels,
                                             menu.session.Device.RuntimePlayer);
    menu.lessons.visitor.Visit(panel.EditTeam(), editTeam, presenter);
    const GUI::FightArrangementResult result = co_yield presenter.Run();
    // Who goes on doesn't come by the quests again.
    if (result.Status != GUI::FightArrangementResult::StatusFlag::None) pageBelow.CoverByFightArrangement();
    ret.Accept(result);
}

GUI::QuestPageParts PartsFor(GUI::QuestPagePanel& panel, const Menu& menu, MetagameFlow& flow,
                             GUI::IFunctionalView& bar) {
    const std::string tag = panel.GetPanelId();
    return {
        .services = menu.services,
        .levels = *menu.session.Levels,
        .arrangeTeam = [&](IReturn<GUI::FightArrangementResult>& ret) { return ArrangeTeam(menu, bar, panel, ret); },
        .refreshChapterList = [&session = menu.session] { return RefreshChapterList(session); },
        .heroInformationIntent = flow.HeroInformation(tag),
        .backIntent = flow.TopMenu(tag)};
}

}  // namespace

MetagamePages::Page MakeRegionQuests(const Menu& menu, MetagameFlow& flow, GUI::IFunctionalView& bar) {
    return [&menu, &flow, &bar](std::string from, IReturn<Intent>& ret) -> Routine {
        const GUI::OpenPage page = menu.Open("quests/region");
        auto& panel = page.View<GUI::RegionQuestPagePanel>();
        panel.SetFunctionalView(bar);
        const GUI::QuestPageParts parts = PartsFor(panel, menu, flow, bar);
        GUI::RegionQuestPresenter presenter(panel, parts);
        menu.lessons.visitor.Visit(panel, presenter);
        co_yield presenter.Run(from, ret);
    };
}

MetagamePages::Page MakeChallengeQuests(const Menu& menu, MetagameFlow& flow, GUI::IFunctionalView& bar) {
    return [&menu, &flow, &bar](std::string from, IReturn<Intent>& ret) -> Routine {
        GUI::PointEventPresenter pointEvents([&menu] { return menu.OpenView<GUI::PointEventPanel>("point_events"); },
                                             menu.services, menu.session.PointEvents);
        const GUI::OpenPage page = menu.Open("quests/challenge");
        auto& panel = page.View<GUI::ChallengeQuestPagePanel>();
        panel.SetFunctionalView(bar);
        const GUI::QuestPageParts parts = PartsFor(panel, menu, flow, bar);
        GUI::ChallengeQuestPresenter presenter(panel, parts, pointEvents, menu.session.PointEvents);
        menu.lessons.visitor.Visit(presenter);
        co_yield presenter.Run(from, ret);
    };
}

}  // namespace Tavrin::Omber
