#pragma once

#include "data/player/LevelSelectInfo.h"
#include "metagame/heroes/EditTeamPresenter.h"
#include "metagame/heroes/FightArrangementPagePanel.h"

namespace Tavrin::Omber {
class RuntimePlayerInfoManager;
}

namespace Tavrin::Omber::GUI {

class IFunctionalView;

struct FightArrangementResult {
    enum class StatusFlag { None = 0, Fight = 1, HeroInformation = 2 };  // the last: the page of a hero is to open
    StatusFlag Status = StatusFlag::None;
};

// The last page before a quest: the player looks at his team, may still change it, and goes.
class FightArrangementPresenter {
public:
    // All outlive it. The ball of the functional view begins the fight.
    FightArrangementPresenter(IFightArrangementView& view, EditTeamPresenter& editTeam, IFunctionalView& functionalView,
                              const PageServices& services, LevelSelectInfo& levels,
                              RuntimePlayerInfoManager& runtimePlayer);

    // For the quest in GameplayArgs, where it leaves all that the fight needs. Fails when the quest can't be entered.
    Tessel::MonadPtr<FightArrangementResult> Run();

    // For lessons.
    Engine::Signal<> OnEnterEnded, OnEnterQuest;

private:
    enum class State { None, Error, GoingFight, Leaving, ToHero };

    Tessel::Routine Arrange(Tessel::IReturn<FightArrangementResult>& ret);
    Tessel::Routine EditTeam(const TeamLimitData* limit);
    Tessel::Routine EnterPage();
    Tessel::MonadPtr<Tessel::None> EnterQuest();
    void GoFight();

    IFightArrangementView& _view;
    EditTeamPresenter& _editTeam;
    IFunctionalView& _functionalView;
    const PageServices& _services;
    LevelSelectInfo& _levels;
    RuntimePlayerInfoManager& _runtimePlayer;
    State _state = State::None;
    Engine::ErrorPtr _error;
    Engine::Connections _connections;
};

}  // namespace Tavrin::Omber::GUI
