#include "battle/view/effects/BuffAsset.h"

#include "engine/assets/AssetLinks.h"
#include "engine/core/Error.h"

using namespace Engine;

BuffAssets::BuffAssets(App& app) : _app(app) {
    app.Part<Assets>().AddLoader<BuffAsset>([](Assets& assets, std::string_view name) {
        const std::string path = "buffs/" + std::string(name) + ".json";
        const auto text = assets.Read(path);
        if (!text) throw Exception("there is no file " + path);
        AssetLinks links(assets, name);
        auto asset = std::make_unique<BuffAsset>();
        ReadJson(*text, *asset, {.file = path, .links = &links});
        return asset;
    });
}

AssetRef<BuffAsset> BuffAssets::Get(const std::string& id) const { return _app.Part<Assets>().Load<BuffAsset>(id); }
