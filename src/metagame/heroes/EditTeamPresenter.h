#pragma once

#include <array>
#include <map>
#include <optional>
#include <vector>

#include "data/player/Party.h"
#include "engine/core/Referable.h"
#include "engine/core/Signal.h"
#include "metagame/heroes/HeroSelectInfo.h"
#include "metagame/heroes/IEditTeamView.h"
#include "metagame/heroes/SkillSetSelectorView.h"
#include "net/backend/IBackendUser.h"
#include "ui/shell/PageQueue.h"
#include "ui/shell/PageServices.h"

namespace Tavrin::Omber::GUI {

// Puts the player's teams together. He chooses a team, a place in it and a hero for the place; what he has changed is
// sent when he is done.
class EditTeamPresenter : public Engine::Referable {
public:
    static constexpr int BATTLER_GOLD_POSITION = 0, BATTLER_BLACK_POSITION = 1, BATTLER_WHITE_POSITION = 2;
    static constexpr int ASSISTANT_POSITION = 3, GUILD_ASSISTANT_POSITION = 4;

    // All outlive it.
    EditTeamPresenter(IEditTeamView& view, ISkillSetSelectorView& skillSetSelectorView, const PageServices& services,
                      HeroSelectInfo& heroSelectInfo);

    // Until Interrupt(), which may come before the work has begun. A quest may say who stands where; such teams aren't
    // saved. Fails when the server refuses. After the page of a hero, it goes on with the teams as they were.
    Tessel::MonadPtr<Tessel::None> Run(const TeamLimitData* teamLimitData, bool showGuildAssistant);
    void Interrupt();
    // Gives back what the view has loaded.
    void Release();

    // Without the guild's assistant.
    Team GetCurrentTeam() const;
    // What the server is told of a team; that is without him too.
    static Party PartyOf(const Team& team);
    int GetCurrentTeamIdx() const { return _selectedTeamIdx; }
    Backend::GuildAssistantsData GetCurrentGuildAssistant() const;
    // -1 when he can't be chosen now.
    int GetCandidateIndex(const std::string& heroId) const;
    // For a lesson: the next touch puts him into the chosen place, even if he stands there already.
    void MakeCandidateVisible(const std::string& heroId);

    // The page of a member is to open, who is chosen in HeroSelectInfo. Whoever listens interrupts; nothing is saved
    // yet.
    Engine::Signal<> ShowHeroInformation;
    // For lessons.
    Engine::Signal<> OnClickTeamCompositionBlack, OnClickTeamCompositionMyAssistant, OnReplaceHero;

private:
    static constexpr int kPositions = 5;
    using Limits = std::array<TeamLimitRuleType, kPositions>;

    Tessel::Routine Edit(const TeamLimitData* teamLimitData, bool showGuildAssistant);
    void LoadTeams(bool showGuildAssistant);
    bool TakeUpTeams(bool showGuildAssistant);
    void ApplyLimit(const TeamLimitData* teamLimitData, bool isNew);
    void TakeGuildAssistants(const std::vector<Backend::GuildAssistantsData>& lent);
    void ShowAll();

    const IPlayer& Player() const { return _services.user.Player(); }
    bool IsInGuild() const { return !Player().GuildId().value_or("").empty(); }
    bool IsFixed(int position) const { return _limits[static_cast<std::size_t>(position)] != TeamLimitRuleType::Any; }
    Team& SelectedTeam() { return _teams[static_cast<std::size_t>(_selectedTeamIdx)]; }
    const Team& SelectedTeam() const { return _teams[static_cast<std::size_t>(_selectedTeamIdx)]; }
    HeroForInspect& SelectedMember() { return *SelectedTeam()[static_cast<std::size_t>(_selectedPosition)]; }

    void SelectCandidate(int index);
    void SelectPosition(int position);
    void SelectTeam(int index);
    void SwitchSkillSet(ISkillSetSelectorView::AnimationState direction);
    void InspectMember();

    Team CandidatesOf(int position) const;
    void RegenCandidatesList();
    void MarkCandidatesInUse();
    void RefreshSkillSets();
    std::optional<HeroViewData> ViewDataOf(const HeroForInspect& hero) const;
    void ShowMember(int position);
    void ShowTeam();
    // The card of a member's hero has his skill set too.
    void CopyToCard(const HeroForInspect& member);

    std::map<int, Party> ChangedParties() const;
    bool IsSendable(const Team& team) const;

    IEditTeamView& _view;
    ISkillSetSelectorView& _skillSetSelectorView;
    const PageServices& _services;
    const HeroTable& _heroTable;
    HeroSelectInfo& _heroSelectInfo;
    SkillSetSelectorLogic& _skillSetSelector;
    std::vector<Team> _teams;  // as the player changes them
    Limits _limits{};
    Team _candidates, _playerHeros, _guildAssistants;
    static inline int _selectedTeamIdx = 0;  // is still chosen after a quest
    int _selectedPosition = 0;
    PageQueue _queue;
    Engine::Connections _connections;
};

}  // namespace Tavrin::Omber::GUI
