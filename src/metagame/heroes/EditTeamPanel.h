#pragma once

#include <array>
#include <memory>

#include "async/executors/Executor.h"
#include "engine/core/Clock.h"
#include "engine/scene/Component.h"
#include "metagame/heroes/IEditTeamView.h"
#include "ui/shell/PageServices.h"

namespace Engine {
class RectTransform;
}

namespace Tavrin::Omber::GUI {

class HeroSelectionScroll;
class TeamCompositionAssistantUiView;
class TeamCompositionBattlerUiView;
class TeamCompositionHeroUiView;
class TeamCompositionTeamIndexUiView;

// Shows a team that is being put together, and turns touches into events.
class EditTeamPanel final : public Engine::Component, public IEditTeamView, public PagePart {
public:
    static constexpr int MY_ASSISTANT_INDEX = 3, FRIEND_ASSISTANT_INDEX = 4;

    void Fields(Engine::FieldVisitor& v) override;
    void OnCreate() override;
    void OnDisable() override;
    void OnUpdate() override { _executor.Resume(Clock().Delta()); }

    void Initialize(const PageServices& services) override;

    Engine::Vector3 GetBattlerAnchor(int position) const override;
    void DisplayCandidates(std::vector<std::optional<HeroViewData>> heroes) override;
    void DisplayCandidatesLock() override;
    void MarkCandidatesUsing(const std::vector<int>& indices) override;
    void MakeCardVisible(int index) override;
    void ChangeCandidatesAt(int index, const HeroViewData& hero, bool isUsing) override;
    void DisplayTeamMemberAsset(int position, const std::optional<HeroViewData>& hero) override;
    void DisplayLimit(int position, TeamLimitRuleType type) override;
    void ChangeSelectedTeamIndex(int index) override;
    void ChangeSelectedTeamMember(int position) override;
    void HideAllPositionSelectionIndicator() override { ChangeSelectedTeamMember(-1); }
    void Release() override;

    // Where a lesson points; none outside the row.
    Engine::RectTransform* GetHeroCardRectTransform(int index) const;
    Engine::RectTransform& GetMyAssistantRectTransform() const;

private:
    static constexpr std::size_t kBattlers = 3, kAssistants = 2;

    // None for a place that isn't there.
    TeamCompositionHeroUiView* PlaceAt(int position) const;
    void DisplayBattler(TeamCompositionBattlerUiView& place, const std::optional<HeroViewData>& hero);
    void DisplayAssistant(std::size_t index, const std::optional<HeroViewData>& hero);
    static Tessel::Routine LoadAssistant(Engine::Ref<TeamCompositionAssistantUiView> place,
                                         std::shared_ptr<Dunmore::IAssetSession> session, HeroViewData hero);

    Engine::Ref<TeamCompositionTeamIndexUiView> _teamIndexView;
    std::array<Engine::Ref<TeamCompositionBattlerUiView>, kBattlers> _battlerUiViews;        // gold, black, white
    std::array<Engine::Ref<TeamCompositionAssistantUiView>, kAssistants> _assistantUiViews;  // the second may be none
    Engine::Ref<HeroSelectionScroll> _heroSelectionScroll;

    std::shared_ptr<Dunmore::IAssetSession> _assetSession;
    std::array<std::shared_ptr<Tessel::Coroutine>, kAssistants> _lastLoadSdRequests;
    Tessel::Executor _executor{*this};
};

}  // namespace Tavrin::Omber::GUI
