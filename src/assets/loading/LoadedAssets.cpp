/*
 * Serves one loaded texture as a texture or as a sprite. The sprite is made on the first request
 * and kept for later ones; types other than Asset, Sprite and Texture throw.
 */
#include "assets/loading/LoadedAssets.h"

#include "engine/core/Error.h"
#include "engine/render/Texture.h"

namespace AssetBundles {

using namespace Engine;

std::shared_ptr<AssetSlot> BaseLoadedTexture::Find(const std::type_info& type) {
    if (type != typeid(Asset) && type != typeid(Sprite) && type != typeid(Texture)) {
        throw Exception("T for BaseLoadedTexture.GetAsset<T>() should be Sprite or Texture2D");
    }
    std::shared_ptr<AssetSlot> asset = AsyncLoadedAsset::Find(type);
    AssetRef<Texture> texture(asset);
    if (type != typeid(Sprite) || !texture) return asset;
    // Made anew, too, if the kept slot has lost its asset.
    if (!_sprite || !_sprite->asset) {
        _sprite = std::make_shared<AssetSlot>(asset->name, std::make_unique<Sprite>(std::move(texture)));
    }
    return _sprite;
}

}  // namespace AssetBundles
