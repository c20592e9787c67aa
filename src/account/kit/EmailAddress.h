#pragma once

#include <string_view>

namespace Tavrin::TavrinPass {

// Whether a text looks like an address to which a letter may go: "wren@suppermead.example", "\"the wren\"@[127.0.0.1]".
// Capital letters are only fine in between.
bool IsEmailAddress(std::string_view text);

}  // namespace Tavrin::TavrinPass
