/*
 * Reads the receipts of platform stores and gives every failure of a purchase a code. A receipt
 * goes in as JSON and comes out as the four texts that the account service is asked with. The
 * platform's two enums of reasons are mapped by table to one common enum, and the name of that
 * reason is both the exception's default text and its code. For other errors the code is searched
 * for in what they say, and the network's own code is the last resort.
 */
#include "metagame/store/calyx/Products.h"

#include <algorithm>
#include <cctype>

#include "engine/data/EnumNames.h"
#include "engine/data/Json.h"
#include "net/http/RequestError.h"

namespace Tavrin::Calyx {

ENUM_NAMES(PlatformPurchaseFailureReason, Name, UNKNOWN, PURCHASING_UNAVAILABLE, PURCHASING_HAS_BEEN_INITIALIZED,
           NO_PRODUCTS_AVAILABLE, APP_NOT_KNOWN, EXISTING_PURCHASE_PENDING, PRODUCT_UNAVAILABLE, SIGNATURE_INVALID,
           USER_CANCELLED, PAYMENT_DECLINED, DUPLICATE_TRANSACTION, UNINITIALIZED, UNSUPPORTED_PRODUCT)

namespace {

// In the order of the platform's own reasons.
using enum PlatformPurchaseFailureReason;
// Indexed by the value of InitializationFailureReason, so both must keep the same order and
// length. AppNotKnown is 2 there and finds APP_NOT_KNOWN here, whose own value is 3; a plain cast
// between the enums would give the wrong reason.
constexpr PlatformPurchaseFailureReason kOfInitialization[] = {PURCHASING_UNAVAILABLE, NO_PRODUCTS_AVAILABLE,
                                                               APP_NOT_KNOWN, UNKNOWN};
// Indexed by PurchaseFailureReason in the same way: UserCancelled is 4 there and becomes
// USER_CANCELLED, which is 7.
constexpr PlatformPurchaseFailureReason kOfPurchase[] = {
    PURCHASING_UNAVAILABLE, EXISTING_PURCHASE_PENDING, PRODUCT_UNAVAILABLE,   SIGNATURE_INVALID,
    USER_CANCELLED,         PAYMENT_DECLINED,          DUPLICATE_TRANSACTION, UNKNOWN};

// What the account service says of a purchase that it doesn't accept. The first that fits is the reason.
constexpr std::string_view NIMBRA_ERROR_CODES[] = {
    "DUPLICATE_RECEIPT", "INVALID_APPLE_RESPONSE", "INVALID_ARGUMENT",  "INVALID_RECEIPT", "INVALID_VERIFICATION_CODE",
    "MISSING_ARGUMENT",  "PACKAGE_LIMIT_EXCEED",   "PACKAGE_NOT_FOUND", "SESSION_EXPIRED"};

std::string TextOf(const Engine::Json& object, std::string_view name) {
    const Engine::Json* const value = object.Find(name);
    if (!value) throw Engine::Exception("a receipt without \"" + std::string(name) + "\"");
    return value->Text();
}

}  // namespace

PlatformReceipt PlatformReceiptParser::Parse(std::string_view receipt) {
    const Engine::Json json = Engine::Json::Parse(receipt);
    PlatformReceipt parsed{TextOf(json, "Store"), TextOf(json, "TransactionID"), TextOf(json, "Payload"), {}};
    std::string store = parsed.Store;
    // Works on a copy, so the receipt keeps the store's name as it was spelt. The parameter is
    // unsigned because std::tolower is undefined for negative values other than EOF.
    std::ranges::transform(store, store.begin(), [](unsigned char c) { return std::tolower(c); });
    // For Google the payload is JSON once more, with the purchase and its signature as separate
    // texts. For other stores the payload is the receipt itself and Signature stays empty.
    if (store.contains("google")) {
        const Engine::Json payload = Engine::Json::Parse(parsed.Receipt);
        parsed.Receipt = TextOf(payload, "json");
        parsed.Signature = TextOf(payload, "signature");
    }
    return parsed;
}

PlatformPurchaseException::PlatformPurchaseException(PlatformPurchaseFailureReason reason)
    : PlatformPurchaseException(reason, PurchaserError::ErrorDescription(reason)) {}
PlatformPurchaseException::PlatformPurchaseException(PlatformPurchaseFailureReason reason, std::string message)
    : Error(std::move(message)), Reason(reason) {}
PlatformPurchaseException::PlatformPurchaseException(InitializationFailureReason reason)
    : PlatformPurchaseException(kOfInitialization[static_cast<int>(reason)]) {}
PlatformPurchaseException::PlatformPurchaseException(PurchaseFailureReason reason)
    : PlatformPurchaseException(kOfPurchase[static_cast<int>(reason)]) {}
std::string PlatformPurchaseException::Code() const { return PurchaserError::ErrorDescription(Reason); }

std::string PurchaserError::ErrorDescription(PlatformPurchaseFailureReason reason) { return Engine::NameOf(reason); }

// The type is asked first, since a platform's exception knows its reason exactly and needs no
// search through its text.
std::string PurchaserError::ErrorDescription(const Engine::Error& error) {
    if (const auto* const platform = dynamic_cast<const PlatformPurchaseException*>(&error)) {
        return ErrorDescription(platform->Reason);
    }
    // The space keeps the end of the text and the start of the code from forming a match together.
    // The order of the list decides, not that of the text: if both INVALID_RECEIPT and
    // DUPLICATE_RECEIPT occur, the answer is DUPLICATE_RECEIPT.
    const std::string said = error.Text() + " " + error.Code();
    for (const std::string_view code : NIMBRA_ERROR_CODES) {
        if (said.contains(code)) return std::string(code);
    }
    return Net::NetErrorCode(error);
}

}  // namespace Tavrin::Calyx
