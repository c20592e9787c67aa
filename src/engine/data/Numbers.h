#pragma once

#include <cstdint>

#include "engine/data/Fields.h"

namespace Engine {

// Whole numbers and enumerations behind a member's address, whatever their width.
// Unsigned values above the signed range wrap: ask type.isSigned.
std::int64_t LoadInteger(const void* member, const TypeRecord& type);
// False, and nothing stored, when the member can't hold the value.
bool StoreInteger(void* member, const TypeRecord& type, std::int64_t value);
bool StoreUnsigned(void* member, const TypeRecord& type, std::uint64_t value);

double LoadFloat(const void* member, const TypeRecord& type);
// False, and nothing stored, when the value is beyond the range of the member.
bool StoreFloat(void* member, const TypeRecord& type, double value);

}  // namespace Engine
