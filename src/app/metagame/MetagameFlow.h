#pragma once

#include <string>

#include "app/metagame/IntentBacktracer.h"
#include "data/design/ChapterListFactory.h"
#include "ui/shell/TopMenuPresenter.h"

namespace Tavrin::Omber {

struct QuestInfo;

// The pages between which the player moves while he isn't on a quest. Each ends by naming the next one, and is told the
// panel that he comes from.
struct MetagamePages {
    using Page = Tessel::RoutineFunction<std::string, Tessel::IReturn<Gyre::Intent>&>;

    Page topMenu, regionQuest, challengeQuest;
    // Over the page that opens them, to which they lead back.
    Tessel::RoutineFunction<Tessel::IReturn<Gyre::Intent>&> heroInformation, summonResult;
};

// The ways between the pages, and how the bar below them looks on each.
class MetagameFlow {
public:
    explicit MetagameFlow(GUI::IFunctionalView& functionalView);
    MetagameFlow(const MetagameFlow&) = delete;
    MetagameFlow& operator=(const MetagameFlow&) = delete;

    // The pages need the ways and the ways the pages, so these are set before the first way is gone.
    MetagamePages Pages;

    Gyre::Intent TopMenu(std::string fromTag);
    Gyre::Intent RegionQuest(std::string fromTag);
    Gyre::Intent ChallengeQuest(std::string fromTag);
    Gyre::Intent SummonResult();
    GUI::MakeHeroInformationIntent HeroInformation(std::string fromTag);
    Gyre::Intent BackFromHeroInformation();

    // After a quest, the page where it was chosen; else the top menu.
    Gyre::Intent Start(const QuestInfo* lastQuest, const ChapterListFactory::ChapterTable& chapters);

    // From this page on, until a page names none. Meanwhile the bar stands, and the curtain has opened.
    Tessel::MonadPtr<Tessel::None> Run(Gyre::Intent start, Gyre::Block openCurtain);

private:
    enum class Bar { Tabs, Ball, Still };

    void ShowBar(Bar bar);
    Gyre::Intent Show(MetagamePages::Page MetagamePages::* page, Bar bar, std::string fromTag);
    // Beside what opens the page the bar goes, and it comes beside the next one.
    Gyre::Intent WithoutBar(Gyre::Intent page);

    GUI::IFunctionalView& _functionalView;
    IntentBacktracer _backtracer;
};

}  // namespace Tavrin::Omber
