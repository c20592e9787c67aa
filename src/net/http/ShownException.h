#pragma once

#include "engine/core/Error.h"

namespace Tavrin::Net {

// A failure that the player has been told of, on its way to whoever ends his work because of it. It is still the
// failure that it was for everybody who asks about its kind or its code, and no warning tells of it again.
class ShownException : public Engine::Error {
public:
    explicit ShownException(Engine::ErrorPtr shown);

    std::string Code() const override { return _innerException->Code(); }
    const Engine::ErrorPtr& InnerException() const { return _innerException; }

    // The same error if it is one already.
    static Engine::ErrorPtr Wrap(Engine::ErrorPtr error);
    // What was shown; an error that wasn't is itself.
    static Engine::ErrorPtr Unwrap(Engine::ErrorPtr error);
    static bool Is(const Engine::ErrorPtr& error);

private:
    Engine::ErrorPtr _innerException;
};

}  // namespace Tavrin::Net
