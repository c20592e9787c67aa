/*
 * Runs the page for editing a team on the stage's data. The presenter works on two parts of one
 * panel, the team and the skill sets, and shares the hero selection with them.
 */
#include "app/samples/PageStage.h"
#include "app/samples/SamplePages.h"
#include "metagame/heroes/EditTeamPanel.h"
#include "metagame/heroes/EditTeamPresenter.h"
#include "metagame/heroes/FightArrangementPagePanel.h"

namespace Tavrin::Omber {

Tessel::Routine RunTeamPage(Engine::App& app, Engine::SceneObject& page) {
    PageStage stage(app);
    GUI::InitializeParts(page, stage.Services());
    const auto& panel = *page.Get<GUI::FightArrangementPagePanel>();
    GUI::HeroSelectInfo heroes(stage.Services().data.Heroes, stage.Services().data.HeroSkills);
    GUI::EditTeamPresenter presenter(panel.EditTeam(), panel.SkillSets(), stage.Services(), heroes);
    co_yield Tessel::NextFrame;  // the page has found its sizes
    // The presenter, the selection and the stage are locals of this frame, so the routine has to
    // stay in stage.Run below while this work goes on.
    stage.Work.Add(presenter.Run(nullptr, true)->Do());
    co_yield stage.Run();
}

}  // namespace Tavrin::Omber
