#pragma once

#include <cstdint>
#include <map>
#include <string>
#include <string_view>

#include "engine/core/Error.h"

namespace Engine {
struct EnumTable;
}

namespace Tavrin::Calyx {

enum class ProductType : std::int32_t { CONSUMABLE = 0, NON_CONSUMABLE = 1, SUBSCRIPTION = 2 };

struct ProductConfiguration {
    std::string ProductId;
    std::map<std::string, std::string> StoreSpecificProductId;  // by "apple" and "android"; else the product's own
    Calyx::ProductType ProductType = Calyx::ProductType::CONSUMABLE;
};

// What a platform's store tells of a product that was bought there.
struct ProductMeta {
    std::string ProductId, TransactionId, IsoCurrencyCode, LocalizedDescription;
    double LocalizedPrice = 0;
    std::string LocalizedPriceString, LocalizedTitle;
};

// By which a platform's store proves a purchase.
struct PlatformReceipt {
    std::string Store, TransactionId, Receipt, Signature;
};

namespace PlatformReceiptParser {
// Throws when the text is no receipt.
PlatformReceipt Parse(std::string_view receipt);
}  // namespace PlatformReceiptParser

enum class PlatformPurchaseFailureReason : std::int32_t {
    UNKNOWN = -1,
    PURCHASING_UNAVAILABLE = 0,
    PURCHASING_HAS_BEEN_INITIALIZED = 1,
    NO_PRODUCTS_AVAILABLE = 2,
    APP_NOT_KNOWN = 3,
    EXISTING_PURCHASE_PENDING = 4,
    PRODUCT_UNAVAILABLE = 5,
    SIGNATURE_INVALID = 6,
    USER_CANCELLED = 7,
    PAYMENT_DECLINED = 8,
    DUPLICATE_TRANSACTION = 9,
    UNINITIALIZED = 10,
    UNSUPPORTED_PRODUCT = 11,
};
const Engine::EnumTable& NamesOf(PlatformPurchaseFailureReason);

// How a platform's purchases say why they can't begin, and why one has failed.
enum class InitializationFailureReason { PurchasingUnavailable, NoProductsAvailable, AppNotKnown, Other };
enum class PurchaseFailureReason {
    PurchasingUnavailable,
    ExistingPurchasePending,
    ProductUnavailable,
    SignatureInvalid,
    UserCancelled,
    PaymentDeclined,
    DuplicateTransaction,
    Unknown,
};

class PlatformPurchaseException : public Engine::Error {
public:
    // Its text is the reason's name unless there is more to say.
    explicit PlatformPurchaseException(PlatformPurchaseFailureReason reason);
    PlatformPurchaseException(PlatformPurchaseFailureReason reason, std::string message);
    explicit PlatformPurchaseException(InitializationFailureReason reason);
    explicit PlatformPurchaseException(PurchaseFailureReason reason);

    const PlatformPurchaseFailureReason Reason;
    std::string Code() const override;
};

namespace PurchaserError {
// The code of what went wrong, for a text to the player.
std::string ErrorDescription(const Engine::Error& error);
std::string ErrorDescription(PlatformPurchaseFailureReason reason);
}  // namespace PurchaserError

}  // namespace Tavrin::Calyx
