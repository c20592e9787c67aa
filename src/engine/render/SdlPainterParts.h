#pragma once

#include <SDL2/SDL_render.h>

#include <algorithm>
#include <cmath>
#include <variant>

#include "engine/render/SdlPainter.h"

// What the files of the painter have in common.
namespace Engine {

inline constexpr SDL_BlendMode kBlendModes[] = {SDL_BLENDMODE_BLEND, SDL_BLENDMODE_ADD};

// What the renderer does next.
struct SdlPainter::Step {
    struct Triangles {
        SDL_Texture* page;
        SDL_BlendMode mode;
        std::size_t firstVertex, vertices, firstIndex, indices;
    };
    struct Direct {
        SDL_Texture* page;  // none: plain
        SDL_Rect part;      // turned round where its width or height is below 0
        SDL_Rect target, seen;
        Color32 color;
        Blend blend;

        // Where the picture lies in the size in which it is drawn.
        struct Source {
            SDL_Texture* texture;  // none when there is no memory for it
            int x, y;              // of what belongs at the screen's upper left

            SDL_Rect Of(const SDL_Rect& seen) const { return {x + seen.x, y + seen.y, seen.w, seen.h}; }
        };
        bool IsScaled() const { return page && (part.w != target.w || part.h != target.h); }
        Source Find(const SdlPainter& painter) const;
        // Only some parts of what is seen.
        void Put(std::span<const SDL_Rect> areas, const SDL_Surface& memory, const SdlPainter& painter) const;
    };
    // A picture that doesn't stand upright.
    struct Turned {
        SDL_Texture* page;
        SDL_Rect part, seen;
        Color32 color;
        Blend blend;
        // Its upper left corner on the screen, and from there to its upper right and lower left ones.
        Vector2 corner, across, down;

        void Put(std::span<const SDL_Rect> areas, const SDL_Surface& memory, const SdlPainter& painter) const;
    };
    struct Clip {
        SDL_Rect rect;
        bool isClipped;
    };
    struct Fill {
        Color32 color;
    };
    std::variant<Triangles, Direct, Turned, Clip, Fill> what;

    void Do(const Triangles& t, const SdlPainter& painter) const {
        if (t.page) {
            SDL_SetTextureBlendMode(t.page, t.mode);
        } else {
            SDL_SetRenderDrawBlendMode(painter._renderer, t.mode);
        }
        SDL_RenderGeometry(painter._renderer, t.page, &painter._vertices[t.firstVertex], static_cast<int>(t.vertices),
                           &painter._indices[t.firstIndex], static_cast<int>(t.indices));
    }
    void Do(const Direct& d, const SdlPainter& painter) const;
    void Do(const Turned& t, const SdlPainter& painter) const;
    void Do(const Clip& c, const SdlPainter& painter) const {
        SDL_RenderSetClipRect(painter._renderer, c.isClipped ? &c.rect : nullptr);
    }
    void Do(const Fill& f, const SdlPainter& painter) const {
        SDL_SetRenderDrawBlendMode(painter._renderer, SDL_BLENDMODE_NONE);
        SDL_SetRenderDrawColor(painter._renderer, f.color.r, f.color.g, f.color.b, f.color.a);
        SDL_RenderFillRect(painter._renderer, nullptr);
    }
};

// What a step shows, to compare it with those of the last frame. Nothing of it is seen where all is 0.
struct SdlPainter::Trace {
    std::uint64_t content;
    SDL_Rect seen;
};

// A corner in pixels from the upper left, the texture's v downwards.
struct SdlPainter::Corner {
    float x, y, u, v;
    float color[4];

    bool IsFinite() const { return std::isfinite(x) && std::isfinite(y) && std::isfinite(u) && std::isfinite(v); }
};

// A rectangle along the screen's axes, with one colour for each corner: upper left, upper right, lower right, lower
// left.
struct SdlPainter::Upright {
    float x0, y0, x1, y1;
    float u0, v0, u1, v1;
    Color32 colors[4];

    bool IsPlain() const { return colors[0] == colors[1] && colors[0] == colors[2] && colors[0] == colors[3]; }

    // The part between these shares of the width and height.
    Upright Part(float left, float top, float right, float bottom) const {
        const auto at = [&](float x, float y) {
            return Color32(LerpUnclamped(LerpUnclamped(Color(colors[0]), Color(colors[1]), x),
                                         LerpUnclamped(Color(colors[3]), Color(colors[2]), x), y));
        };
        Upright part{
            std::lerp(x0, x1, left),   std::lerp(y0, y1, top),    std::lerp(x0, x1, right),
            std::lerp(y0, y1, bottom), std::lerp(u0, u1, left),   std::lerp(v0, v1, top),
            std::lerp(u0, u1, right),  std::lerp(v0, v1, bottom), {colors[0], colors[1], colors[2], colors[3]}};
        if (!IsPlain()) {
            part.colors[0] = at(left, top);
            part.colors[1] = at(right, top);
            part.colors[2] = at(right, bottom);
            part.colors[3] = at(left, bottom);
        }
        return part;
    }
};

// Beyond this the software renderer's whole numbers are no longer safe.
inline constexpr float kFarAway = 8192;
// A texture that is repeated more often than this across one shape can't be made out any more.
inline constexpr float kMostTiles = 1 << 15;

// Of a clip. The renderer rounds in its own way, hence a rim.
inline SDL_Rect PartBetween(float left, float top, float right, float bottom, const SDL_Rect& clip) {
    constexpr float kRim = 2;
    const auto within = [](float at, int from, int length) {
        return static_cast<int>(std::clamp(at, static_cast<float>(from), static_cast<float>(from + length)));
    };
    const int x = within(std::floor(left) - kRim, clip.x, clip.w), y = within(std::floor(top) - kRim, clip.y, clip.h);
    return {x, y, within(std::ceil(right) + kRim, clip.x, clip.w) - x,
            within(std::ceil(bottom) + kRim, clip.y, clip.h) - y};
}

inline float Rounded(float value) { return std::floor(value + 0.5f); }

}  // namespace Engine
