#pragma once

#include <functional>
#include <string>

#include "async/executors/Routine.h"

namespace Engine {
class Http;
}

namespace Tavrin::Omber {

class IPublisherPayment;

// Orders for those who have logged in at the publisher's own library alone, not through the game.
class ZentoPurchase {
public:
    // Both outlive it.
    ZentoPurchase(Engine::Http& http, const IPublisherPayment& publisher) : _http(http), _publisher(publisher) {}

    std::string mToken;  // as that library has it

    // Tells the order's id; nothing when there is no order.
    Tessel::Routine getOrder(std::string productId, std::string price, std::string oid,
                             std::function<void(const std::string& orderId)> action);

private:
    Engine::Http& _http;
    const IPublisherPayment& _publisher;
};

}  // namespace Tavrin::Omber
