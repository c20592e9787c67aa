#include "metagame/heroes/HeroTeamArrangement.h"

#include "metagame/heroes/EditTeamPanel.h"
#include "metagame/heroes/EditTeamPresenter.h"
#include "ui/shell/UIPanelExtensions.h"

namespace Tavrin::Omber::GUI {

using Tessel::Routine;

void HeroTeamArrangementPanel::Fields(Engine::FieldVisitor& v) {
    UIPanel::Fields(v);
    v("_editTeam", _editTeam);
    v("_skillSets", _skillSets);
}

Routine HeroTeamArrangementPanel::Enter(std::string tag) { return UIPanelExtensions::PlayEnter(this, tag); }
Routine HeroTeamArrangementPanel::Leave(std::string tag) { return UIPanelExtensions::PlayLeave(this, tag); }
IEditTeamView& HeroTeamArrangementPanel::EditTeam() const { return *_editTeam; }
ISkillSetSelectorView& HeroTeamArrangementPanel::SkillSets() const { return *_skillSets; }

// Where the skills of a hero are told is known once the page stands still.
Routine HeroTeamArrangementPresenter::Run(std::string tag, Tessel::IReturn<Gyre::Block>& ret) {
    const auto edit = _editTeamPresenter.Run(nullptr, false);
    co_yield _view.Enter(tag);
    co_yield edit->Do();
    if (edit->Error()) {
        ret.Fail(edit->Error());
    } else {
        ret.Accept([this] { return Leave(); });
    }
}

void HeroTeamArrangementPresenter::Interrupt(std::string tag) {
    _leaveTag = std::move(tag);
    _editTeamPresenter.Interrupt();
}

Routine HeroTeamArrangementPresenter::Leave() {
    co_yield _view.Leave(_leaveTag);
    _editTeamPresenter.Release();
}

}  // namespace Tavrin::Omber::GUI
