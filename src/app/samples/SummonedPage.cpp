/*
 * Plays the result of a summoning over and over, with outcomes of several ranks and kinds. The
 * outcomes are written into a model, which has to be full before the presenter is run. A routine
 * in the stage's work then runs the presenter, drops the intent it returns, and starts it again.
 */
#include "app/samples/PageStage.h"
#include "app/samples/SamplePages.h"
#include "data/design/GameData.h"
#include "data/player/GashaponSelectInfo.h"
#include "metagame/store/SummonAnimationPagePanel.h"
#include "metagame/store/SummonSummaryPagePanel.h"

namespace Tavrin::Omber {

// Heroes of every rank and keepsakes, again and again.
Tessel::Routine RunSummonedPage(Engine::App& app, Engine::SceneObject& page) {
    using Backend::GashaponEffect;
    PageStage stage(app);
    GUI::InitializeParts(page, stage.Services());
    SummonModel model{.RollType = RollType::TenRoll};
    GashaponSelectInfo packs;
    // The keepsake is found through the hero's id, so a hero has to be in HeroIdToItemId.
    const auto add = [&](GashaponEffect effect, const char* hero, int rank, int keepsakes) {
        const std::string item = stage.Services().data.HeroIdToItemId.At(hero);
        model.RollResult.Outcomes.push_back({effect, item, keepsakes, hero, rank});
    };
    // Ranks 2 to 5 come twice each, first as AddItem and then as a hero gained or, at rank 4,
    // upgraded. The keepsakes double with the rank: 10, 20, 40, 80.
    add(GashaponEffect::AddItem, "18", 2, 10);
    add(GashaponEffect::NewHero, "27", 2, 10);
    add(GashaponEffect::AddItem, "10", 3, 20);
    add(GashaponEffect::NewHero, "32", 3, 20);
    add(GashaponEffect::AddItem, "17", 4, 40);
    add(GashaponEffect::UpgradeHero, "24", 4, 40);
    add(GashaponEffect::AddItem, "17", 5, 80);
    add(GashaponEffect::NewHero, "21", 5, 80);

    const auto& views = *page.Get<GUI::SummonResultPage>();
    GUI::SummonResultPresenter presenter(*views.animation, *views.summary, stage.Services(), model, packs,
                                         Gyre::IntentTool::End());
    // Takes the presenter as a parameter, because the lambda itself is gone before the routine is.
    stage.Work.Add([](GUI::SummonResultPresenter& presenter) -> Tessel::Routine {
        for (;;) {
            co_yield Tessel::Monad::Do<Gyre::Intent>([&presenter](auto& next) { return presenter.Run(next); })->Do();
            // Leaves a frame between two runs; without it a run that ends at once would keep the
            // loop from ever giving back control.
            co_yield Tessel::NextFrame;
        }
    }(presenter));
    co_yield stage.Run();
}

}  // namespace Tavrin::Omber
