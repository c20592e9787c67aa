/*
 * Makes Transactions out of new and of pending purchases, differing only in where the resolver
 * comes from; the receipt is checked once a Transaction is started.
 */
#include "metagame/store/calyx/Purchaser.h"

namespace Tavrin::Calyx {

Transaction Purchaser::Purchase(std::string nimbraProductId, std::string platformProductId) const {
    // The store is asked to sell only when the operation runs, by which time the argument is gone;
    // hence the id is copied, while the store is held by reference.
    return {_purchaser, [&store = _store, platformProductId] { return store.Buy(platformProductId); },
            std::move(nimbraProductId)};
}

std::vector<Transaction> Purchaser::ProcessPendingPurchase(const std::string& nimbraProductId) const {
    return Process(nimbraProductId, _store.GetPendingPurchases());
}
std::vector<Transaction> Purchaser::ProcessPendingPurchase(const std::string& nimbraProductId,
                                                           const std::vector<std::string>& platformProductIds) const {
    return Process(nimbraProductId, _store.GetPendingPurchases(platformProductIds));
}

std::vector<Transaction> Purchaser::Process(const std::string& nimbraProductId, const Resolvers& resolvers) const {
    std::vector<Transaction> transactions;
    for (const auto& resolver : resolvers) {
        // The resolver is there already, so the operation merely wraps it. It is copied because
        // the list may not live until Start().
        transactions.emplace_back(_purchaser, [resolver] { return Tessel::Monad::Of(resolver); }, nimbraProductId);
    }
    return transactions;
}

}  // namespace Tavrin::Calyx
