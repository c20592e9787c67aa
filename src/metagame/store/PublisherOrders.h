#pragma once

#include <string>

#include "net/http/Request.h"

namespace Tavrin::Omber {

class IPublisherPayment;

// What the publisher's services answer. Each member has to be there: an answer without one is none.
template <class Data>
struct PublisherAnswer {
    std::string Errno;  // comes as a number or as a text; 200 is good
    Data data;

    void Fields(Engine::FieldVisitor& v);
};

struct ThirdPfData {
    std::string zento_order_idde;  // the order's id

    void Fields(Engine::FieldVisitor& v) { v(Engine::Key("zento_order_idde").Required(), zento_order_idde); }
};
using ThirdPfOrder = PublisherAnswer<ThirdPfData>;

// Members that are written as a number here and as a text there.
const Engine::MemberConverter& NumberOrText();

template <class Data>
void PublisherAnswer<Data>::Fields(Engine::FieldVisitor& v) {
    v({"errno", NumberOrText()}, Errno);
    v(Engine::Key("data").Required(), data);
}

// Somebody who wants to pay for a product.
struct OrderWish {
    std::string token;  // the player's at the publisher
    std::string productId;
    std::string amount;   // the price that he was shown, in hundredths
    std::string gameUid;  // the player in this game
    std::string extraData;
};

// Asks the publisher for an order, which the player may pay then.
Tessel::MonadPtr<ThirdPfOrder> MakeOrder(Engine::Http& http, const IPublisherPayment& publisher, const OrderWish& wish);

}  // namespace Tavrin::Omber
