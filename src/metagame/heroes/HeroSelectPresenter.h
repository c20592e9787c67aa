#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "metagame/heroes/HeroSelectPanel.h"
#include "ui/shell/TabPage.h"

namespace Tavrin::Omber {
struct ItemData;
}

namespace Tavrin::Omber::GUI {

class HeroSelectInfo;
class ITipPresenter;

// The list of heroes. The player looks at one, calls one for his keepsakes, or gives keepsakes back for rings.
class HeroSelectPresenter final : public TabPage<ITabPresenter>, public Engine::Referable {
public:
    static constexpr int SOUL_STONE_TO_RING_EXCHANGE_RATE = 10;  // rings for a keepsake

    // All outlive it.
    HeroSelectPresenter(IHeroSelectView& view, const PageServices& services, HeroSelectInfo& heroSelectInfo,
                        const ITipPresenter& tips);

    // The hero of this id, or else the first whose id begins like it; -1 when there is none.
    int GetHeroCardIndex(std::string_view heroId) const;
    void MakeHeroCardVisible(std::string_view heroId) { _view.MakeCardVisible(GetHeroCardIndex(heroId)); }
    // All heroes are there, to be looked at.
    void Reset();

    // The chosen hero is in the list of those who are looked at.
    Engine::Signal<> OnShowHeroInformation;
    // For lessons. The last: somebody has come.
    Engine::Signal<> OnEnterEnded, OnLeaveStarted, OnSummonHeroConfirmPopupShown, OnConfirmSummonHero;

protected:
    Tessel::Routine Enter(std::string tag) override;
    Tessel::Routine Leave(std::string tag) override;

private:
    void SetDisenchantMode(bool isDisenchanting);
    void UpdateHeroes();
    HeroViewData ViewDataOf(const HeroData& hero) const;
    // The keepsake that calls a hero; none for one who can't be called.
    const ItemData* SoulStoneOf(std::string_view heroId) const;

    void OnClickHero(int index);
    void ShowHeroInformation(int index);
    Tessel::Routine Disenchant(HeroViewData hero);
    Tessel::Routine SummonProcess(HeroViewData hero);

    IHeroSelectView& _view;
    const PageServices& _services;
    HeroSelectInfo& _heroSelectInfo;
    const ITipPresenter& _tips;
    std::vector<HeroViewData> _heroes;  // in the order of their cards
    bool _isDisenchantMode = false;
    Engine::Connections _connections;
};

}  // namespace Tavrin::Omber::GUI
