#include "ui/shell/PanelContents.h"

#include "engine/core/Error.h"
#include "engine/text/LocalizedText.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"

using Tavrin::Omber::StoreCurrency;

namespace {

// As texts name it.
const char* IconOf(StoreCurrency currency) {
    switch (currency) {
        case StoreCurrency::Coin: return ":coin:";
        case StoreCurrency::Ring: return ":ring:";
        case StoreCurrency::Gem: return ":gem:";
        default: throw Engine::Exception("Current not supported");
    }
}

}  // namespace

void CheckBuyContent::Fields(Engine::FieldVisitor& v) {
    v("itemImage", itemImage);
    v("_itemNameLoc", _itemNameLoc);
    v("_itemDescLoc", _itemDescLoc);
    v(Engine::Key("_priceLoc").Optional(), _priceLoc);
    v("_locParams", _locParams);
    v(Engine::Key("_count").Optional(), _count);
    v("keyNamePrefix", keyNamePrefix);
    v("keyDescriptionPrefix", keyDescriptionPrefix);
}

void CheckBuyContent::SetItemImage(Engine::AssetRef<Engine::Sprite> sprite, std::string count) {
    itemImage->SetSprite(std::move(sprite));
    if (_count) _count->SetText(std::move(count));
}

void CheckBuyContent::DisplayItemInfo(std::string nameKey, std::string descKey) {
    _itemNameLoc->SetTerm(std::move(nameKey));
    _itemDescLoc->SetTerm(std::move(descKey));
}

void CheckBuyContent::DisplayPrice(int value, StoreCurrency currency, bool canBuy) {
    const char* const icon = IconOf(currency);
    DisplayPrice(value, canBuy);
    _locParams->Set("currency", icon);
}

void CheckBuyContent::DisplayPrice(int value, bool canBuy) {
    const std::string price = std::to_string(value);
    DisplayPrice(canBuy ? price : "<color=#B3261F>" + price + "</color>");
}

void CheckBuyContent::DisplayPrice(std::string value) { _locParams->Set("price", std::move(value)); }

void InsufficientContent::Fields(Engine::FieldVisitor& v) { v("_content", _content); }
void InsufficientContent::DisplayContent(std::string key) { _content->SetTerm(std::move(key)); }

void RefreshStoreContent::Fields(Engine::FieldVisitor& v) { v("_locParams", _locParams); }

void RefreshStoreContent::Display(int price, std::string currencyIconName, int times, bool isValid) {
    _locParams->Set("price", std::to_string(price));
    _locParams->Set("currency", std::move(currencyIconName));
    _locParams->Set("times", std::to_string(times));
    _locParams->Set("color", isValid ? "#FFF8EAFF" : "#FF8A30FF");
}

void SummonSummaryContent::Fields(Engine::FieldVisitor& v) {
    v("_localizationParamsManager", _localizationParamsManager);
}

void SummonSummaryContent::SetParam(std::string heroNameKey, int rankBefore, int rankAfter, std::string itemNameKey,
                                    int returnedItemCount) {
    _localizationParamsManager->Set("heroName", std::move(heroNameKey), true, true);
    _localizationParamsManager->Set("rankBefore", std::to_string(rankBefore));
    _localizationParamsManager->Set("rankAfter", std::to_string(rankAfter));
    _localizationParamsManager->Set("itemName", std::move(itemNameKey), true, true);
    _localizationParamsManager->Set("count", std::to_string(returnedItemCount));
}
