/*
 * Hands a registry the three text components, one Add() call for each type.
 */
#include "engine/text/Text.h"

#include "engine/text/LocalizedText.h"
#include "engine/text/MeshText.h"

namespace Engine {

void RegisterText(Registry& registry) {
    registry.Add<LocalizedParams>();
    registry.Add<LocalizedText>();
    registry.Add<MeshText>();
}

}  // namespace Engine
