#pragma once

#include <string>
#include <string_view>

#include "engine/assets/Assets.h"
#include "engine/data/Json.h"

namespace Engine {

// Loads the assets that an authored file names. "name" is one of the same bundle, "other/bundle:name" of another, and
// "res:name" is built in.
class AssetLinks : public JsonLinks {
public:
    // The owner is the asset that the file belongs to, by its own name.
    explicit AssetLinks(Assets& assets, std::string_view owner = {})
        : _assets(assets), _bundle(owner.substr(0, owner.find(':') + 1)) {}

    void Read(const Json& value, void* member, const TypeRecord& type) override;
    Json Write(const void* member, const TypeRecord& type) override;

    std::string FullName(std::string_view name) const;

private:
    Assets& _assets;
    std::string _bundle;  // with its colon; empty when the owner has none
};

}  // namespace Engine
