#pragma once

#include "engine/data/Fields.h"

namespace Tavrin::Omber {

// For members that hold a date in UTC and travel as seconds since 1970. Null keeps the member as it is.
const Engine::MemberConverter& UnixTimeToDateTimeConverter();

}  // namespace Tavrin::Omber
