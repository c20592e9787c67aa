#include "engine/core/Referable.h"

#include "engine/core/Error.h"

namespace Engine {

void ThrowAbsent(std::string_view type, bool destroyed) {
    throw Exception("the " + std::string(type) + (destroyed ? " was destroyed" : " is missing: nothing was assigned"));
}

}  // namespace Engine
