#include "metagame/store/GemStorePanel.h"

#include <algorithm>

#include "engine/core/Log.h"
#include "engine/text/Dates.h"
#include "engine/ui/Button.h"
#include "metagame/store/GemCommodityButton.h"
#include "ui/common/IAudioManagerPresenter.h"
#include "ui/shell/CheckPanel.h"
#include "ui/shell/CommonDialogs.h"
#include "ui/shell/PanelContents.h"
#include "ui/shell/UIPanelExtensions.h"

namespace Tavrin::Omber::GUI {

using Tessel::Routine;

namespace {

constexpr const char *CARD_DESC_KEY = "Metagame/gemStore_gemCard_confirmBuy",
                     *GEM_DESC_KEY = "Metagame/gemStore_gem_confirmBuy";

}  // namespace

void GemStorePanel::Fields(Engine::FieldVisitor& v) {
    UIPanel::Fields(v);
    v("_commodityButtons", _commodityButtons);
    v("_checkBuyContent", _checkBuyContent);
    v("_empty", _empty);
    v(Engine::Key("_readGemStoreTip").Optional(), _readGemStoreTip);
}

Routine GemStorePanel::Enter() { return UIPanelExtensions::PlayEnter(this); }
Routine GemStorePanel::Leave() { return UIPanelExtensions::PlayLeave(this); }

void GemStorePanel::UpdateGemStore(const std::vector<GemStoreItemViewData>& items, Engine::Ticks premiumExpiryLeft) {
    if (items.size() > _commodityButtons.size()) {
        Engine::Log::Warning("the gem store has no place for " +
                             std::to_string(items.size() - _commodityButtons.size()) + " of its products");
    }
    _empty->SetActive(items.empty());
    for (std::size_t i = 0; i < _commodityButtons.size(); ++i) {
        GemCommodityButton& place = *_commodityButtons[i];
        place.Object().SetActive(i < items.size());
        if (i >= items.size()) continue;
        const GemStoreItemViewData& item = items[i];
        if (place.ProductId() != item.ItemName) place.LoadItemImage(Services().assets, item.IconKey);
        place.SetPrice(item.Price);
        place.SetName(item.ItemName, item.LimitedOfferFlag);
        if (IsMonthCard(item.ItemName) && premiumExpiryLeft >= 0) {
            place.EnableLeftDay(Engine::TimeSpan{premiumExpiryLeft}.Days());
        } else {
            place.DisableLeftDay();
        }
        item.LimitedOfferFlag ? place.EnableLimitedOffer() : place.DisableLimitedOffer();
        place.button->Clicked.DisconnectAll();
        place.button->Clicked.Connect([this, id = item.ItemName] { OnCommodityButton.Raise(id); });
    }
}

Routine GemStorePanel::DisplayCheckBuyContent(std::string productId, std::string price, Tessel::IReturn<bool>& yes) {
    const auto place =
        std::ranges::find_if(_commodityButtons, [&](const auto& button) { return button->ProductId() == productId; });
    if (place == _commodityButtons.end()) co_return;
    _checkBuyContent->DisplayPrice(price);
    _checkBuyContent->SetItemImage((*place)->ItemSprite());
    _checkBuyContent->DisplayItemInfo((*place)->ItemName(), IsMonthCard(productId) ? CARD_DESC_KEY : GEM_DESC_KEY);
    CheckPanel& question = *Services().dialogs->checkPanel;
    question.AddYesEvent([&audio = Services().audio] { audio.PlayGameAudio("store_buy4"); });
    question.AddNoEvent([&audio = Services().audio] { audio.PlayGameAudio("store_cancel"); });
    co_yield question.Confirm(_checkBuyContent);
    yes.Accept(question.Yes());
}

void GemStorePanel::ShowTip(bool isShown) const {
    if (_readGemStoreTip) _readGemStoreTip->SetActive(isShown);
}

}  // namespace Tavrin::Omber::GUI
