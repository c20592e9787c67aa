#pragma once

#include "metagame/heroes/FightArrangementPresenter.h"

namespace Engine {
class App;
class SceneObject;
}  // namespace Engine

namespace Tavrin::Omber {

struct Session;

// The page on which a team gets ready for a quest, with all that it is made of.
class TeamPage {
public:
    TeamPage(GUI::FightArrangementPagePanel& panel, GUI::IFunctionalView& functionalView, Session& session,
             Dunmore::IAssetSession& assets);

private:
    GUI::SkillSetSelectorLogic _skillSets;
    GUI::EditTeamPresenter _editTeam;

public:
    GUI::FightArrangementPresenter Arrangement;
};

// "pages/team" by itself. A touched place is chosen, and a touched hero stands there.
Tessel::Routine RunTeamPage(Engine::App& app, Engine::SceneObject& page);

}  // namespace Tavrin::Omber
