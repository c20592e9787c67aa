#include "engine/data/Numbers.h"

#include <cmath>
#include <cstring>

namespace Engine {
namespace {

// Calls with a value of the member's own type.
template <class F>
auto WithWidth(const TypeRecord& type, F&& use) {
    switch (type.size) {
        case 1: return type.isSigned ? use(std::int8_t()) : use(std::uint8_t());
        case 2: return type.isSigned ? use(std::int16_t()) : use(std::uint16_t());
        case 4: return type.isSigned ? use(std::int32_t()) : use(std::uint32_t());
        default: return type.isSigned ? use(std::int64_t()) : use(std::uint64_t());
    }
}

}  // namespace

std::int64_t LoadInteger(const void* member, const TypeRecord& type) {
    return WithWidth(type, [&](auto value) {
        std::memcpy(&value, member, sizeof value);
        return static_cast<std::int64_t>(value);
    });
}

bool StoreInteger(void* member, const TypeRecord& type, std::int64_t value) {
    return WithWidth(type, [&]<class T>(T stored) {
        if (!std::in_range<T>(value)) return false;
        stored = static_cast<T>(value);
        std::memcpy(member, &stored, sizeof stored);
        return true;
    });
}

bool StoreUnsigned(void* member, const TypeRecord& type, std::uint64_t value) {
    if (std::in_range<std::int64_t>(value)) return StoreInteger(member, type, static_cast<std::int64_t>(value));
    if (type.isSigned || type.size < 8) return false;
    std::memcpy(member, &value, sizeof value);
    return true;
}

double LoadFloat(const void* member, const TypeRecord& type) {
    return type.size == 4 ? static_cast<double>(*static_cast<const float*>(member))
                          : *static_cast<const double*>(member);
}

bool StoreFloat(void* member, const TypeRecord& type, double value) {
    if (type.size == 4) {
        const auto stored = static_cast<float>(value);
        if (std::isinf(stored) && std::isfinite(value)) return false;
        *static_cast<float*>(member) = stored;
    } else {
        *static_cast<double*>(member) = value;
    }
    return true;
}

}  // namespace Engine
