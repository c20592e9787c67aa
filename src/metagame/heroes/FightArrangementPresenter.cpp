#include "metagame/heroes/FightArrangementPresenter.h"

#include "async/executors/Executor.h"
#include "data/backend/QuestCalls.h"
#include "data/player/RuntimePlayerInfoManager.h"
#include "ui/shell/IFunctionalView.h"

namespace Tavrin::Omber::GUI {

using Tessel::Coroutine;
using Tessel::MonadPtr;
using Tessel::NextFrame;
using Tessel::None;
using Tessel::Routine;

FightArrangementPresenter::FightArrangementPresenter(IFightArrangementView& view, EditTeamPresenter& editTeam,
                                                     IFunctionalView& functionalView, const PageServices& services,
                                                     LevelSelectInfo& levels, RuntimePlayerInfoManager& runtimePlayer)
    : _view(view),
      _editTeam(editTeam),
      _functionalView(functionalView),
      _services(services),
      _levels(levels),
      _runtimePlayer(runtimePlayer) {
    const auto leaveAs = [this](State state) {
        return [this, state] {
            _state = state;
            _editTeam.Interrupt();
        };
    };
    _view.OnBack.Connect(_connections, leaveAs(State::Leaving));
    _editTeam.ShowHeroInformation.Connect(_connections, leaveAs(State::ToHero));
}

MonadPtr<FightArrangementResult> FightArrangementPresenter::Run() {
    return Tessel::Monad::Do<FightArrangementResult>(
        [this](Tessel::IReturn<FightArrangementResult>& ret) { return Arrange(ret); });
}

// While a warning is open, nothing else goes on.
Routine FightArrangementPresenter::Arrange(Tessel::IReturn<FightArrangementResult>& ret) {
    _state = State::None;
    _error = nullptr;
    const std::string& limitId = _levels.GameplayArgs.Quest->HeroLimitId;
    const bool isLimited = !limitId.empty() && limitId != GameData::NO_LIMIT_TABLE_ID;
    const TeamLimitData* const limit = isLimited ? _services.data.TeamLimits.Find(limitId) : nullptr;
    if (isLimited && !limit) {
        co_yield WarningViewExtension::Show(*_services.sending.warning, "Error/LEVEL_BROKEN");
        throw Engine::Exception("there is no team limit " + limitId);
    }
    Tessel::Executor work;
    work.Add(EditTeam(limit));
    work.Add(EnterPage());
    for (; !work.Empty(); co_yield NextFrame) {
        if (_state == State::Error) {
            co_yield WarningViewExtension::Show(*_services.sending.warning, "Error/TEAM_HEROES_NOT_ENOUGH");
            _state = State::None;
        }
        work.Resume(Coroutine::Delta());
    }
    FightArrangementResult result;
    if (_state == State::ToHero) result.Status = FightArrangementResult::StatusFlag::HeroInformation;
    if (_state == State::GoingFight && !_error) {
        _functionalView.PlayGoFightAudio();
        OnEnterQuest.Raise();
        const auto enter = EnterQuest();
        co_yield enter->Do();
        _error = enter->Error();
        if (!_error) result.Status = FightArrangementResult::StatusFlag::Fight;
    }
    co_yield _view.Leave({});
    _editTeam.Release();
    if (_error) {
        ret.Fail(_error);
    } else {
        ret.Accept(result);
    }
}

Routine FightArrangementPresenter::EnterPage() {
    co_yield _view.Enter({});
    OnEnterEnded.Raise();
}

Routine FightArrangementPresenter::EditTeam(const TeamLimitData* limit) {
    constexpr float kSecondsOfEntrance = 0.2f;
    co_yield Coroutine::Sleep(kSecondsOfEntrance);
    Engine::Connections whileEditing;
    _functionalView.OnClick.Connect(whileEditing, [this] { GoFight(); });
    const auto edit = _editTeam.Run(limit, true);
    // Whoever has left already may have changed his teams on the way to a hero's page.
    if (_state == State::Leaving) _editTeam.Interrupt();
    co_yield edit->Do();
    _error = edit->Error();
}

void FightArrangementPresenter::GoFight() {
    if (_state != State::None) return;
    const Team team = _editTeam.GetCurrentTeam();
    for (const int position : {EditTeamPresenter::BATTLER_GOLD_POSITION, EditTeamPresenter::BATTLER_BLACK_POSITION,
                               EditTeamPresenter::BATTLER_WHITE_POSITION}) {
        if (team.at(static_cast<std::size_t>(position))->Hero->IsEmpty()) {
            _state = State::Error;
            return;
        }
    }
    _state = State::GoingFight;
    _editTeam.Interrupt();
}

MonadPtr<None> FightArrangementPresenter::EnterQuest() {
    const auto quest = _levels.GameplayArgs.Quest;
    const Party party = EditTeamPresenter::PartyOf(_editTeam.GetCurrentTeam());
    std::optional<Backend::GuildAssistantsData> assistant = _editTeam.GetCurrentGuildAssistant();
    if (assistant->Assistant->Hero->IsEmpty()) assistant.reset();
    const auto send = [&user = _services.user, quest, party, index = _editTeam.GetCurrentTeamIdx(), assistant] {
        return user.EnterQuest(quest->Id, party, index, assistant);
    };
    return _services.Send(send)->Then([this, quest](const auto& entered) {
        const Backend::EnterQuestResult& data = entered.Data;
        _runtimePlayer.SetCurrentQuestId(quest->Id);
        _levels.GameplayArgs = {data.BattleRecordID, quest, data.Team, data.Info, data.DropItemChests};
        _levels.GameplayArgs.Team.push_back(data.GuildAssistant.Assistant);
        _levels.Fight = true;
    });
}

}  // namespace Tavrin::Omber::GUI
