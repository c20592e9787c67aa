#pragma once

#include "async/executors/Routine.h"
#include "ui/shell/ITabPresenter.h"

namespace Tavrin::Omber::GUI {

// The bar below all pages of the menu: the tabs, each with a red dot when something new waits there, and the adventure
// ball, which leads home or into a quest.
class IFunctionalView : public ITabSelector {
public:
    virtual Tessel::Routine Enter() = 0;
    virtual Tessel::Routine Leave() = 0;

    // Without the other buttons, the ball is no tab but the page's own button: it raises OnClick.
    virtual void SetSecondaryButton(bool active) = 0;
    virtual void SetAdventureBallInteractable(bool isInteractable) = 0;
    virtual void EnableAdventureBallMain() = 0;
    virtual void EnableAdventureBallFight() = 0;
    virtual void PlayGoFightAudio() = 0;

    virtual void EnableResonateTip() = 0;  // at the heroes
    virtual void DisableResonateTip() = 0;
    virtual void EnableGuildTip() = 0;
    virtual void DisableGuildTip() = 0;
    virtual void EnableSummonTip() = 0;
    virtual void DisableSummonTip() = 0;
    virtual void EnableStoreTip() = 0;
    virtual void DisableStoreTip() = 0;

    Engine::Signal<> OnClick;
};

}  // namespace Tavrin::Omber::GUI
