/*
 * Turns asset names in JSON into loaded assets and back, adding the owner's bundle on reading and
 * leaving it out on writing.
 */
#include "engine/assets/AssetLinks.h"

#include "engine/core/Error.h"

namespace Engine {

std::string AssetLinks::FullName(std::string_view name) const {
    return name.contains(':') ? std::string(name) : _bundle + std::string(name);
}

void AssetLinks::Read(const Json& value, void* member, const TypeRecord& type) {
    if (type.kind != FieldKind::Asset) throw Exception("refers to an object, and there is no scene here");
    const std::string* name = value.If<std::string>();
    if (!name) throw Exception("expects the name of an asset, not " + std::string(value.KindName()));
    type.asset->set(member, _assets.Load(*type.asset->type, FullName(*name)));
}

Json AssetLinks::Write(const void* member, const TypeRecord& type) {
    const auto slot = type.kind == FieldKind::Asset ? type.asset->get(member) : nullptr;
    if (!slot || slot->name.empty()) return nullptr;
    // With the bundle "ui:", "ui:icon" is written as "icon", while "res:icon" keeps its prefix, so
    // FullName() restores both.
    return std::string_view(slot->name).substr(slot->name.starts_with(_bundle) ? _bundle.size() : 0);
}

}  // namespace Engine
