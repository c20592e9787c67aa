#pragma once

#include <string>

#include "data/player/SummonModel.h"
#include "ui/shell/ITabPresenter.h"

// What the top menu knows of the pages under its tabs.
namespace Tavrin::Omber::GUI {

class IMainPagePresenter : public ITabPresenter {
public:
    Engine::Signal<> OnSelectRegion, OnSelectChallengeQuest;
    Engine::Signal<int> OnSwitchToStore;
    Engine::Signal<const std::string&> OnSwitchToEventGashapon;  // a summon pack
};

class IHeroPagePresenter : public ITabPresenter {
public:
    Engine::Signal<> OnSelectHero, ShowHeroInformation;
};

class ISummonPagePresenter : public ITabPresenter {
public:
    virtual void SetSelectedPackId(const std::string& packId) = 0;

    Engine::Signal<RollType> OnSelectRollType;
};

class IStorePresenter : public ITabPresenter {
public:
    enum Shop { ItemStore, SoulStore, GemStore, EventStore };  // in the order of their tabs
    virtual void Select(int storeNo) = 0;
};

}  // namespace Tavrin::Omber::GUI
