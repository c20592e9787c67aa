#pragma once

#include <optional>
#include <string>

#include "async/executors/Routine.h"

namespace Tavrin::TavrinPass {

// A social network that says who somebody is.
class ISocialLogin {
public:
    virtual ~ISocialLogin() = default;
    // As which the device remembers the login: "facebook" or "twitter".
    virtual std::string Name() const = 0;
    virtual Tessel::Routine LogIn() = 0;
    // After LogIn(); none when the player hasn't logged in.
    virtual std::optional<std::string> Token() const = 0;
    virtual void LogOut() = 0;
};

class NullSocialLogin final : public ISocialLogin {
public:
    std::string Name() const override { return "null"; }
    Tessel::Routine LogIn() override { return {}; }
    std::optional<std::string> Token() const override { return "null_token"; }
    void LogOut() override {}
};

}  // namespace Tavrin::TavrinPass
