#include "metagame/heroes/HeroSelectPresenter.h"

#include <algorithm>
#include <tuple>

#include "data/backend/PlayerCalls.h"
#include "data/design/AssetNameRule.h"
#include "data/design/GameData.h"
#include "metagame/heroes/HeroSelectInfo.h"
#include "net/backend/IBackendUser.h"
#include "ui/shell/TipPresenter.h"

namespace Tavrin::Omber::GUI {

using Tessel::Routine;

namespace {

bool HasToggledColour(const HeroData& hero, const IHeroSelectView::Toggles& wanted) {
    return (hero.Gold && wanted.gold) || (hero.Black && wanted.black) || (hero.White && wanted.white);
}

// The player's own come first, the best of them at the top; then those who are nearest to coming.
auto OrderOf(const HeroViewData& hero) {
    const bool isOwned = hero.Level > 0;
    return std::tuple(-hero.Level, isOwned ? -hero.Rank : -hero.SoulStoneCount,
                      isOwned ? 0 : hero.SoulStoneRequiredToSummon);
}

}  // namespace

HeroSelectPresenter::HeroSelectPresenter(IHeroSelectView& view, const PageServices& services,
                                         HeroSelectInfo& heroSelectInfo, const ITipPresenter& tips)
    : _view(view), _services(services), _heroSelectInfo(heroSelectInfo), _tips(tips) {
    _view.OnClickToggle.Connect(_connections, [this] { UpdateHeroes(); });
    _view.OnClickSoulGemButton.Connect(_connections, [this] { SetDisenchantMode(!_isDisenchantMode); });
    _view.OnClickHero.Connect(_connections, [this](int index) { OnClickHero(index); });
    _view.OnSummonHeroConfirmPopupShown.Connect(_connections, [this] { OnSummonHeroConfirmPopupShown.Raise(); });
}

Routine HeroSelectPresenter::Enter(std::string tag) {
    UpdateHeroes();
    co_yield _view.Enter(tag);
    OnEnterEnded.Raise();
}

Routine HeroSelectPresenter::Leave(std::string tag) {
    OnLeaveStarted.Raise();
    return _view.Leave(std::move(tag));
}

void HeroSelectPresenter::SetDisenchantMode(bool isDisenchanting) {
    _isDisenchantMode = isDisenchanting;
    _view.SetDisplayMode(isDisenchanting);
}

void HeroSelectPresenter::Reset() {
    if (_isDisenchantMode) SetDisenchantMode(false);
    _view.ShowAllColours();
}

// ---- The list ------------------------------------------------------------------------------------------------------

void HeroSelectPresenter::UpdateHeroes() {
    const IHeroSelectView::Toggles wanted = _view.GetToggles();
    _heroes.clear();
    for (const auto& [id, hero] : _services.data.Heroes) {
        if (hero.Enable && HasToggledColour(hero, wanted)) _heroes.push_back(ViewDataOf(hero));
    }
    std::ranges::stable_sort(_heroes, {}, OrderOf);
    _view.UpdateHeroes(_heroes);
}

HeroViewData HeroSelectPresenter::ViewDataOf(const HeroData& hero) const {
    const IPlayer& player = _services.user.Player();
    const ItemData* const soulStone = SoulStoneOf(hero.Id);
    const int count = soulStone ? player.GetItemCount(soulStone->Id) : 0,
              required = _services.data.Constants.MineralsToSummon(hero.InitRank);
    const auto* const owned = player.MyHeroes().Find(hero.Id);
    auto data = owned ? HeroViewData::FromHeroEntity(_services.data.Heroes, **owned, {}) : std::nullopt;
    if (!data) return HeroViewData::FromHeroRow(hero, count, required);
    data->HasTip = _tips.HasResonateTip(hero.Id);
    data->SoulStoneCount = count;
    data->SoulStoneRequiredToSummon = required;
    return *data;
}

const ItemData* HeroSelectPresenter::SoulStoneOf(std::string_view heroId) const {
    const std::string* const item = _services.data.HeroIdToItemId.Find(heroId);
    return item ? _services.data.Items.Find(*item) : nullptr;
}

int HeroSelectPresenter::GetHeroCardIndex(std::string_view heroId) const {
    auto found = std::ranges::find(_heroes, heroId, &HeroViewData::HeroId);
    if (found == _heroes.end()) {
        found =
            std::ranges::find_if(_heroes, [&](const HeroViewData& hero) { return hero.HeroId.starts_with(heroId); });
    }
    return found == _heroes.end() ? -1 : static_cast<int>(found - _heroes.begin());
}

// ---- What the player does with a hero ------------------------------------------------------------------------------

void HeroSelectPresenter::OnClickHero(int index) {
    const auto card = static_cast<std::size_t>(index);
    if (card >= _heroes.size() || !_queue.IsReady()) return;
    const HeroViewData& hero = _heroes[card];
    if (_isDisenchantMode && !hero.Summoned) return;
    _view.SelectHero();
    if (_isDisenchantMode) {
        _queue.Enqueue([this, hero] { return Disenchant(hero); });
    } else if (hero.Summoned || !SoulStoneOf(hero.HeroId) || hero.SoulStoneCount < hero.SoulStoneRequiredToSummon) {
        ShowHeroInformation(index);
    } else {
        _queue.Enqueue([this, hero] { return SummonProcess(hero); });
    }
}

void HeroSelectPresenter::ShowHeroInformation(int index) {
    std::vector<std::string> ids;
    for (const HeroViewData& hero : _heroes) ids.push_back(hero.HeroId);
    _heroSelectInfo.Reset();
    _heroSelectInfo.SetHeroListFromHeroIds(ids, _services.user.Player());
    _heroSelectInfo.HeroSelector.SetIndex(index);
    OnShowHeroInformation.Raise();
}

// What the server refuses ends the page.
Routine HeroSelectPresenter::Disenchant(HeroViewData hero) {
    const ItemData* const soulStone = SoulStoneOf(hero.HeroId);
    if (!soulStone) co_return;
    const AmountPopup::Offer offer{.owned = hero.SoulStoneCount,
                                   .rate = SOUL_STONE_TO_RING_EXCHANGE_RATE,
                                   .givenKey = AssetNameRule::ItemIconKeyToMidIconKey(soulStone->IconKey),
                                   .hero = hero};
    const auto exchange = _view.DisplayDisenchantPopup(offer, [this, id = soulStone->Id](int amount) {
        return _services.user.ExchangeItem({{id, amount}})->Then([](const auto&) {});
    });
    co_yield exchange->Do();
    if (exchange->Error()) {
        _queue.Interrupt();
    } else if (exchange->Result()) {
        UpdateHeroes();
    }
}

// When the answer is lost, the hero may be here already: the player is asked once more, and the hero comes once.
Routine HeroSelectPresenter::SummonProcess(HeroViewData hero) {
    for (AskingAgain asking;;) {
        const bool isWanted = co_yield _view.DisplaySummonConfirmPopup(hero);
        if (!isWanted) co_return;
        const auto summon =
            _services.SendOnce([this, id = SoulStoneOf(hero.HeroId)->Id] { return _services.user.SummonHero(id); });
        co_yield summon->Do();
        if (!summon->Error()) break;
        if (asking.MayHelp(summon->Error())) continue;
        _queue.Interrupt();
        co_return;
    }
    UpdateHeroes();
    OnConfirmSummonHero.Raise();
}

}  // namespace Tavrin::Omber::GUI
