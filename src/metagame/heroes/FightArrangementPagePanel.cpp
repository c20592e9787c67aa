#include "metagame/heroes/FightArrangementPagePanel.h"

#include "metagame/heroes/EditTeamPanel.h"
#include "metagame/heroes/SkillSetSelectorView.h"

namespace Tavrin::Omber::GUI {

void FightArrangementPagePanel::Fields(Engine::FieldVisitor& v) {
    UIPanel::Fields(v);
    v("_editTeam", _editTeam);
    v("_skillSets", _skillSets);
}

IEditTeamView& FightArrangementPagePanel::EditTeam() const { return *_editTeam; }
ISkillSetSelectorView& FightArrangementPagePanel::SkillSets() const { return *_skillSets; }

}  // namespace Tavrin::Omber::GUI
