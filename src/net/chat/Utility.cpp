#include "net/chat/Utility.h"

#include "engine/crypto/Encoding.h"
#include "engine/data/Json.h"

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
    const std::string payload = Engine::FromBase64Url(jwt.substr(first + 1, second - first - 1));
    return Engine::ReadJson<JWTPayload>(payload).UID;
}

std::map<std::string, std::string> Utility::GetNimbraInfo(const Nimbra::INimbraUser& user) {
    const Nimbra::NimbraParams params = user.GetParams();
    return {{"app_key", params.AppKey}, {"version", params.Version}, {"platform", params.Platform}};
}

}  // namespace Tavrin::Chat
