#include "engine/anim/Animation.h"

#include "engine/anim/Animator.h"
#include "engine/anim/Graph.h"
#include "engine/anim/Spline.h"
#include "engine/assets/AssetLinks.h"
#include "engine/core/Error.h"

namespace Engine {
namespace {

std::string ReadFile(const Assets& assets, const std::string& path) {
    auto text = assets.Read(path);
    if (!text) throw Exception("there is no file " + path);
    return std::move(*text);
}

template <class T>
Assets::Loader FileOf(std::string ending) {
    return [ending = std::move(ending)](Assets& assets, std::string_view name) {
        const std::string path = "animations/" + std::string(name) + ending;
        AssetLinks links(assets, name);
        auto asset = std::make_unique<T>();
        ReadJson(ReadFile(assets, path), *asset, {.file = path, .strict = true, .links = &links});
        return asset;
    };
}

}  // namespace

void RegisterAnimation(Registry& registry) {
    registry.Add<Animator>();
    registry.Add<GraphOwner>();
    registry.Add<SimpleAnimation>();
    registry.Add<Spline>();
    registry.Add<SplineWalker>();
}

void AddAnimationLoaders(Assets& assets) {
    assets.AddLoader<Clip>(FileOf<Clip>(".clip.json"));
    assets.AddLoader<AnimatorController>(FileOf<AnimatorController>(".animator.json"));
    assets.AddLoader<Graph>([](Assets& assets, std::string_view name) {
        const std::string path = "animations/" + std::string(name) + ".graph.json";
        return std::make_unique<Graph>(Json::Parse(ReadFile(assets, path), {.file = path}));
    });
}

}  // namespace Engine
