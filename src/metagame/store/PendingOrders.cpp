#include "metagame/store/PendingOrders.h"

#include <algorithm>

#include "engine/core/Error.h"
#include "engine/core/Log.h"
#include "engine/data/Json.h"
#include "engine/io/Preferences.h"
#include "net/http/RequestError.h"

namespace Tavrin::Omber {

using namespace Engine;

void PendingOrders::Order::Fields(FieldVisitor& v) {
    v(Key("productId").Required(), productId);
    v(Key("orderId").Required(), orderId);
}

PendingOrders::PendingOrders(Preferences& preferences) : _preferences(preferences) { Load(); }

// A list of texts, each of which is the JSON of one order.
void PendingOrders::Load() {
    const std::string stored = _preferences.GetText(key_product_id);
    if (stored.empty()) return;
    Json list;
    try {
        list = Json::Parse(stored);
    } catch (...) {
        Log::CurrentException("the pending orders can't be read: " + stored);
        return;
    }
    for (const Json& element : list.Items()) {
        try {
            Order order = ReadJson<Order>(element.Text());
            if (order.orderId.empty()) throw Exception("it has no id");
            if (std::ranges::find(_orders, order.orderId, &Order::orderId) == _orders.end()) {
                _orders.push_back(std::move(order));
            }
        } catch (...) {
            Log::CurrentException("a pending order can't be read: " + element.Text());
        }
    }
}

void PendingOrders::Add(const std::string& productId, const std::string& orderId) {
    if (orderId.empty()) throw Exception("an order without an id");
    if (std::ranges::find(_orders, orderId, &Order::orderId) != _orders.end()) return;
    _orders.push_back({productId, orderId});
    Save();
    if (_preferences.IsSaved()) return;
    _orders.pop_back();
    Save();
    throw Exception(std::make_shared<const Tavrin::Net::RequestException>(
        std::make_shared<const Tavrin::Net::RequestError>("ORDER_NOT_KEPT", "the preferences can't be written")));
}

void PendingOrders::Settle(const std::string& orderId) {
    if (std::erase_if(_orders, [&](const Order& order) { return order.orderId == orderId; }) > 0) Save();
}

void PendingOrders::Save() {
    Json::List list;
    for (const Order& order : _orders) list.emplace_back(WriteJson(order));
    _preferences.SetText(key_product_id, list.empty() ? std::string() : Json(std::move(list)).ToText());
    _preferences.Save();
}

}  // namespace Tavrin::Omber
