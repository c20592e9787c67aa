#include "engine/data/AssetRef.h"

#include "engine/core/Error.h"

namespace Engine {

void ThrowUnloaded(std::string_view type, const AssetSlot* slot) {
    throw Exception("the " + std::string(type) +
                    (slot ? " \"" + slot->name + "\" isn't loaded" : " is missing: nothing was assigned"));
}

}  // namespace Engine
