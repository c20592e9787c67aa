#pragma once

#include <algorithm>
#include <optional>
#include <string>
#include <string_view>

#include "engine/assets/Assets.h"
#include "engine/data/Json.h"
#include "engine/io/Files.h"
#include "engine/render/Pictures.h"

namespace Kyrra {

using namespace Engine;

// One small picture for every name; rigs have the lengths of the real ones.
struct PlainArt : IAssetSource {
    std::string picture, rig;

    PlainArt() {
        Pixels pixels(8, 8);
        std::ranges::fill(pixels.data, 200);
        picture = WritePng(pixels);
        const Json poses = Json::Parse(Files::Read("content/art/characters/poses.json"));
        Json animations;
        for (const auto& [name, animation] : poses["animations"].Members()) {
            Json played;
            played.Add("seconds", animation["seconds"]);
            if (animation.Has("loop")) played.Add("loop", animation["loop"]);
            animations.Add(name, played);
        }
        Json whole;
        whole.Add("size", Json::List{8, 8});
        whole.Add("animations", animations);
        rig = whole.ToText();
    }
    std::optional<std::string> Read(std::string_view path) override {
        if (path.starts_with("art/rigs/") && path.ends_with(".json")) return rig;
        if (path.starts_with("art/") && path.ends_with(".png")) return picture;
        return std::nullopt;
    }
};

}  // namespace Kyrra
