#include "metagame/store/PublisherOrders.h"

#include "engine/data/Json.h"
#include "metagame/store/IPublisherPayment.h"

namespace Tavrin::Omber {

const Engine::MemberConverter& NumberOrText() {
    struct Converter final : Engine::MemberConverter {
        void Read(const Engine::Json& value, void* member, const Engine::JsonOptions&) const override {
            *static_cast<std::string*>(member) = value.Text();
        }
        Engine::Json Write(const void* member, const Engine::JsonOptions&) const override {
            return *static_cast<const std::string*>(member);
        }
    };
    static const Converter converter;
    return converter;
}

Tessel::MonadPtr<ThirdPfOrder> MakeOrder(Engine::Http& http, const IPublisherPayment& publisher,
                                         const OrderWish& wish) {
    const std::string& host = publisher.host_thirdpf();
    const std::string channel(IPublisherPayment::channel);
    return Net::Request<ThirdPfOrder>::Make(http, Engine::Uri(host + "/order"), Engine::HttpMethod::Post)
        ->AddField("channel", channel)
        ->AddField("channelUid", publisher.mUid())
        ->AddField("token", wish.token)
        ->AddField("productId", wish.productId)
        ->AddField("productName", "gem")
        ->AddField("amount", wish.amount)
        ->AddField("appOrderId", "")
        ->AddField("appid", std::string(IPublisherPayment::pfID))
        ->AddField("gameUid", wish.gameUid)
        ->AddField("nickname", "nickname")
        ->AddField("notifyUri", host + "/notify/channel/" + channel)
        ->AddField("extraData", wish.extraData)
        ->Alone()
        ->WithTimeout();
}

}  // namespace Tavrin::Omber
