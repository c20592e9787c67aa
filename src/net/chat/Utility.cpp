/*
 * Converts login tokens, player parameters and message times for chat services. The functions keep
 * no state, and the two that parse input throw when it lacks what they look for.
 */
#include "net/chat/Utility.h"

#include "engine/crypto/Encoding.h"
#include "engine/data/Json.h"
#include "engine/text/Dates.h"

namespace Tavrin::Chat {
namespace {

struct JWTPayload {
    std::string UID;

    void Fields(Engine::FieldVisitor& v) { v(Engine::Key("UID").Required(), UID); }
};

}  // namespace

std::string Utility::ExtractUIDFromJWT(std::string_view jwt) {
    const std::size_t first = jwt.find('.'), second = jwt.find('.', first + 1);
    if (first == std::string_view::npos || second == std::string_view::npos) {
        throw Engine::Exception("the token has less than three parts");
    }
    // In aa.bb.cc the dots at 2 and 5 give bb, the middle part.
    const std::string payload = Engine::FromBase64Url(jwt.substr(first + 1, second - first - 1));
    return Engine::ReadJson<JWTPayload>(payload).UID;
}

std::map<std::string, std::string> Utility::GetNimbraInfo(const Nimbra::INimbraUser& user) {
    const Nimbra::NimbraParams params = user.GetParams();
    return {{"app_key", params.AppKey}, {"version", params.Version}, {"platform", params.Platform}};
}

Engine::Ticks Utility::ReadTimestamp(const Engine::Json& message, const Engine::Clock& clock) {
    const auto* const milliseconds = message["timestamp"].If<std::int64_t>();
    if (!milliseconds) throw Engine::Exception("the message has no timestamp");
    return clock.ToLocal(Engine::FromUnixMilliseconds(*milliseconds));
}

std::int64_t Utility::DateTimeToFirebaseTicks(Engine::Ticks localTime, const Engine::Clock& clock) {
    // Say the distance is one hour before 01:00 UTC and two hours from then on. For 01:30 local
    // time the first round gives 23:30, and the second, with the distance at 23:30, gives the
    // right 00:30.
    Engine::Ticks utc = localTime;
    // The second time with the distance of that moment: it changes twice a year.
    for (int i = 0; i < 2; ++i) utc = localTime - (clock.ToLocal(utc) - utc);
    return Engine::ToUnixMilliseconds(utc);
}

}  // namespace Tavrin::Chat
