#pragma once

#include <cstdint>
#include <optional>
#include <span>

#include "engine/math/Color.h"
#include "engine/math/Rect.h"
#include "engine/render/Texture.h"

namespace Engine {

// A vertex on the screen: pixels from the lower left, y up.
struct ScreenVertex {
    Vector2 position;
    Color32 color;
    Vector2 uv;
};

// Takes triangles in the order in which they are to be seen and draws them in as few pieces as it can. Everything that
// is visible goes through here: sprites, texts, interface, particles.
class Painter {
public:
    virtual ~Painter() = default;

    // The size of the picture in pixels.
    virtual Vector2 Size() const = 0;
    // None: a plain white texture. Indices come in threes; quads as 0-1-2 and 2-3-0 are drawn fastest. Coordinates
    // beyond 0 to 1 repeat the texture.
    virtual void Draw(const Texture* texture, std::span<const ScreenVertex> vertices,
                      std::span<const std::uint32_t> indices, Blend blend = Blend::Normal) = 0;
    // Takes over a texture that will be drawn soon, or a part of it as large as there is room for; otherwise that
    // happens when it is first drawn. Takes the bytes that it sends from the room. True once it is done.
    virtual bool TakeIn(const Texture& /*texture*/, std::int64_t& /*room*/) { return true; }
    // What is drawn from now on shows inside this rectangle only; none: everywhere. See ClipScope.
    virtual void SetClip(const std::optional<Rect>& clip) = 0;
    virtual const std::optional<Rect>& Clip() const = 0;
    // Fills everything inside the clip with one colour.
    virtual void Clear(const Color& color) = 0;
};

// While it lives, things show only inside its rectangle, and only where they would have shown without it.
class ClipScope {
public:
    ClipScope(Painter& painter, const Rect& rect);
    ClipScope(const ClipScope&) = delete;
    ClipScope& operator=(const ClipScope&) = delete;
    ~ClipScope() { _painter.SetClip(_before); }

private:
    Painter& _painter;
    std::optional<Rect> _before;
};

}  // namespace Engine
