// Purchases through a platform's own store.

#include <gtest/gtest.h>

#include "engine/core/Error.h"
#include "metagame/store/calyx/PlatformStore.h"
#include "metagame/store/calyx/Purchaser.h"
#include "metagame/store/calyx/ZentoStore.h"

using namespace Tavrin;
using namespace Tavrin::Calyx;
using Tavrin::Tessel::MonadPtr;
using Tavrin::Tessel::Monad::Failed;
using Tavrin::Tessel::Monad::Of;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

struct Platform : IPlatformPurchasing, IStoreController {
    IStoreListener* listener = nullptr;
    std::vector<ProductDefinition> products;
    std::map<std::string, PlatformProduct> catalogue;
    std::vector<std::string> log;

    void Initialize(IStoreListener& to, const std::vector<ProductDefinition>& wanted) override {
        listener = &to;
        products = wanted;
    }
    const PlatformProduct* WithID(const std::string& id) const override {
        const auto found = catalogue.find(id);
        return found == catalogue.end() ? nullptr : &found->second;
    }
    void InitiatePurchase(const std::string& id) override { log.push_back("buy " + id); }
    void ConfirmPendingPurchase(const PlatformProduct& product) override {
        log.push_back("confirm " + product.metadata.TransactionId);
    }
    void FetchAdditionalProducts(const std::vector<ProductDefinition>& more, std::function<void()> success,
                                 std::function<void(InitializationFailureReason)> failure) override {
        more.empty() ? failure(InitializationFailureReason::NoProductsAvailable) : success();
    }
    PlatformProduct Bought(const std::string& id, const std::string& transaction) {
        PlatformProduct product = catalogue.at(id);
        product.metadata.TransactionId = transaction;
        product.receipt = R"({"Store": "GooglePlay", "TransactionID": ")" + transaction +
                          R"(", "Payload": "{\"json\": \"proof\", \"signature\": \"seal\"}"})";
        return product;
    }
};

struct Accounts : Nimbra::INimbraPurchaser {
    std::string said, refusal;
    MonadPtr<Nimbra::PurchaseResult> Purchase(std::string product, std::string transactionId, std::string receipt,
                                              std::string signature) override {
        said = product + " " + transactionId + " " + receipt + " " + signature;
        if (!refusal.empty()) return Failed<Nimbra::PurchaseResult>(Engine::MakeError(refusal));
        Nimbra::PurchaseResult result{{{"gem", 7}}, {}, "signed"};
        result.Transaction.id = "n1";
        return Of(result);
    }
    MonadPtr<Nimbra::Balances> Inventory() override { return {}; }
    MonadPtr<Nimbra::Balances> Subscribe(std::string, int) override { return {}; }
    MonadPtr<std::optional<Nimbra::SubscribeResult>> Subscription() override { return {}; }
    MonadPtr<Nimbra::Balances> Acquire(std::string, int) override { return {}; }
    MonadPtr<Nimbra::Balances> Consume(std::string, int) override { return {}; }
    MonadPtr<Nimbra::Balances> Exchange(std::string, std::string, int) override { return {}; }
    MonadPtr<Nimbra::Balances> Unlock(std::string, std::string) override { return {}; }
    MonadPtr<Nimbra::Balances> BatchUnlock(std::string, const std::vector<std::string>&) override { return {}; }
};

struct CalyxTest : testing::Test {
    Platform platform;
    Accounts accounts;
    const std::shared_ptr<PlatformStore> store = std::make_shared<PlatformStore>(platform);
    const Purchaser purchaser{accounts, *store};

    CalyxTest() {
        for (const char* id : {"gem", "card"}) {
            platform.catalogue[id].metadata.ProductId = id;
            platform.catalogue[id].metadata.LocalizedPriceString = "1 €";
        }
    }

    // Runs a job while the platform does something, and answers its error's text.
    template <class T>
    std::string Run(const MonadPtr<T>& job, const std::function<void()>& meanwhile = [] {}) {
        Tessel::Coroutine coroutine(job->Do());
        coroutine.Resume(0.1f);
        meanwhile();
        for (int i = 0; i < 5; ++i) coroutine.Resume(0.1f);
        return !coroutine.Finished() ? "goes on" : job->Error() ? job->Error()->Text() : "";
    }
    void Begin() {
        EXPECT_EQ(Run(store->Configure({{"gem", {{"android", "a.gem"}}}}),
                      [&] { platform.listener->OnInitialized(platform); }),
                  "");
    }
};

TEST_F(CalyxTest, APurchaseIsConfirmedOnceTheGameHasMadeSomethingOfIt) {
    EXPECT_EQ(Run(store->Buy("gem")), "UNINITIALIZED");
    EXPECT_EQ(store->GetPriceString("gem"), std::nullopt);
    Begin();
    EXPECT_EQ(platform.products.at(0).storeIds.at("GooglePlay"), "a.gem");
    EXPECT_EQ(platform.products.at(0).storeIds.at("AppleAppStore"), "gem");
    EXPECT_EQ(store->GetPriceString("gem"), "1 €");
    EXPECT_EQ(store->GetPriceString("x"), std::nullopt);
    EXPECT_EQ(Run(store->Buy("x")), "UNSUPPORTED_PRODUCT");

    const auto bought = purchaser.Purchase("dew", "gem").Start();
    EXPECT_THAT(platform.log, IsEmpty());
    EXPECT_EQ(Run(bought, [&] { platform.listener->ProcessPurchase(platform.Bought("gem", "t1")); }), "");
    EXPECT_EQ(accounts.said, "dew t1 proof seal");
    EXPECT_EQ(bought->Result().Transaction, "n1");
    EXPECT_EQ(bought->Result().TransactionSignature, "signed");
    EXPECT_EQ(bought->Result().Value.at("gem"), 7);
    EXPECT_THAT(platform.log, ElementsAre("buy gem", "confirm t1"));
}

TEST_F(CalyxTest, WhatFailsIsOfferedAgain) {
    Begin();
    platform.log.clear();
    const auto refuse = [](const std::string&, const Nimbra::PurchaseResult&) {
        return Failed<int>(Engine::MakeError("the game is closed"));
    };
    EXPECT_EQ(Run(purchaser.Purchase("dew", "gem").Start<int>(refuse),
                  [&] { platform.listener->ProcessPurchase(platform.Bought("gem", "t1")); }),
              "the game is closed");
    EXPECT_THAT(platform.log, ElementsAre("buy gem"));

    // Nobody waits for these.
    for (const char* transaction : {"t1", "t1", "t2"}) {
        platform.listener->ProcessPurchase(platform.Bought("gem", transaction));
    }
    platform.listener->ProcessPurchase(platform.Bought("card", "t3"));
    EXPECT_EQ(purchaser.ProcessPendingPurchase("dew", {"card"}).size(), 1u);
    const auto pending = purchaser.ProcessPendingPurchase("dew");
    ASSERT_EQ(pending.size(), 2u);
    EXPECT_THAT(purchaser.ProcessPendingPurchase("dew"), IsEmpty());
    platform.log.clear();
    for (const Transaction& transaction : pending) EXPECT_EQ(Run(transaction.Start()), "");
    EXPECT_THAT(platform.log, ElementsAre("confirm t2", "confirm t1"));
}

TEST_F(CalyxTest, FailuresHaveNames) {
    store->ProcessPurchase(platform.Bought("gem", "t0"));  // of an earlier run, before there is a catalogue
    EXPECT_EQ(Run(purchaser.ProcessPendingPurchase("dew").at(0).Start()), "Controller doesn't exist!");
    EXPECT_EQ(Run(store->Configure({}),
                  [&] { platform.listener->OnInitializeFailed(InitializationFailureReason::AppNotKnown); }),
              "APP_NOT_KNOWN");
    EXPECT_EQ(Run(store->Configure({{"gem", {}, static_cast<ProductType>(7)}})), "Unhandled product type: 7");
    Begin();
    EXPECT_EQ(Run(store->Configure({})), "NO_PRODUCTS_AVAILABLE");
    platform.log.clear();
    EXPECT_EQ(Run(store->Buy("gem"),
                  [&] {
                      platform.listener->OnPurchaseFailed(platform.Bought("gem", "t1"),
                                                          PurchaseFailureReason::DuplicateTransaction);
                  }),
              "DUPLICATE_TRANSACTION");
    EXPECT_THAT(platform.log, ElementsAre("buy gem", "confirm t1"));

    using PurchaserError::ErrorDescription;
    EXPECT_EQ(ErrorDescription(*Engine::MakeError("SESSION_EXPIRED or INVALID_RECEIPT")), "INVALID_RECEIPT");
    EXPECT_EQ(ErrorDescription(PlatformPurchaseException(PurchaseFailureReason::UserCancelled)), "USER_CANCELLED");
    EXPECT_EQ(ErrorDescription(PlatformPurchaseException(PurchaseFailureReason::Unknown)), "UNKNOWN");
}

TEST(ZentoStore, NobodyReadsLessThanHePays) {
    const ZentoStore store(std::make_shared<const ZentoStore::Prices>(
        ZentoStore::Prices{{"a", "600"}, {"b", "650"}, {"c", "99"}, {"d", "1005"}, {"e", "6x"}, {"f", "-5"}}));
    std::string prices;
    for (const char* id : {"a", "b", "c", "d", "e", "f", "g"}) prices += store.GetPriceString(id).value_or("-") + " ";
    EXPECT_EQ(prices, "￥6 ￥6.50 ￥0.99 ￥10.05 - - - ");
    EXPECT_EQ(ZentoStore(nullptr).GetPriceString("a"), "");
}

}  // namespace
