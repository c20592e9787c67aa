#pragma once

namespace Kyrra {

// A moment that timelines may not pass before something has happened.
class ITimelineLimiter {
public:
    virtual float LimitTime() const = 0;  // seconds
    virtual bool IsLimitRelease() const = 0;

protected:
    ~ITimelineLimiter() = default;
};

}  // namespace Kyrra
