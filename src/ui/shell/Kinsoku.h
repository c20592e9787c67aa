#pragma once

#include <string>
#include <string_view>

#include "engine/core/FunctionRef.h"

// Where a line of Chinese, Japanese or Korean may break.
struct Kinsoku {
    std::string_view CannotStartALine;
    std::string_view CannotEndALine;

    // None for a language without rules of its own.
    static const Kinsoku* Of(std::string_view language);

    // The text with line ends put in, so that no line is wider than that; only a Latin word may be. A word that is a
    // space counts as `spaceWidth`, all others as `measure` says.
    std::string Wrap(std::string_view text, float lineWidth, float spaceWidth,
                     Engine::FunctionRef<float(std::string_view word)> measure) const;
};
