#pragma once

#include <string>

#include "async/intents/Intent.h"
#include "metagame/heroes/HeroInformationViewData.h"
#include "metagame/heroes/IHeroInformationView.h"
#include "metagame/heroes/SkillSetSelectorView.h"
#include "ui/shell/PageQueue.h"

namespace Tavrin::Omber::GUI {

class HeroInformationRankUpPresenter;
class ITipPresenter;
struct PageServices;

// The page of a hero. The player looks through those that HeroSelectInfo lists, lends them souls, raises them in rank,
// and chooses how they fight; what he chooses is chosen wherever the list comes from.
class HeroInformationPresenter : public Engine::Referable {
public:
    // All outlive it.
    struct Parts {
        IHeroInformationView& view;
        IHeroInformationSkillSubPanelView& skillSubPanel;
        ISkillSetSelectorView& skillSetSelectorView;
        HeroInformationRankUpPresenter& rankUpPresenter;
        const ITipPresenter& tipPresenter;
        HeroSelectInfo& heroSelectInfo;
    };
    HeroInformationPresenter(const Parts& parts, const PageServices& services, Gyre::Intent back);

    // Goes on with the way back, or ends the menus when the server refuses something.
    Tessel::Routine Run(Tessel::IReturn<Gyre::Intent>& ret);

    // For lessons.
    Engine::Signal<> OnEnterEnded, OnLeaveStarted, OnSwitchToRankUpSubPanel;
    Engine::Signal<int> OnHeroLevelUp;  // the new level
    // No swipe shows somebody else, or the figure alone.
    void SetIsLockingHero(bool isLocking) { _isLockingHero = isLocking; }

private:
    using AnimationState = ISkillSetSelectorView::AnimationState;

    // Souls that the page has shown as lent, and the server doesn't know of.
    struct Instilled {
        std::string heroId;
        int soul = 0;
    };

    void ListenToView();
    void LeaveTo(Gyre::Intent next);

    const HeroData& Design() const;
    std::shared_ptr<HeroForInspect> Inspected() const { return _parts.heroSelectInfo.HeroSelector.CurrentHero(); }
    void TakePresentHero(const std::string& heroId);

    void SwitchHero(int direction);
    void ShowHero(int direction);
    void SwitchSkillSet(int direction);
    void ShowSkillSet(int direction);
    void ReadNumbers();
    void ShowNumbers();
    void ChangeFigureMode();
    void SwitchSubPanel(HeroInformationSubPanel subPanel);

    void Instill(float baseSpeed, float speedUpRatio);
    void EndInstilling();
    Tessel::Routine SendSouls(Instilled instilled);
    Tessel::Routine RankUp();

    const Parts _parts;
    const PageServices& _services;
    const Gyre::Intent _backIntent;
    Gyre::Intent _leaveIntent;
    HeroInformationViewData _data;
    Instilled _instilled;
    float _partOfSoul = 0;
    int _soulOnItsWay = 0;
    bool _bigFigureMode = false, _isEntering = false, _hasSkillSets = true, _isLockingHero = false;
    PageQueue _queue;
    Engine::Connections _connections;
};

}  // namespace Tavrin::Omber::GUI
