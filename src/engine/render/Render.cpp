#include "engine/render/Render.h"

#include "engine/assets/AssetLinks.h"
#include "engine/core/Error.h"
#include "engine/render/Camera.h"
#include "engine/render/Particles.h"
#include "engine/render/PictureFile.h"
#include "engine/render/PictureLoads.h"
#include "engine/render/Rig.h"
#include "engine/render/SpriteRenderer.h"
#include "engine/render/TrailRenderer.h"
#include "engine/scene/ClassInfo.h"

namespace Engine {
namespace {

std::string Path(std::string_view name, std::string_view ending) {
    return "art/" + std::string(name) + std::string(ending);
}

template <class T>
bool ReadTable(Assets& assets, const std::string& path, T& into) {
    const auto text = assets.Read(path);
    if (!text) return false;
    AssetLinks links(assets);
    ReadJson(*text, into, {.file = path, .strict = true, .links = &links});
    return true;
}

std::unique_ptr<Asset> LoadTexture(Assets& assets, std::string_view name) {
    for (const std::string_view ending : {".pixels", ".png", ".jpg"}) {
        std::string path = Path(name, ending);
        auto file = assets.Find(path);
        if (!file) continue;
        auto texture = std::make_unique<Texture>(std::make_shared<PictureFile>(std::move(path), *std::move(file)));
        App::Current().Part<PictureLoads>().Add(*texture);
        return texture;
    }
    throw Exception("there is no picture " + Path(name, ".png"));
}

std::unique_ptr<Asset> LoadSprite(Assets& assets, std::string_view name) {
    auto texture = assets.Load<Texture>(name);
    if (!texture) return nullptr;  // the picture has said why
    auto sprite = std::make_unique<Sprite>(std::move(texture));
    ReadTable(assets, Path(name, ".json"), *sprite);
    return sprite;
}

std::unique_ptr<Asset> LoadRig(Assets& assets, std::string_view name) {
    auto rig = std::make_unique<Rig>();
    const std::string path = Path("rigs/" + std::string(name), ".json");
    if (!ReadTable(assets, path, *rig)) throw Exception("there is no file " + path);
    for (const std::string& sheet : rig->sheets) rig->textures.push_back(assets.Load<Texture>(sheet));
    return rig;
}

std::unique_ptr<Asset> LoadMaterial(Assets& assets, std::string_view name) {
    auto material = std::make_unique<Material>();
    const std::string path = Path(name, ".material.json");
    if (!ReadTable(assets, path, *material)) throw Exception("there is no file " + path);
    return material;
}

}  // namespace

void RegisterRender(Registry& registry) {
    registry.Add<AnimationTarget>();
    registry.Add<Camera>();
    registry.Add<MeshFilter>();
    registry.Add<MeshRenderer>();
    registry.Add<ParticleRenderer>();
    registry.Add<ParticleSystem>();
    registry.Add<SkeletonAnimation>();
    registry.Add<SkeletonRenderer>();
    registry.Add<SpriteRenderer>();
    registry.Add<TrailRenderer>();
}

void AddRenderLoaders(Assets& assets) {
    assets.AddLoader<Texture>(LoadTexture);
    assets.AddLoader<Sprite>(LoadSprite);
    assets.AddLoader<Rig>(LoadRig);
    assets.AddLoader<Material>(LoadMaterial);
}

}  // namespace Engine
