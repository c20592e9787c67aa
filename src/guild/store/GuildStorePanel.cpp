#include "guild/store/GuildStorePanel.h"

#include "engine/text/LocalizedText.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "guild/common/PureTextPopupInvoker.h"
#include "guild/store/GuildCommodityButton.h"
#include "metagame/store/BuyConfirmContent.h"
#include "ui/common/IAudioManagerPresenter.h"
#include "ui/shell/CheckPanel.h"
#include "ui/shell/CommonDialogs.h"
#include "ui/shell/HintPanel.h"
#include "ui/shell/TreasurePopupPanelGenerator.h"
#include "ui/shell/UIPanelExtensions.h"

namespace Tavrin::Omber::GUI::Guild {

using Tessel::Routine;

void GuildStorePanel::Fields(Engine::FieldVisitor& v) {
    UIPanel::Fields(v);
    v("_commodityButtons", _commodityButtons);
    v("_schedule", _schedule);
    v("_medalCount", _medalCount);
    v("_checkBuyContent", _checkBuyContent);
    v("_buyConfirmContent", _buyConfirmContent);
    v("_pureTextPopupInvoker", _pureTextPopupInvoker);
    v("_treasurePopupPanelGenerator", _treasurePopupPanelGenerator);
}

void GuildStorePanel::Initialize(const PageServices& services) {
    PagePart::Initialize(services);
    for (std::size_t i = 0; i < _commodityButtons.size(); ++i) {
        _commodityButtons[i]->button->Clicked.Connect(Owned(), [this, place = static_cast<int>(i)] {
            Services().audio.PlayGameAudio("guild_store_select");
            OnCommodityButtonClick.Raise(place);
        });
    }
}

Routine GuildStorePanel::Enter() { return UIPanelExtensions::PlayEnter(this); }
Routine GuildStorePanel::Leave() { return UIPanelExtensions::PlayLeave(this); }

// ---- The shelf -----------------------------------------------------------------------------------------------------

void GuildStorePanel::UpdateItemStore(const std::vector<GuildStoreItemViewData>& items) {
    for (std::size_t i = 0; i < _commodityButtons.size(); ++i) {
        GuildCommodityButton& place = *_commodityButtons[i];
        if (i >= items.size() || items[i].IconKey.empty()) {
            place.Reset();
            continue;
        }
        const GuildStoreItemViewData& item = items[i];
        place.SetPrice(item.Price);
        place.SetCount(item.Count);
        place.SetRank(item.Rank);
        place.LoadItemImage(Services().assets, item.IconKey);
        place.SetInStock(item.InStock);
        place.SetFree(item.IsFreeItem());
        item.Available ? place.HideUnAvailableIcon() : place.ShowUnAvailableIcon(item.AvailableLevel);
        place.Object().SetActive(true);
    }
}

void GuildStorePanel::UpdateStoreSchedule(std::string schedule) { _schedule->Set("schedule", std::move(schedule)); }

void GuildStorePanel::SetGuildMedal(int medal) {
    _medals = medal;
    _medalCount->SetText(std::to_string(std::min(medal, MOST_MEDALS_SHOWN)));
}

// ---- Dialogs -------------------------------------------------------------------------------------------------------

Routine GuildStorePanel::DisplayCheckBuyContent(int place, int price, std::string nameKey, std::string descKey,
                                                Tessel::IReturn<bool>& yes) {
    auto& audio = Services().audio;
    _notice.Clear();
    _checkBuyContent->DisplayPrice(price, price <= _medals);
    _checkBuyContent->DisplayItemInfo(std::move(nameKey), std::move(descKey));
    const auto& goods = *_commodityButtons.at(static_cast<std::size_t>(place));
    _checkBuyContent->SetItemImage(goods.ItemSprite(), goods.Count());
    CheckPanel& question = *Services().dialogs->checkPanel;
    question.AddYesEvent([&audio] { audio.PlayGameAudio("guild_store_buy"); });
    return question.Ask(_checkBuyContent, yes);
}

Routine GuildStorePanel::DisplayBuyConfirmContent(std::string nameKey) {
    _buyConfirmContent->DisplayItemInfo(std::move(nameKey));
    _notice.Add(Services().dialogs->hintPanel->Show(_buyConfirmContent));
    co_return;  // he may go on meanwhile
}

Routine GuildStorePanel::DisplayTreasureContent(ItemPack items) {
    return _treasurePopupPanelGenerator->DisplayTreasureContent(std::move(items));
}

Routine GuildStorePanel::DisplayGuildStoreCommodityExpiredContent() {
    return _pureTextPopupInvoker->ShowPureMessageInformPanel({"Error/BUY_ITEM_EXPIRED"});
}
Routine GuildStorePanel::DisplayGuildStoreInSufficientMedalContent() {
    return _pureTextPopupInvoker->ShowPureMessageInformPanel({"Error/INSUFFICIENT_MEDAL"});
}

}  // namespace Tavrin::Omber::GUI::Guild
