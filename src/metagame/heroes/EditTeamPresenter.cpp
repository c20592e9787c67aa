#include "metagame/heroes/EditTeamPresenter.h"

#include <algorithm>
#include <ranges>

#include "data/backend/GuildCalls.h"
#include "data/backend/PlayerCalls.h"
#include "data/design/HeroLimit.h"

namespace Tavrin::Omber::GUI {

using AnimationState = ISkillSetSelectorView::AnimationState;
using Tessel::Routine;

namespace {

// Guests of two members may be the same character.
bool IsSameHero(const HeroForInspect& a, const HeroForInspect& b) {
    const auto ownerOf = [](const HeroForInspect& hero) {
        return hero.OwnerData ? hero.OwnerData->OID : std::string();
    };
    return a.IsSameCharacter(b) && a.IsPlayerHero() == b.IsPlayerHero() && ownerOf(a) == ownerOf(b);
}

std::shared_ptr<HeroForInspect> EmptyAt(int position) {
    return position == EditTeamPresenter::GUILD_ASSISTANT_POSITION ? HeroForInspect::GuestEmptyHero()
                                                                   : HeroForInspect::MyEmptyHero();
}

}  // namespace

EditTeamPresenter::EditTeamPresenter(IEditTeamView& view, ISkillSetSelectorView& skillSetSelectorView,
                                     const PageServices& services, HeroSelectInfo& heroSelectInfo)
    : _view(view),
      _skillSetSelectorView(skillSetSelectorView),
      _services(services),
      _heroTable(services.data.Heroes),
      _heroSelectInfo(heroSelectInfo),
      _skillSetSelector(heroSelectInfo.SkillSetSelector) {
    const auto inTurn = [this](void (EditTeamPresenter::*select)(int)) {
        return [this, select](int index) {
            _queue.Enqueue(Gyre::BlockTool::Make([this, select, index] { (this->*select)(index); }));
        };
    };
    _view.OnSelectCandidate.Connect(_connections, inTurn(&EditTeamPresenter::SelectCandidate));
    _view.OnSelectPosition.Connect(_connections, inTurn(&EditTeamPresenter::SelectPosition));
    _view.OnSelectTeam.Connect(_connections, inTurn(&EditTeamPresenter::SelectTeam));
    _skillSetSelectorView.OnClickLeftArrow.Connect(_connections, [this] { SwitchSkillSet(AnimationState::ShiftLeft); });
    _skillSetSelectorView.OnClickRightArrow.Connect(_connections,
                                                    [this] { SwitchSkillSet(AnimationState::ShiftRight); });
    _skillSetSelectorView.OnClickSkillSet.Connect(_connections, [this] {
        if (_queue.IsReady()) InspectMember();
    });
}

// ---- From the entrance to the end ----------------------------------------------------------------------------------

Tessel::MonadPtr<Tessel::None> EditTeamPresenter::Run(const TeamLimitData* teamLimitData, bool showGuildAssistant) {
    _queue.Open();
    return Tessel::Monad::Do<Tessel::None>([this, teamLimitData, showGuildAssistant](Tessel::IReturn<Tessel::None>&) {
        return Edit(teamLimitData, showGuildAssistant);
    });
}

Routine EditTeamPresenter::Edit(const TeamLimitData* teamLimitData, bool showGuildAssistant) {
    const bool isNew = !TakeUpTeams(showGuildAssistant);
    if (isNew) LoadTeams(showGuildAssistant);
    if (_teams.empty()) throw Engine::Exception("the player has no teams");
    ApplyLimit(teamLimitData, isNew);
    _playerHeros = BestFirst(_heroTable, Player().MyHeroes());
    _guildAssistants.clear();
    if (IsInGuild() && !_queue.IsInterrupted()) {
        const auto lent = co_yield _services.Send([this] { return _services.user.GetGuildAssistants(); });
        TakeGuildAssistants(lent.Data.GuildAssistants);
    }
    if (showGuildAssistant && !IsFixed(GUILD_ASSISTANT_POSITION) && !IsInGuild()) {
        _view.DisplayLimit(GUILD_ASSISTANT_POSITION, TeamLimitRuleType::Guest);
    }
    if (!_queue.IsInterrupted()) ShowAll();
    co_yield _queue.Serve();
    if (!_heroSelectInfo.EditedTeams.empty()) co_return;
    const auto changed = ChangedParties();
    if (!changed.empty()) {
        co_yield _services.Send([this, changed] { return _services.user.SaveParties(changed); });
    }
}

void EditTeamPresenter::Interrupt() {
    _skillSetSelectorView.Hide();
    _queue.Interrupt();
}

void EditTeamPresenter::Release() {
    for (int position = 0; position < kPositions; ++position) {
        _view.DisplayLimit(position, TeamLimitRuleType::Any);
    }
    _view.HideAllPositionSelectionIndicator();
    _view.Release();
}

// The tables may have changed since a team was saved.
void EditTeamPresenter::LoadTeams(bool showGuildAssistant) {
    Player().LoadTeamToBuffer(_teams);
    for (Team& team : _teams) {
        for (auto& member : team) {
            const HeroData* const design = _heroTable.Find(member->Hero->HeroId);
            if (!design) {
                member = HeroForInspect::MyEmptyHero();
            } else if (!member->UsingSkillSetId.empty()) {
                member->ValidateIsUsingOwnedSkillSetId(*design);
            }
        }
    }
    if (showGuildAssistant) {
        for (Team& team : _teams) team.push_back(HeroForInspect::GuestEmptyHero());
    }
    _selectedTeamIdx = std::clamp(_selectedTeamIdx, 0, std::max(static_cast<int>(_teams.size()) - 1, 0));
}

// The heroes may have risen meanwhile, and a rise takes skill sets away. Teams of another page are forgotten.
bool EditTeamPresenter::TakeUpTeams(bool showGuildAssistant) {
    _teams = std::exchange(_heroSelectInfo.EditedTeams, {});
    const std::size_t places = IPlayer::MAX_TEAM_MEMBER + (showGuildAssistant ? 1 : 0);
    if (_teams.empty() || _teams.front().size() != places) return false;
    _selectedTeamIdx = std::clamp(_selectedTeamIdx, 0, static_cast<int>(_teams.size()) - 1);
    for (const Team& team : _teams) {
        for (const auto& member : team) {
            const auto* const present = Player().MyHeroes().Find(member->Hero->HeroId);
            if (!present || !member->IsPlayerHero()) continue;
            member->Hero = *present;
            if (const HeroData* const design = _heroTable.Find((*present)->HeroId)) {
                member->ValidateIsUsingOwnedSkillSetId(*design);
            }
        }
    }
    const auto found = std::ranges::find(SelectedTeam(), _heroSelectInfo.HeroSelector.CurrentHero());
    if (found != SelectedTeam().end()) _selectedPosition = static_cast<int>(found - SelectedTeam().begin());
    return true;
}

void EditTeamPresenter::ApplyLimit(const TeamLimitData* teamLimitData, bool isNew) {
    _limits.fill(TeamLimitRuleType::Any);
    if (teamLimitData) {
        const auto designated =
            HeroLimit::GetDesinatedHeroEntityTeamByTeamLimitData(*teamLimitData, Player(), _heroTable);
        _limits = designated.limitTypes;
        for (Team& team : _teams) {
            for (std::size_t i = 0; i < team.size(); ++i) {
                if (isNew || IsFixed(static_cast<int>(i))) team[i]->CopyFrom(*designated.heros[i]);
            }
        }
    }
    for (int position = 0; position < kPositions; ++position) {
        _view.DisplayLimit(position, _limits[static_cast<std::size_t>(position)]);
    }
}

void EditTeamPresenter::TakeGuildAssistants(const std::vector<Backend::GuildAssistantsData>& lent) {
    for (const Backend::GuildAssistantsData& assistant : lent) {
        if (!_heroTable.Contains(assistant.Assistant->Hero->HeroId)) continue;
        auto& hero = _guildAssistants.emplace_back(std::make_shared<HeroForInspect>(*assistant.Assistant));
        hero->OwnerData = OtherPlayerData{assistant.GuildId, assistant.OID, assistant.Name, assistant.PlayerLevel};
    }
}

void EditTeamPresenter::ShowAll() {
    _view.ChangeSelectedTeamIndex(_selectedTeamIdx);
    _view.ChangeSelectedTeamMember(_selectedPosition);
    RefreshSkillSets();
    RegenCandidatesList();
    ShowTeam();
}

// ---- What the player chooses ---------------------------------------------------------------------------------------

void EditTeamPresenter::SelectCandidate(int index) {
    const auto card = static_cast<std::size_t>(index);
    if (card >= _candidates.size()) return;
    const HeroForInspect chosen = *_candidates[card];
    const bool wasHere = SelectedMember().IsSameCharacter(chosen);
    Team& team = SelectedTeam();
    // Whom the quest has put in a place stays there: nobody could fill it again.
    for (std::size_t i = 0; i < team.size(); ++i) {
        if (IsFixed(static_cast<int>(i)) && team[i]->IsSameCharacter(chosen)) return;
    }
    for (std::size_t i = 0; i < team.size(); ++i) {
        if (!team[i]->IsSameCharacter(chosen)) continue;
        team[i] = EmptyAt(static_cast<int>(i));
        ShowMember(static_cast<int>(i));
    }
    if (!wasHere) SelectedMember().CopyFrom(chosen);
    RefreshSkillSets();
    ShowMember(_selectedPosition);
    OnReplaceHero.Raise();
    MarkCandidatesInUse();
}

void EditTeamPresenter::SelectPosition(int position) {
    if (position == _selectedPosition) return InspectMember();
    if (position >= static_cast<int>(SelectedTeam().size())) return;
    _selectedPosition = position;
    _view.ChangeSelectedTeamMember(position);
    RefreshSkillSets();
    RegenCandidatesList();
    CopyToCard(SelectedMember());
    if (position == ASSISTANT_POSITION) OnClickTeamCompositionMyAssistant.Raise();
    if (position == BATTLER_BLACK_POSITION) OnClickTeamCompositionBlack.Raise();
}

void EditTeamPresenter::SelectTeam(int index) {
    if (index == _selectedTeamIdx || index >= static_cast<int>(_teams.size())) return;
    _selectedTeamIdx = index;
    _view.ChangeSelectedTeamIndex(index);
    RefreshSkillSets();
    ShowTeam();
    MarkCandidatesInUse();
}

void EditTeamPresenter::SwitchSkillSet(AnimationState direction) {
    SkillSetSelectorLogic& selector = _skillSetSelector;
    const bool isNext = direction == AnimationState::ShiftRight;
    if (!_queue.IsReady() || !(isNext ? selector.HasNext() : selector.HasPrevious())) return;
    isNext ? selector.Next() : selector.Previous();
    _queue.Enqueue([this, direction] {
        ShowMember(_selectedPosition);
        CopyToCard(SelectedMember());
        return _skillSetSelectorView.PlaySwitchAnimation(direction, SkillSetInfo::Of(_skillSetSelector));
    });
}

void EditTeamPresenter::InspectMember() {
    if (SelectedMember().Hero->IsEmpty()) return;
    _heroSelectInfo.Reset();
    _heroSelectInfo.SetHeroListFromTeam(SelectedTeam(), *SelectedMember().Hero);
    if (!_heroSelectInfo.HeroSelector.CurrentHero()) return;
    _heroSelectInfo.InspectingSubPanel = HeroInformationSubPanel::skill;
    _heroSelectInfo.EditedTeams = _teams;
    ShowHeroInformation.Raise();
}

// ---- What he sees --------------------------------------------------------------------------------------------------

Team EditTeamPresenter::CandidatesOf(int position) const {
    if (position == GUILD_ASSISTANT_POSITION) return _guildAssistants;
    if (position == ASSISTANT_POSITION) return _playerHeros;
    Team heroes;
    for (const auto& hero : _playerHeros) {
        if (_heroTable.At(hero->Hero->HeroId).*kFighterColours[position]) heroes.push_back(hero);
    }
    return heroes;
}

void EditTeamPresenter::RegenCandidatesList() {
    _candidates = IsFixed(_selectedPosition) ? Team() : CandidatesOf(_selectedPosition);
    std::vector<std::optional<HeroViewData>> cards;
    for (const auto& hero : _candidates) cards.push_back(ViewDataOf(*hero));
    _view.DisplayCandidates(std::move(cards));
    if (_selectedPosition == GUILD_ASSISTANT_POSITION && !IsFixed(_selectedPosition) && !IsInGuild()) {
        _view.DisplayCandidatesLock();
    }
    MarkCandidatesInUse();
}

void EditTeamPresenter::MarkCandidatesInUse() {
    std::vector<int> used;
    for (std::size_t i = 0; i < _candidates.size(); ++i) {
        const auto isHe = [&](const auto& member) { return member->IsSameCharacter(*_candidates[i]); };
        if (std::ranges::any_of(SelectedTeam(), isHe)) used.push_back(static_cast<int>(i));
    }
    _view.MarkCandidatesUsing(used);
}

void EditTeamPresenter::RefreshSkillSets() {
    const Team& team = SelectedTeam();
    _selectedPosition = std::clamp(_selectedPosition, 0, static_cast<int>(team.size()) - 1);
    SkillSetSelectorLogic& selector = _skillSetSelector;
    selector.ResetInspectingHero(team[static_cast<std::size_t>(_selectedPosition)], false);
    if (selector.Status() == SkillSetStatus::EmptyList) return _skillSetSelectorView.Hide();
    _skillSetSelectorView.Show(_view.GetBattlerAnchor(_selectedPosition));
    _skillSetSelectorView.SetSkillInfo(SkillSetInfo::Of(selector));
}

std::optional<HeroViewData> EditTeamPresenter::ViewDataOf(const HeroForInspect& hero) const {
    auto data = HeroViewData::FromHeroEntity(_heroTable, *hero.Hero, hero.UsingSkillSetId);
    if (data && hero.OwnerData && !hero.OwnerData->OID.empty()) {
        data->ShowOwnerPlayerInfo = true;
        data->OwnerPlayerName = hero.OwnerData->Name;
        data->OwnerPlayerLevel = hero.OwnerData->PlayerLevel;
    }
    return data;
}

void EditTeamPresenter::ShowMember(int position) {
    _view.DisplayTeamMemberAsset(position, ViewDataOf(*SelectedTeam()[static_cast<std::size_t>(position)]));
}

void EditTeamPresenter::ShowTeam() {
    for (std::size_t i = 0; i < SelectedTeam().size(); ++i) {
        ShowMember(static_cast<int>(i));
        CopyToCard(*SelectedTeam()[i]);
    }
}

void EditTeamPresenter::CopyToCard(const HeroForInspect& member) {
    const auto isHe = [&](const auto& candidate) { return IsSameHero(*candidate, member); };
    const auto found = std::ranges::find_if(_candidates, isHe);
    if (found == _candidates.end()) return;
    (*found)->CopyFrom(member);
    if (const auto data = ViewDataOf(member)) {
        _view.ChangeCandidatesAt(static_cast<int>(found - _candidates.begin()), *data, true);
    }
}

// ---- What comes of it ----------------------------------------------------------------------------------------------

bool EditTeamPresenter::IsSendable(const Team& team) const {
    for (int position = 0; position <= ASSISTANT_POSITION; ++position) {
        const bool isEmpty = team[static_cast<std::size_t>(position)]->Hero->IsEmpty();
        if (IsFixed(position) || (isEmpty && position != ASSISTANT_POSITION)) return false;
    }
    return true;
}

Party EditTeamPresenter::PartyOf(const Team& team) {
    Party party;
    for (const auto& member : team | std::views::take(IPlayer::MAX_TEAM_MEMBER)) {
        party.push_back({member->Hero->HeroId, member->UsingSkillSetId});
    }
    return party;
}

std::map<int, Party> EditTeamPresenter::ChangedParties() const {
    std::vector<Team> stored;
    Player().LoadTeamToBuffer(stored);
    std::map<int, Party> changed;
    for (std::size_t i = 0; i < std::min(_teams.size(), stored.size()); ++i) {
        const Party party = PartyOf(_teams[i]);
        if (IsSendable(_teams[i]) && party != PartyOf(stored[i])) changed[static_cast<int>(i)] = party;
    }
    return changed;
}

Team EditTeamPresenter::GetCurrentTeam() const {
    if (_teams.empty()) return {};
    const Team& team = SelectedTeam();
    return {team.begin(), team.begin() + IPlayer::MAX_TEAM_MEMBER};
}

Backend::GuildAssistantsData EditTeamPresenter::GetCurrentGuildAssistant() const {
    auto none = Backend::GuildAssistantsData::EmptyGuildAssistant();
    if (_teams.empty() || SelectedTeam().size() <= GUILD_ASSISTANT_POSITION) return none;
    const auto& member = SelectedTeam()[GUILD_ASSISTANT_POSITION];
    if (member->Hero->IsEmpty()) return none;
    const OtherPlayerData owner = member->OwnerData.value_or(OtherPlayerData());
    if (IsFixed(GUILD_ASSISTANT_POSITION)) return {.Assistant = member};
    return {owner.GuildId, owner.OID, owner.Name, owner.PlayerLevel, member};
}

void EditTeamPresenter::MakeCandidateVisible(const std::string& heroId) {
    if (SelectedMember().Hero->HeroId == heroId && !IsFixed(_selectedPosition)) {
        SelectedTeam()[static_cast<std::size_t>(_selectedPosition)] = EmptyAt(_selectedPosition);
        ShowMember(_selectedPosition);
        MarkCandidatesInUse();
    }
    _view.MakeCardVisible(GetCandidateIndex(heroId));
}

int EditTeamPresenter::GetCandidateIndex(const std::string& heroId) const {
    const auto found = std::ranges::find(_candidates, heroId, [](const auto& hero) { return hero->Hero->HeroId; });
    return found == _candidates.end() ? -1 : static_cast<int>(found - _candidates.begin());
}

}  // namespace Tavrin::Omber::GUI
