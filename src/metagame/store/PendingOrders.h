#pragma once

#include <string>
#include <vector>

namespace Engine {
class FieldVisitor;
class Preferences;
}  // namespace Engine

namespace Tavrin::Omber {

// The orders that were made and are not settled yet. Each is on the disk before its player may pay: a phone likes to
// end a game whose player pays elsewhere. Nobody else keeps order ids beyond a call.
class PendingOrders {
public:
    struct Order {
        std::string productId, orderId;

        void Fields(Engine::FieldVisitor& v);
        friend bool operator==(const Order&, const Order&) = default;
    };

    // Where the preferences have them. What can't be read of it is logged and left out.
    static constexpr const char* key_product_id = "key_product_id";

    explicit PendingOrders(Engine::Preferences& preferences);

    // In the order in which they were made.
    const std::vector<Order>& All() const { return _orders; }
    // Throws when the disk doesn't take it: then nobody must pay for it. A known one stays as it is.
    void Add(const std::string& productId, const std::string& orderId);
    // It was credited, or never will be.
    void Settle(const std::string& orderId);

private:
    void Load();
    void Save();

    Engine::Preferences& _preferences;
    std::vector<Order> _orders;
};

}  // namespace Tavrin::Omber
