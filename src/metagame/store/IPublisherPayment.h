#pragma once

#include <functional>
#include <memory>
#include <string>
#include <string_view>

#include "async/executors/Routine.h"

namespace Tavrin::Omber {

class PendingOrders;
namespace GUI {
class BrenvalePurchaser;
}

// What the store needs of the publisher: to know who pays, and a window in which he does.
class IPublisherPayment {
public:
    virtual ~IPublisherPayment() = default;

    static constexpr std::string_view pfID = "c4d17b0e2f6a5d93";  // this game, as the publisher knows it
    static constexpr std::string_view channel = "zento";

    virtual const std::string& host_thirdpf() const = 0;  // the services that take orders and redeem them
    virtual const std::string& mToken() const = 0;
    virtual const std::string& mUid() const = 0;  // empty until getUserId() has found it
    virtual Tessel::Routine getUserId() = 0;

    // Opens the window. The callback comes if the player has paid, some time later; a payment that was given up has
    // none, and of two at a time only the newer, when the first money comes. The price is in hundredths.
    virtual void doPay(const std::string& price, const std::string& productId, const std::string& orderId,
                       const std::string& gameUid, std::function<void()> callback) = 0;
    virtual void showMsg(const std::string& text) = 0;
    // The player has to log in anew. Without menus that are open it does nothing.
    virtual void backToLogin(const std::string& text) = 0;

    // An order joins those that are pending. Throws when the device can't keep it.
    virtual void saveOrders(const std::string& productId, const std::string& orderId) = 0;
    // Redeems what was paid and has brought nothing yet, one after another.
    virtual void CheckFailedOrders(std::shared_ptr<GUI::BrenvalePurchaser> purchaser) = 0;
    virtual PendingOrders& Orders() = 0;
};

}  // namespace Tavrin::Omber
