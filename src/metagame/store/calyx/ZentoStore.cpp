/*
 * Stands in as a store where the game itself sells nothing: buying ends without a resolver, and
 * the work lies in turning listed prices into texts. GetPriceString looks up the raw text,
 * ReadPrice checks it and PriceText writes it out.
 */
#include "metagame/store/calyx/ZentoStore.h"

#include <charconv>

namespace Tavrin::Calyx {

using Tessel::IReturn;
using Tessel::Routine;

Tessel::MonadPtr<std::shared_ptr<IPurchaseResolver>> ZentoStore::Buy(std::string) {
    // Lets one frame pass and ends without returning a value through IReturn.
    return Tessel::Monad::Do<std::shared_ptr<IPurchaseResolver>>(
        [](IReturn<std::shared_ptr<IPurchaseResolver>>&) -> Routine { co_yield Tessel::NextFrame; });
}

std::optional<int> ZentoStore::ReadPrice(std::string_view text) {
    int price = 0;
    const auto [end, fault] = std::from_chars(text.data(), text.data() + text.size(), price);
    // from_chars stops at the first character that doesn't fit, so "12a" is caught by the check of
    // the end. Empty and overflowing texts set the fault. "-0" would pass as 0, hence the look at
    // the sign.
    if (fault != std::errc() || end != text.data() + text.size() || price < 0 || text.starts_with('-')) return {};
    return price;
}

std::string ZentoStore::PriceText(int price) {
    const int rest = price % 100;
    const std::string whole = "￥" + std::to_string(price / 100);
    // 1200 becomes ￥12, 1250 becomes ￥12.50 and 1205 becomes ￥12.05; without the added zero the
    // last would read ￥12.5.
    return rest == 0 ? whole : whole + (rest < 10 ? ".0" : ".") + std::to_string(rest);
}

std::optional<std::string> ZentoStore::GetPriceString(const std::string& productId) const {
    if (!_productPrice) return "";
    const auto raw = _productPrice->find(productId);
    // An unlisted product and an unreadable price both give no value, unlike a missing price list,
    // for which a text is returned.
    if (raw == _productPrice->end()) return std::nullopt;
    const std::optional<int> price = ReadPrice(raw->second);
    return price ? std::optional(PriceText(*price)) : std::nullopt;
}

}  // namespace Tavrin::Calyx
