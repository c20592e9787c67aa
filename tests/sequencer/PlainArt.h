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

// One small picture and one short sound for every name; rigs have the lengths of the real ones.
struct PlainArt : IAssetSource {
    // A wave file of 8000 bytes a second, with two of them.
    static constexpr std::string_view kSilence{
        "RIFF\x26\0\0\0WAVEfmt \x10\0\0\0\1\0\1\0\x40\x1F\0\0\x40\x1F\0\0\1\0\x08\0data\2\0\0\0\x80\x80", 46};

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
        if (path.starts_with("sounds/")) return std::string(kSilence);
        return std::nullopt;
    }
};

}  // namespace Kyrra
