#pragma once

#include <string>

#include "data/player/LevelSelectInfo.h"
#include "metagame/heroes/EditTeamPresenter.h"
#include "metagame/heroes/FightArrangementPagePanel.h"

namespace Tavrin::Omber {
class RuntimePlayerInfoManager;
}

namespace Tavrin::Omber::GUI {

class IFunctionalView;

struct FightArrangementResult {
    enum class StatusFlag { None = 0, Fight = 1 };
    StatusFlag Status = StatusFlag::None;
};

// The last page before a quest: the player looks at his team, may still change it, and goes.
class FightArrangementPresenter {
public:
    // All outlive it.
    struct Parts {
        IFightArrangementView& view;
        EditTeamPresenter& editTeam;
        IFunctionalView& functionalView;  // whose ball begins the fight
        Backend::IBackendUser& user;
        LevelSelectInfo& levels;
        const GameData::Table<TeamLimitData>& teamLimits;
        RuntimePlayerInfoManager& runtimePlayer;
        SendPolicy sending;
    };
    explicit FightArrangementPresenter(const Parts& parts);

    // For the quest in GameplayArgs, where it leaves all that the fight needs. Fails when the quest can't be entered.
    Tessel::MonadPtr<FightArrangementResult> Run();

    // For lessons.
    Engine::Signal<> OnEnterEnded, OnEnterQuest;

private:
    enum class State { None, Error, GoingFight };

    Tessel::Routine Arrange(Tessel::IReturn<FightArrangementResult>& ret);
    Tessel::Routine EditTeam(const TeamLimitData* limit);
    Tessel::Routine EnterPage();
    Tessel::MonadPtr<Tessel::None> EnterQuest();
    void GoFight();

    const Parts _parts;
    State _state = State::None;
    Engine::ErrorPtr _error;
    Engine::Connections _connections;
};

}  // namespace Tavrin::Omber::GUI
