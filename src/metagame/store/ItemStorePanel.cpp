#include "metagame/store/ItemStorePanel.h"

#include "engine/core/Log.h"
#include "engine/ui/Button.h"
#include "metagame/store/BuyConfirmContent.h"
#include "metagame/store/CommodityButton.h"
#include "ui/common/IAudioManagerPresenter.h"
#include "ui/shell/CheckPanel.h"
#include "ui/shell/CommonDialogs.h"
#include "ui/shell/HintPanel.h"
#include "ui/shell/InformPanel.h"
#include "ui/shell/TreasurePopupPanelGenerator.h"
#include "ui/shell/UIPanelExtensions.h"

namespace Tavrin::Omber::GUI {

using Tessel::IReturn;
using Tessel::Routine;

namespace {

// What each kind of money does to a purchase.
struct CurrencyRow {
    const char *buySound, *shortage;
};
constexpr CurrencyRow kCurrencies[] = {{"store_buy1", "Error/INSUFFICIENT_COIN"},
                                       {"store_buy2", "Error/INSUFFICIENT_RING"},
                                       {"store_buy3", "Error/INSUFFICIENT_GEM"}};

// None for souls, which pay for nothing.
const CurrencyRow* Find(StoreCurrency currency) {
    const auto row = static_cast<std::size_t>(currency);
    return row < std::size(kCurrencies) ? &kCurrencies[row] : nullptr;
}

}  // namespace

void ItemStorePanel::Fields(Engine::FieldVisitor& v) {
    UIPanel::Fields(v);
    v("_commodityButtons", _commodityButtons);
    v("_refreshTimeLocalize", _refreshTimeLocalize);
    v("_refreshTimeLocalizationParamsManager", _refreshTimeLocalizationParamsManager);
    v("_refreshButton", _refreshButton);
    v("_empty", _empty);
    v("_checkBuyContent", _checkBuyContent);
    v("_buyConfirmContent", _buyConfirmContent);
    v("_insufficientContent", _insufficientContent);
    v("_refreshStoreContent", _refreshStoreContent);
    v("_refreshStoreCountExceededContent", _refreshStoreCountExceededContent);
    v("_treasurePopupPanelGenerator", _treasurePopupPanelGenerator);
}

void ItemStorePanel::Initialize(const PageServices& services) {
    PagePart::Initialize(services);
    for (std::size_t i = 0; i < _commodityButtons.size(); ++i) {
        _commodityButtons[i]->button->Clicked.Connect(Owned(), [this, shelfNo = static_cast<int>(i)] {
            _notice.Clear();
            OnCommodityButton.Raise(shelfNo);
        });
    }
}

Routine ItemStorePanel::Enter() {
    for (const auto& place : _commodityButtons) place->Reset();
    _shown.assign(_commodityButtons.size(), {});
    _refreshTimeLocalize->Object().SetActive(false);
    return UIPanelExtensions::PlayEnter(this);
}
Routine ItemStorePanel::Leave() { return UIPanelExtensions::PlayLeave(this); }

// ---- The shelf -----------------------------------------------------------------------------------------------------

void ItemStorePanel::UpdateItemStore(const std::vector<StoreItemViewData>& items) {
    if (items.size() > _commodityButtons.size()) {
        Engine::Log::Warning("the shelf has no place for " + std::to_string(items.size() - _commodityButtons.size()) +
                             " of its goods");
    }
    _empty->SetActive(items.empty());
    for (std::size_t i = 0; i < _commodityButtons.size(); ++i) {
        CommodityButton& place = *_commodityButtons[i];
        if (i >= items.size() || items[i].IconKey.empty()) {
            place.Reset();
            _shown[i].clear();
            continue;
        }
        const StoreItemViewData& item = items[i];
        place.SetCurrency(item.Currency);
        place.SetPrice(item.Price);
        place.SetCount(item.Count);
        place.SetRank(item.Rank);
        place.SetInStock(item.InStock);
        if (!Find(item.Currency)) place.button->SetInteractable(false);
        if (_shown[i] != item.IconKey) {  // it is put there before his eyes
            place.Reset();
            place.LoadItemImage(Services().assets, item.IconKey);
            _shown[i] = item.IconKey;
        }
        place.Object().SetActive(true);
    }
}

void ItemStorePanel::UpdateStoreSchedule(std::string schedule) {
    _refreshTimeLocalizationParamsManager->Set("schedule", std::move(schedule));
    _refreshTimeLocalize->SetTerm("Metagame/storeNextRefreshTime");
    _refreshTimeLocalize->Object().SetActive(true);
}

// ---- Dialogs -------------------------------------------------------------------------------------------------------

Routine ItemStorePanel::DisplayCheckBuyContent(int shelfNo, int price, StoreCurrency currency, std::string nameKey,
                                               std::string descKey, bool isEnoughMoney, IReturn<bool>& yes) {
    auto& audio = Services().audio;
    _checkBuyContent->DisplayPrice(price, currency, isEnoughMoney);
    _checkBuyContent->DisplayItemInfo(std::move(nameKey), std::move(descKey));
    const CommodityButton& place = *_commodityButtons.at(static_cast<std::size_t>(shelfNo));
    _checkBuyContent->SetItemImage(place.ItemSprite(), place.Count());
    audio.PlayGameAudio("store_select");
    CheckPanel& question = *Services().dialogs->checkPanel;
    if (const CurrencyRow* const row = Find(currency)) {
        question.AddYesEvent([&audio, row] { audio.PlayGameAudio(row->buySound); });
    }
    question.AddNoEvent([&audio] { audio.PlayGameAudio("store_cancel"); });
    co_yield question.Confirm(_checkBuyContent);
    yes.Accept(question.Yes());
}

Routine ItemStorePanel::DisplayInsufficientContent(StoreCurrency currency, IReturn<bool>& yes) {
    const CurrencyRow* const row = Find(currency);
    if (!row) co_return;
    _insufficientContent->DisplayContent(row->shortage);
    CheckPanel& question = *Services().dialogs->checkPanelSmall;
    if (currency == StoreCurrency::Ring) {  // no shop has them
        co_yield question.Notice(_insufficientContent);
        co_return;
    }
    co_yield question.Confirm(_insufficientContent);
    yes.Accept(question.Yes());
}

Routine ItemStorePanel::DisplayRefreshContent(int refreshCost, std::string currencyIconName, int timeLast,
                                              bool isEnoughMoney, bool isValidTimeLast, IReturn<bool>& yes) {
    _refreshStoreContent->Display(refreshCost, std::move(currencyIconName), timeLast, isValidTimeLast);
    CheckPanel& question = *Services().dialogs->checkPanelSmall;
    co_yield question.Confirm(_refreshStoreContent, ButtonArgs::Default().Enable(isEnoughMoney && isValidTimeLast));
    yes.Accept(question.Yes());
}

Routine ItemStorePanel::DisplayRefreshCountExceededContent() {
    return Services().dialogs->informPanelSmall->Show(_refreshStoreCountExceededContent);
}

Routine ItemStorePanel::DisplayBuyConfirmContent(std::string nameKey) {
    _buyConfirmContent->DisplayItemInfo(std::move(nameKey));
    _notice.Add(Services().dialogs->hintPanel->Show(_buyConfirmContent));
    co_return;  // he may go on meanwhile
}

Routine ItemStorePanel::DisplayTreasureContent(ItemPack items) {
    return _treasurePopupPanelGenerator->DisplayTreasureContent(std::move(items));
}

}  // namespace Tavrin::Omber::GUI
