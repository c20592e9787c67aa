#include "app/metagame/Lessons.h"
#include "app/metagame/Menu.h"
#include "app/session/Session.h"
#include "metagame/store/SummonAnimationPagePanel.h"
#include "metagame/store/SummonPagePanel.h"
#include "metagame/store/SummonSummaryPagePanel.h"
#include "ui/shell/IFunctionalView.h"

namespace Tavrin::Omber {

std::unique_ptr<GUI::ISummonPagePresenter> MakeSummon(const Menu& menu, SummonModel& model) {
    auto& panel = menu.View<GUI::SummonPagePanel>();
    auto page = std::make_unique<GUI::SummonPagePresenter>(panel, menu.View<GUI::IFunctionalView>(), menu.services,
                                                           model, menu.session.Gashapon);
    menu.lessons.visitor.Visit(panel, *page);
    return page;
}

Tessel::Routine ShowSummonResult(const Menu& menu, SummonModel& model, Gyre::Intent back,
                                 Tessel::IReturn<Gyre::Intent>& ret) {
    const GUI::OpenPage page = menu.Open("summoned");
    auto& views = page.View<GUI::SummonResultPage>();
    views.Show();
    GUI::SummonResultPresenter presenter(*views.animation, *views.summary, menu.services, model, menu.session.Gashapon,
                                         back);
    menu.lessons.visitor.Visit(*views.animation, *views.summary, presenter);
    co_yield presenter.Run(ret);
    co_yield views.Leave();
}

}  // namespace Tavrin::Omber
