#pragma once

#include <string_view>

#include "engine/math/Vector.h"

namespace Engine {
class Label;
}

namespace Tavrin::Omber::GUI::Guild {

// How much of a text a bubble holds.
struct TextSizePredict {
    static constexpr int kAny = -1;

    Engine::Vector2 MaxSize;
    int MaxCharCount = kAny;  // in columns
    int MaxLineCount = kAny;

    // Shows what fits, in a label that is as large as that.
    void TruncateAndShowMessage(Engine::Label& label, std::string_view text) const;
};

}  // namespace Tavrin::Omber::GUI::Guild
