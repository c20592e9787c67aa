#pragma once

#include <string>

#include "async/executors/Routine.h"
#include "engine/core/Signal.h"
#include "metagame/heroes/HeroSelectInfo.h"

namespace Tavrin::Omber::GUI {

struct HeroInformationViewData;
struct HeroRankUpViewData;
struct RankUpDifferenceData;

// Why a hero takes no more souls, or none for a moment.
enum class InterruptInstillType { MaxLevel = 0, NotEnoughSoul = 1, LevelUp = 2, Readonly = 3 };

// The page of a hero: her figure, and what there is to know of her.
class IHeroInformationView {
public:
    virtual ~IHeroInformationView() = default;
    virtual Tessel::Routine Enter(HeroInformationSubPanel subPanel) = 0;
    virtual Tessel::Routine Leave() = 0;

    virtual void UpdateHeroInformation(const HeroInformationViewData& data) = 0;
    // From the right with 1, from the left with -1.
    virtual void UpdateHeroAsset(const std::string& assetId, bool greyScale, int fadeInXDirection) = 0;
    virtual void UpdateInstillInformation(int needSoul, int ownedSoul, int totalSoulForLevelUp) = 0;
    virtual void InterruptInstill(InterruptInstillType type) = 0;
    virtual void SwitchSubPanel(HeroInformationSubPanel subPanel, bool playAudio) = 0;
    virtual void SetSwitchHeroButtons(bool previous, bool next) = 0;
    // Her figure alone on the screen.
    virtual Tessel::Routine EnterBigFigureMode() = 0;
    virtual Tessel::Routine LeaveBigFigureMode() = 0;
    virtual void SetResonateTip(bool enable) = 0;

    // In each frame in which souls flow: their base speed, and how many times as fast they flow by now.
    Engine::Signal<float, float> OnInstillSoul;
    Engine::Signal<> OnInstillOver;
    Engine::Signal<HeroInformationSubPanel> OnSubPanelClicked;
    Engine::Signal<> OnBack, OnNextHero, OnPreviousHero, OnChangeFigureMode;
};

// What the next step in rank takes, and how it is celebrated.
class IHeroRankUpView {
public:
    virtual ~IHeroRankUpView() = default;
    virtual void UpdateRankUpItem(const HeroRankUpViewData& viewData) = 0;
    virtual void PlayRankUpDeniedAnimation() = 0;
    virtual void ShowMaxRankErrorPopup() = 0;
    virtual Tessel::Routine DisplayRankUp(RankUpDifferenceData difference, HeroRankUpViewData viewData) = 0;
    // Until the player has read it; so is the next one.
    virtual Tessel::Routine DisplayHeroStrengthening(RankUpDifferenceData difference,
                                                     HeroInformationViewData heroData) = 0;
    // Skills by their ids, with the power that their numbers follow from.
    virtual Tessel::Routine DisplaySkillStrengthening(int skillIndex, std::string oldSkill, std::string newSkill,
                                                      int oldAtk, int newAtk) = 0;

    Engine::Signal<> OnRankUpButtonClicked;
};

// The skills of a hero, one at a time.
class IHeroInformationSkillSubPanelView {
public:
    enum class ButtonFocus { Assistant = 0, Passive = 1, Erase1 = 2, Erase2 = 3, Erase4 = 4 };

    virtual ~IHeroInformationSkillSubPanelView() = default;
    virtual void SetSkillType(ButtonFocus focus, bool isPlayAudio) = 0;
    // Of this form of her. What she can't do yet is told more faintly.
    virtual void SetHeroSkillSetInfo(const std::string& assetId, int atk, bool fadeDescriptions) = 0;

    Engine::Signal<ButtonFocus> OnSkillTypeChanged;
};

}  // namespace Tavrin::Omber::GUI
