#include "server/Publisher.h"
#include "engine/data/Json.h"

#include <charconv>

namespace StandIn {

using Engine::Json;

namespace {

constexpr int kLatest = 3600;  // seconds after which money comes

// In the publisher's form.
Answer Good(std::string name, std::string value) {
    const Json data(Json::Object{{std::move(name), std::move(value)}});
    return {Json(Json::Object{{"errno", 200}, {"data", data}}).ToText()};
}

int Number(const std::string& text, int most) {
    int number = 0;
    const auto [end, fault] = std::from_chars(text.data(), text.data() + text.size(), number);
    if (fault != std::errc() || end != text.data() + text.size() || number < 0 || number > most) {
        throw Refusal("INVALID_ARGUMENT", "\"" + text + "\" is no such number");
    }
    return number;
}

}  // namespace

void AddPublisher(Routes& routes, Accounts& accounts, Orders& orders,
                  const Tavrin::Omber::GameData::Table<Tavrin::Omber::GemStoreProductData>& products) {
    routes.Post("/client/login",
                [&accounts](const Call& call) { return Good("token", accounts.TokenFor(call.Field("code"))); });
    routes.Get("/oauth/user/me", [&accounts](const Call& call) {
        return Good("id", std::to_string(accounts.AccountOf(call.Field("access_token"))));
    });

    // At the price that the player was shown, or not at all.
    routes.Post("/order", [&](const Call& call) {
        const std::int64_t account = accounts.AccountOf(call.Field("token"));
        if (call.Field("channelUid") != std::to_string(account)) throw Refusal("SESSION_EXPIRED");
        const std::string product = call.Field("productId");
        const auto* const known = products.Find(product);
        if (!known) throw Refusal("PACKAGE_NOT_FOUND", product);
        const int amount = Number(call.Field("amount"), 1'000'000'000);
        if (amount != known->Price) throw Refusal("PRICE_CHANGED");
        return Good("zento_order_idde", orders.Make(account, product, amount));
    });
    // Where the publisher's window tells how it went. Here the window brings the money as well.
    routes.Post("/notify/channel/zento", [&](const Call& call) {
        const std::int64_t account = accounts.AccountOf(call.Field("access_token"));
        const std::string order = call.Field("order"), after = call.Field("after");
        if (call.Field("result") == "paid") {
            orders.Pay(account, order, after.empty() ? 0 : Number(after, kLatest));
        } else {
            orders.Cancel(account, order);
        }
        return Answer{"{}"};
    });
    // For those who watch over the books.
    routes.Get("/orders/books", [&](const Call&) { return Answer{Engine::WriteJson(orders.Balance())}; });
}

}  // namespace StandIn
