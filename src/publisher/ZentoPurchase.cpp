#include "publisher/ZentoPurchase.h"

#include "engine/core/Log.h"
#include "metagame/store/PublisherOrders.h"

namespace Tavrin::Omber {

Tessel::Routine ZentoPurchase::getOrder(std::string productId, std::string price, std::string oid,
                                        std::function<void(const std::string& orderId)> action) {
    const auto order =
        MakeOrder(_http, _publisher,
                  {.token = mToken, .productId = productId, .amount = price, .gameUid = oid, .extraData = "0"});
    co_yield order->Do();
    if (order->Error()) {
        Engine::Log::Warning("no order: " + order->Error()->Text());
        co_return;
    }
    const std::string& id = order->Result().data.zento_order_idde;
    Engine::Log::Debug("thirdpfOrder: " + id);
    if (action) action(id);
}

}  // namespace Tavrin::Omber
