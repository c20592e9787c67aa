/*
 * Carries a purchase from the platform's store through the account service to the game. A
 * Purchaser makes Transactions, and Start() runs one: the operation yields a resolver, the
 * resolver hands over receipt and metadata, the account service checks the receipt, and the given
 * action turns the outcome into a value. A failure on the way keeps the later steps from running.
 * The steps run asynchronously and hold copies of what they need, except for the account service's
 * purchaser, which is held by reference.
 */
#pragma once

#include "metagame/store/calyx/IStore.h"
#include "net/nimbra/INimbraUser.h"

namespace Tavrin::Calyx {

// One purchase: a platform's store sells, the account service checks the receipt, and the game makes something of it.
// Only then is it confirmed to the store, which otherwise offers it again. Nothing runs before Start().
class Transaction {
public:
    using PurchaseOperation = std::function<Tessel::MonadPtr<std::shared_ptr<IPurchaseResolver>>()>;
    // Runs after the account service has accepted the receipt. It gets the account service's
    // product id, not the platform's.
    template <class T>
    using CustomAction =
        std::function<Tessel::MonadPtr<T>(const std::string& productId, const Nimbra::PurchaseResult& purchase)>;

    // Joins what the account service returned, what the store told of the product and what the
    // action made of it.
    template <class T>
    struct Result {
        std::string Transaction, TransactionSignature;
        ProductMeta Metadata;
        T Value{};
    };

    Transaction(Nimbra::INimbraPurchaser& nimbraPurchaser, PurchaseOperation purchaseOperation,
                std::string nimbraProductId)
        : _nimbraPurchaser(nimbraPurchaser),
          _purchaseOperation(std::move(purchaseOperation)),
          _nimbraProductId(std::move(nimbraProductId)) {}

    template <class T>
    Tessel::MonadPtr<Result<T>> Start(CustomAction<T> action) const {
        // Captures copies and not this, so the Transaction may be a temporary that is gone when
        // the store answers. Only the purchaser has to live on.
        return _purchaseOperation()->Then([=, &purchaser = _nimbraPurchaser, productId = _nimbraProductId](
                                              const std::shared_ptr<IPurchaseResolver>& resolver) {
            // An empty resolver means that there is no receipt to check, so it becomes an error
            // here and is never dereferenced.
            if (!resolver) return Tessel::Monad::Failed<Result<T>>(Engine::MakeError("nothing was bought"));
            // Check and action go to the resolver as one step, so the outcome it sees covers both,
            // and a failed action counts as much as a refused receipt.
            return resolver->template Resolve<Result<T>>([=, &purchaser](const auto& receipt, const auto& metadata) {
                return Purchase<T>(purchaser, receipt, metadata, productId, action);
            });
        });
    }
    // With what the player owns at the account service then.
    Tessel::MonadPtr<Result<Nimbra::Balances>> Start() const {
        // The inventory comes with the answer to the purchase, so no further request is made for
        // it.
        return Start<Nimbra::Balances>(
            [](const auto&, const Nimbra::PurchaseResult& purchase) { return Tessel::Monad::Of(purchase.Inventory); });
    }

private:
    template <class T>
    static Tessel::MonadPtr<Result<T>> Purchase(Nimbra::INimbraPurchaser& purchaser, const PlatformReceipt& receipt,
                                                const ProductMeta& metadata, const std::string& productId,
                                                const CustomAction<T>& action) {
        return purchaser.Purchase(productId, receipt.TransactionId, receipt.Receipt, receipt.Signature)
            ->Then([=](const Nimbra::PurchaseResult& purchase) {
                // The parameters of Purchase are references, but [=] copies what they refer to;
                // captured by reference, they would dangle once the call has returned.
                return action(productId, purchase)->Map([=](const T& value) {
                    return Result<T>{purchase.Transaction.id, purchase.TransactionSignature, metadata, value};
                });
            });
    }

    Nimbra::INimbraPurchaser& _nimbraPurchaser;
    // Called anew by each Start(), so starting a Transaction from Purchaser::Purchase twice asks
    // the store to sell twice.
    PurchaseOperation _purchaseOperation;
    std::string _nimbraProductId;
};

// Both outlive it and its transactions.
class Purchaser {
public:
    Purchaser(Nimbra::INimbraPurchaser& nimbraPurchaser, IStore& store) : _purchaser(nimbraPurchaser), _store(store) {}

    Transaction Purchase(std::string nimbraProductId, std::string platformProductId) const;
    // For what was paid and never came to an end.
    std::vector<Transaction> ProcessPendingPurchase(const std::string& nimbraProductId) const;
    // Asks the store for the pending purchases of these platform products alone. All the
    // Transactions get the same nimbraProductId.
    std::vector<Transaction> ProcessPendingPurchase(const std::string& nimbraProductId,
                                                    const std::vector<std::string>& platformProductIds) const;

private:
    std::vector<Transaction> Process(const std::string& nimbraProductId, const Resolvers& resolvers) const;

    Nimbra::INimbraPurchaser& _purchaser;
    IStore& _store;
};

}  // namespace Tavrin::Calyx
