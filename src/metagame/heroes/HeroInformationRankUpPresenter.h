#pragma once

#include <string>

#include "async/monads/Monad.h"
#include "engine/core/Signal.h"
#include "metagame/heroes/HeroInformationViewData.h"
#include "metagame/heroes/HeroRankUpViewData.h"

namespace Tavrin::Omber {
class IResonateModel;
}

namespace Tavrin::Omber::GUI {

class IHeroRankUpView;
struct PageServices;

// Raises a hero in rank, and remembers which heroes' next step the player has looked at.
class HeroInformationRankUpPresenter {
public:
    // All outlive it.
    HeroInformationRankUpPresenter(IHeroRankUpView& view, const PageServices& services, IResonateModel& resonateModel);

    void UpdateHeroInfo(const HeroInformationViewData& data);
    // False: she stays as she is, and the player knows why. Fails when the server refuses.
    Tessel::MonadPtr<bool> RankUpHero(std::string heroId);
    // What the player sees of it: first on the page, then what has grown.
    Tessel::Routine DisplayRankup(HeroInformationViewData before, HeroInformationViewData now);
    Tessel::Routine DisplayDifference(HeroInformationViewData before, HeroInformationViewData now);
    // The player looks at the next step.
    void TouchResonateTip();

    Engine::Signal<> OnUserRequestRankUp;
    // For lessons.
    Engine::Signal<> OnRankUpStarted, OnRankUpAnimationEnded;

private:
    void RememberWhetherShort();

    IHeroRankUpView& _view;
    const PageServices& _services;
    IResonateModel& _resonateModel;
    HeroRankUpViewData _data;
    Engine::Connections _connections;
};

}  // namespace Tavrin::Omber::GUI
