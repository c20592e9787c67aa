#include "net/http/ResponseVerifier.h"

#include <algorithm>

#include "engine/core/Log.h"
#include "engine/crypto/Crypto.h"
#include "engine/crypto/Encoding.h"

namespace Tavrin::Net {

bool HMACResponseVerifier::Verify(const Engine::HttpResponse& answer) const {
    constexpr std::string_view kPrefix = "sha1=", kDigits = "0123456789abcdefABCDEF";
    const std::string value = answer.Header("TV-Content-HMAC");
    if (value.empty()) return false;

    std::string signature = value.starts_with(kPrefix) ? value.substr(kPrefix.size()) : std::string();
    signature.resize(std::min(signature.find_first_not_of(kDigits), signature.size()));
    if (signature.empty()) {
        Engine::Log::Warning("Invalid hmac string: " + value);
        return false;
    }
    std::ranges::transform(signature, signature.begin(), [](char c) { return c < 'a' && c >= 'A' ? c + 32 : c; });
    if (signature == Engine::ToHex(Engine::HmacSha1(_nonce, answer.body))) return true;
    Engine::Log::Warning("HMAC verification failed");
    return false;
}

}  // namespace Tavrin::Net
