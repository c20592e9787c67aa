#pragma once

#include <string>
#include <string_view>

#include "engine/text/Dates.h"

namespace Tavrin::Omber::GUI {

// When something was sent, as lists say it: "2026-05-12 18:04".
inline std::string MinuteText(Engine::Ticks date) {
    return Engine::DateText(date).substr(0, std::string_view("2026-05-12 18:04").size());
}

}  // namespace Tavrin::Omber::GUI
