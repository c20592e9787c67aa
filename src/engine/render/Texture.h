#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "engine/data/AssetRef.h"
#include "engine/math/Rect.h"

namespace Engine {

// A picture in memory: eight bits for red, green, blue and alpha, rows from the top.
struct Pixels {
    int width = 0, height = 0;
    std::vector<std::uint8_t> data;
};

// A picture that can be drawn. The painter brings it into an atlas, or makes a texture of its own for it, when it is
// first drawn, and again after a change.
class Texture : public Asset {
public:
    Texture() = default;
    explicit Texture(Pixels pixels) : _pixels(std::move(pixels)) {}

    int Width() const { return _pixels.width; }
    int Height() const { return _pixels.height; }
    const Pixels& Content() const { return _pixels; }
    void Replace(Pixels pixels) {
        _pixels = std::move(pixels);
        ++_version;
    }
    std::uint32_t Version() const { return _version; }

    // For the painter: what it made of this texture.
    struct Device {
        virtual ~Device() = default;
    };
    mutable std::unique_ptr<Device> device;

private:
    Pixels _pixels;
    std::uint32_t _version = 1;
};

// A part of a texture with its own measures: what images and sprite renderers show.
class Sprite : public Asset {
public:
    Sprite() = default;
    // The whole texture, or a part of it in pixels from its lower left corner.
    explicit Sprite(AssetRef<Engine::Texture> texture) : texture(std::move(texture)) {
        if (this->texture) {
            rect = {0, 0, static_cast<float>(this->texture->Width()), static_cast<float>(this->texture->Height())};
        }
    }
    Sprite(AssetRef<Engine::Texture> texture, const Engine::Rect& rect, Vector2 pivot)
        : texture(std::move(texture)), rect(rect), pivot(pivot) {}

    AssetRef<Engine::Texture> texture;
    Engine::Rect rect;          // in the texture's pixels
    Vector2 pivot{0.5f, 0.5f};  // as shares of the size
    float pixelsPerUnit = 100;
    Vector4 border;  // left, bottom, right, top: what a sliced image never stretches
    Vector4 margin;  // clear room around the body: a layout's rectangle holds the body alone

    Vector2 Size() const { return rect.Size(); }
    // The texture coordinates of its corners.
    Engine::Rect Uv() const {
        if (!texture) return {0, 0, 1, 1};
        const auto w = static_cast<float>(texture->Width()), h = static_cast<float>(texture->Height());
        return {rect.x / w, rect.y / h, rect.width / w, rect.height / h};
    }
};

}  // namespace Engine
