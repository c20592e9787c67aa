#pragma once

#include <map>

#include "metagame/store/calyx/IStore.h"

namespace Tavrin::Calyx {

// The publisher's store. It is paid in the publisher's own window, so there is nothing to do here but to write prices.
class ZentoStore final : public IStore {
public:
    // By product, in hundredths.
    using Prices = std::map<std::string, std::string, std::less<>>;

    explicit ZentoStore(std::shared_ptr<const Prices> productPrice) : _productPrice(std::move(productPrice)) {}

    // Neither a purchase nor an error.
    Tessel::MonadPtr<std::shared_ptr<IPurchaseResolver>> Buy(std::string productId) override;
    Resolvers GetPendingPurchases() override { return {}; }
    Resolvers GetPendingPurchases(const std::vector<std::string>&) override { return {}; }
    std::optional<std::string> GetPriceString(const std::string& productId) const override;

    // A price in hundredths: digits alone, and no more than fit into a number.
    static std::optional<int> ReadPrice(std::string_view text);
    // Nobody reads less than he pays: hundredths are only left out where there are none.
    static std::string PriceText(int price);

private:
    std::shared_ptr<const Prices> _productPrice;
};

}  // namespace Tavrin::Calyx
