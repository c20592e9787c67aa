#pragma once

namespace Engine {

// Beside a text, and told at once when it has become another.
class ITextFollower {
public:
    virtual ~ITextFollower() = default;
    virtual void OnTextChanged() = 0;
};

}  // namespace Engine
