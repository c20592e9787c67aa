#include "engine/render/Render.h"

#include "engine/assets/AssetLinks.h"
#include "engine/core/Error.h"
#include "engine/render/Camera.h"
#include "engine/render/Particles.h"
#include "engine/render/Pictures.h"
#include "engine/render/Rig.h"
#include "engine/render/SpriteRenderer.h"
#include "engine/render/Unseen.h"
#include "engine/scene/ClassInfo.h"

namespace Engine {
namespace {

// From this many pixels on a picture is read by a thread of its own, while the page goes on loading.
constexpr int kLargePicture = 512 * 512;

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

Pixels ReadTexture(std::string_view file) {
    Pixels pixels = ReadPicture(file);
    SpreadColors(pixels);
    return pixels;
}

std::unique_ptr<Asset> LoadTexture(Assets& assets, std::string_view name) {
    for (const std::string_view ending : {".png", ".jpg"}) {
        auto file = assets.Read(Path(name, ending));
        if (!file) continue;
        const PixelArea size = SizeOfPicture(*file);
        if (size.width * size.height < kLargePicture) return std::make_unique<Texture>(ReadTexture(*file));
        auto coming = std::async(std::launch::async, [path = Path(name, ending), file = *std::move(file)] {
            try {
                return ReadTexture(file);
            } catch (...) {
                throw Exception("the picture " + path + " stays empty: " + CurrentError()->Text());
            }
        });
        return std::make_unique<Texture>(size.width, size.height, std::move(coming));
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
    registry.Add<ColorGrading>();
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
