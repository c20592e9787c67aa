#include "metagame/heroes/FightArrangementPagePanel.h"

#include "metagame/heroes/EditTeamPanel.h"
#include "metagame/heroes/SkillSetSelectorView.h"
#include "ui/common/IAudioManagerPresenter.h"

namespace Tavrin::Omber::GUI {

void FightArrangementPagePanel::Fields(Engine::FieldVisitor& v) {
    UIPanel::Fields(v);
    v("_editTeam", _editTeam);
    v("_skillSets", _skillSets);
}

Tessel::Routine FightArrangementPagePanel::Enter(std::string tag) {
    co_yield EnterScreen([this] { OnBackButton(); }, std::move(tag));
    if (IsPresent() && _pageBelow) _pageBelow->CoverByFightArrangement();
}

Tessel::Routine FightArrangementPagePanel::Leave(std::string tag) {
    if (_pageBelow) _pageBelow->RevealByFightArrangement();
    co_yield LeaveScreen(std::move(tag));
}

void FightArrangementPagePanel::OnBackButton() {
    Services().audio.PlayGameAudio("cancel");
    OnBack.Raise();
}

EditTeamPanel& FightArrangementPagePanel::EditTeam() const { return *_editTeam; }
ISkillSetSelectorView& FightArrangementPagePanel::SkillSets() const { return *_skillSets; }

}  // namespace Tavrin::Omber::GUI
