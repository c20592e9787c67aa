#include "server/Statistics.h"

#include "engine/core/Clock.h"
#include "engine/crypto/Crypto.h"
#include "engine/crypto/Encoding.h"
#include "engine/text/Dates.h"

namespace StandIn {

using Engine::Json;

namespace {

Json Unseal(std::string data) {
    while (data.size() % 4 != 0) data += '=';  // the library that reads forms takes the last ones for its own
    try {
        return Json::Parse(Engine::DecryptAes(kStatisticsKey, std::string(16, '\0'), Engine::FromBase64(data)));
    } catch (const Engine::Exception& error) {
        throw Refusal("INVALID_ARGUMENT", error.what());
    }
}

}  // namespace

void AddStatistics(Routes& routes, Database& database, const Engine::WallClock& clock) {
    routes.Get("/dataserver/server/getServerConfig.do", [&clock](const Call&) {
        return Answer{Json(Json::Object{{"sessionId", Engine::ToHex(Engine::RandomBytes(16))},
                                        {"serverTime", Engine::ToUnixMilliseconds(clock.UtcNow())},
                                        {"heartbeatInterval", 30}})
                          .ToText()};
    });
    routes.Post("/dataserver/server/encryptAdd.do", [&database](const Call& call) {
        const Json batch = Unseal(call.Field("data"));
        database.Transaction([&] {
            for (const Json& event : batch["data"].Items()) {
                const auto* const time = event["ts"].If<std::int64_t>();
                if (!time) throw Refusal("INVALID_ARGUMENT", "an event without a time");
                database.Run(
                    "INSERT INTO reported (device, time, kind, contents) VALUES (?, ?, ?, ?) "
                    "ON CONFLICT DO UPDATE SET times = times + 1",
                    {batch["deviceId"].Text(), *time, event["event"].Text(), event.ToText()});
            }
        });
        return Answer{R"({"errno": 200})"};
    });
    // For those who count: each event once.
    routes.Get("/dataserver/server/events", [&database](const Call&) {
        Json::List events;
        database.Transaction([&] {
            for (const auto& row : database.Run("SELECT contents FROM reported")) events.push_back(Json::Parse(row[0]));
        });
        return Answer{Json(std::move(events)).ToText()};
    });
}

}  // namespace StandIn
