#pragma once

#include "tutorial/MetagameTutorialExecutor.h"
#include "tutorial/MetagameTutorialUiView.h"

namespace Tavrin::Omber::GUI {

class EditTeamPanel;
class FunctionPanel;
class HeroSelectPanel;
class RegionQuestPagePanel;
class SummonPagePanel;
class SummonSummaryPagePanel;

// Whoever makes a page of the menus has it visited, so that lessons reach what is on it and no page knows of them. It
// outlives the pages.
class MetagameTutorialVisitor {
public:
    explicit MetagameTutorialVisitor(Tutorial::Metagame::MetagameTutorialExecutor& tutorialExecutor)
        : _tutorialExecutor(tutorialExecutor) {}
    MetagameTutorialVisitor(const MetagameTutorialVisitor&) = delete;
    MetagameTutorialVisitor& operator=(const MetagameTutorialVisitor&) = delete;

    void Visit(FunctionPanel& panel);
    void Visit(TopMenuPresenter& presenter);
    void Visit(MainPagePanel& panel, MainPagePresenter& presenter);
    void Visit(RegionQuestPagePanel& panel, RegionQuestPresenter& presenter);
    void Visit(ChallengeQuestPresenter& presenter);
    void Visit(EditTeamPanel& panel, EditTeamPresenter& editTeam, FightArrangementPresenter& presenter);
    void Visit(HeroSelectPanel& panel, HeroSelectPresenter& presenter);
    void Visit(HeroInformationPresenter& presenter, HeroInformationRankUpPresenter& rankUp);
    void Visit(SummonPagePanel& panel, SummonPagePresenter& presenter);
    void Visit(SummonAnimationPagePanel& animation, SummonSummaryPagePanel& summary, SummonResultPresenter& presenter);
    // The window that asks for the player's name.
    void VisitPlayerName(Engine::Signal<>& onEnterEnded, Engine::Signal<>& onLeaveEnded);

    // They find what can be seen just now.
    Tutorial::Metagame::MetagameTutorialUiView::Locators TransformLocators() const;

private:
    Engine::RectTransform* Find(Tutorial::Metagame::MaskingTarget target, const std::string& heroId) const;

    Tutorial::Metagame::MetagameTutorialExecutor& _tutorialExecutor;
    Engine::Ref<FunctionPanel> _bar;
    Engine::Ref<MainPagePanel> _home;
    Engine::Ref<RegionQuestPagePanel> _regionQuests;
    Engine::Ref<HeroSelectPanel> _heroSelectPanel;
    Engine::Ref<HeroSelectPresenter> _heroSelectPresenter;
    Engine::Ref<EditTeamPanel> _editTeamPanel;
    Engine::Ref<EditTeamPresenter> _editTeamPresenter;
    Engine::Ref<SummonPagePanel> _summon;
    Engine::Ref<SummonAnimationPagePanel> _summonAnimation;
    Engine::Ref<SummonSummaryPagePanel> _summonSummary;
};

}  // namespace Tavrin::Omber::GUI
