#pragma once

#include <cstdint>
#include <string>

#include "engine/core/Clock.h"
#include "net/nimbra/Records.h"
#include "publisher/Books.h"
#include "server/Database.h"

namespace StandIn {

// What was ordered at the publisher's, and what became of it. Whoever asks for somebody else's order is refused, and
// that changes nothing.
class Orders {
public:
    Orders(Database& database, const Engine::WallClock& clock) : _database(database), _clock(clock) {}

    // Answers its id. The price is in hundredths.
    std::string Make(std::int64_t account, const std::string& product, int amount);
    // The money comes after so many seconds. It is only taken once.
    void Pay(std::int64_t account, const std::string& id, int after);
    void Cancel(std::int64_t account, const std::string& id);
    // What an order that was paid is worth. Always the same for the same one.
    Tavrin::Nimbra::PurchaseTransaction Redeem(std::int64_t account, const std::string& id, const std::string& product);

    Tavrin::Omber::Books Balance();

private:
    enum class State { Open, Paid, Cancelled };
    struct Order {
        std::string product;
        std::int64_t made;
        State state;
    };

    std::int64_t Seconds() const;
    Order Find(std::int64_t account, const std::string& id);

    Database& _database;
    const Engine::WallClock& _clock;
};

}  // namespace StandIn
