#pragma once

#include <string>

#include "engine/net/Http.h"

namespace Tavrin::Net {

// Says whether an answer, as it came, is the server's own.
class IResponseVerifier {
public:
    virtual ~IResponseVerifier() = default;
    virtual bool Verify(const Engine::HttpResponse& answer) const = 0;
};

// The account service signs its answers under a number that this client has made up and told nobody else.
class HMACResponseVerifier final : public IResponseVerifier {
public:
    explicit HMACResponseVerifier(std::string nonce) : _nonce(std::move(nonce)) {}
    bool Verify(const Engine::HttpResponse& answer) const override;

private:
    std::string _nonce;
};

}  // namespace Tavrin::Net
