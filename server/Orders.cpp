#include "server/Orders.h"

#include "engine/crypto/Crypto.h"
#include "engine/crypto/Encoding.h"
#include "engine/data/Json.h"
#include "engine/text/Dates.h"
#include "server/Routes.h"
#include "server/game/DewdropsOf.h"
#include "server/game/StoredPlayer.h"

namespace StandIn {

namespace {

constexpr std::int64_t kOpenSeconds = 86400;  // who hasn't paid by then won't

}  // namespace

std::int64_t Orders::Seconds() const { return Engine::ToUnixSeconds(_clock.UtcNow()); }

std::string Orders::Make(std::int64_t account, const std::string& product, int amount) {
    return _database.Transaction([&] {
        std::string id = Engine::ToHex(Engine::RandomBytes(12));
        _database.Run("INSERT INTO orders (id, account, product, amount, made) VALUES (?, ?, ?, ?, ?)",
                      {id, account, product, std::int64_t{amount}, Seconds()});
        return id;
    });
}

Orders::Order Orders::Find(std::int64_t account, const std::string& id) {
    const auto rows = _database.Run(
        "SELECT product, made, ifnull(paid, -1), cancelled FROM orders WHERE id = ? AND account = ?", {id, account});
    if (rows.empty()) throw Refusal("INVALID_RECEIPT", "this player has ordered nothing of the kind");
    const auto& row = rows[0];
    const std::int64_t made = std::stoll(row[1]), paid = std::stoll(row[2]);
    const bool isOver = row[3] != "0" || (paid < 0 && Seconds() > made + kOpenSeconds);
    return {row[0], made, isOver ? State::Cancelled : paid >= 0 && paid <= Seconds() ? State::Paid : State::Open};
}

void Orders::Pay(std::int64_t account, const std::string& id, int after) {
    _database.Transaction([&] {
        if (Find(account, id).state == State::Cancelled) throw Refusal("ORDER_CANCELLED");
        _database.Run("UPDATE orders SET paid = ? WHERE id = ? AND paid IS NULL", {Seconds() + after, id});
    });
}

void Orders::Cancel(std::int64_t account, const std::string& id) {
    _database.Transaction([&] {
        Find(account, id);
        _database.Run("UPDATE orders SET cancelled = 1 WHERE id = ? AND paid IS NULL", {id});
    });
}

Tavrin::Nimbra::PurchaseTransaction Orders::Redeem(std::int64_t account, const std::string& id,
                                                   const std::string& product) {
    return _database.Transaction([&]() -> Tavrin::Nimbra::PurchaseTransaction {
        const Order order = Find(account, id);
        if (order.product != product) throw Refusal("INVALID_RECEIPT", "it was another product");
        if (order.state == State::Cancelled) throw Refusal("ORDER_CANCELLED");
        if (order.state == State::Open) throw Refusal("ORDER_UNPAID");
        return {id, "", product, product, 1, order.made, std::to_string(account)};
    });
}

Tavrin::Omber::Books Orders::Balance() {
    return _database.Transaction([&] {
        Tavrin::Omber::Books books;
        std::int64_t dewdrops = 0;
        for (const auto& row : _database.Run(R"(
            SELECT product, EXISTS (SELECT * FROM booked WHERE booked.id = 'paid/' || orders.id)
            FROM orders WHERE paid <= ?)",
                                             {Seconds()})) {
            ++books.paid;
            if (row[1] != "1") continue;
            ++books.credited;
            dewdrops += DewdropsOf(row[0]);
        }
        for (const auto& row : _database.Run("SELECT state FROM players")) {
            const auto player = Engine::ReadJson<StoredPlayer>(row[0]);
            for (const auto& [product, count] : player.state.PurchaseStats.PackageCount) books.given += count;
            books.beyond += player.state.PurchasedGem;
        }
        books.beyond -= static_cast<int>(dewdrops);
        return books;
    });
}

}  // namespace StandIn
