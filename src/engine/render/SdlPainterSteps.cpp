#include <SDL2/SDL_surface.h>

#include <cmath>
#include <numbers>

#include "engine/render/Blending.h"
#include "engine/render/ScaledCopies.h"
#include "engine/render/SdlPainterParts.h"

namespace Engine {
namespace {

// By SDL itself, where the memory is out of reach.
struct Copy {
    SDL_Texture* texture;
    SDL_Rect part;
    SDL_FRect target;
    Color32 color;
    Blend blend;
    double angle = 0;
    bool isMirrored = false;

    void Do(SDL_Renderer* renderer) const {
        SDL_SetTextureBlendMode(texture, kBlendModes[static_cast<int>(blend)]);
        SDL_SetTextureColorMod(texture, color.r, color.g, color.b);
        SDL_SetTextureAlphaMod(texture, color.a);
        SDL_RenderCopyExF(renderer, texture, &part, &target, angle, nullptr,
                          isMirrored ? SDL_FLIP_VERTICAL : SDL_FLIP_NONE);
        SDL_SetTextureColorMod(texture, 255, 255, 255);
        SDL_SetTextureAlphaMod(texture, 255);
    }
};

}  // namespace

void SdlPainter::Step::Do(const Direct& d, const SdlPainter& painter) const {
    if (const SDL_Surface* const memory = painter.Memory()) return d.Put({&d.seen, 1}, *memory, painter);
    if (!d.page) {
        SDL_Renderer* const renderer = painter._renderer;
        SDL_SetRenderDrawBlendMode(renderer, SDL_BLENDMODE_BLEND);
        SDL_SetRenderDrawColor(renderer, d.color.r, d.color.g, d.color.b, d.color.a);
        SDL_RenderFillRect(renderer, &d.seen);
        return;
    }
    const Direct::Source source = d.Find(painter);
    if (!source.texture) return;
    const SDL_FRect seen{static_cast<float>(d.seen.x), static_cast<float>(d.seen.y), static_cast<float>(d.seen.w),
                         static_cast<float>(d.seen.h)};
    Copy{source.texture, source.Of(d.seen), seen, d.color, d.blend}.Do(painter._renderer);
}

void SdlPainter::Step::Do(const Turned& t, const SdlPainter& painter) const {
    if (const SDL_Surface* const memory = painter.Memory()) return t.Put({&t.seen, 1}, *memory, painter);
    const Vector2 middle = t.corner + (t.across + t.down) * 0.5f;
    const float width = t.across.Length(), height = t.down.Length();
    const SDL_FRect target{middle.x - width / 2, middle.y - height / 2, width, height};
    const double angle = std::atan2(t.across.y, t.across.x) * 180 / std::numbers::pi;
    const bool isMirrored = t.across.x * t.down.y - t.across.y * t.down.x < 0;
    Copy{t.page, t.part, target, t.color, t.blend, angle, isMirrored}.Do(painter._renderer);
}

void SdlPainter::Step::Turned::Put(std::span<const SDL_Rect> areas, const SDL_Surface& memory,
                                   const SdlPainter& painter) const {
    SDL_RenderFlush(painter._renderer);
    const double area = double{across.x} * down.y - double{across.y} * down.x;
    const double x = part.w / area, y = part.h / area;
    Slant slant{0, 0, down.y * x, -across.y * y, -down.x * x, across.x * y};
    slant.originX = -(corner.x * slant.rightX + corner.y * slant.downX);
    slant.originY = -(corner.x * slant.rightY + corner.y * slant.downY);
    void* pixels = nullptr;
    int pitch = 0;
    if (SDL_LockTexture(page, &part, &pixels, &pitch) != 0) return;
    for (const SDL_Rect& place : areas) {
        BlendSlanted({pixels, pitch, part.w, part.h}, slant, memory, place, color, blend);
    }
    SDL_UnlockTexture(page);
}

SdlPainter::Step::Direct::Source SdlPainter::Step::Direct::Find(const SdlPainter& painter) const {
    if (!IsScaled()) return {page, part.x - target.x, part.y - target.y};
    return {painter._copies->Find(page, part, target.w, target.h), -target.x, -target.y};
}

void SdlPainter::Step::Direct::Put(std::span<const SDL_Rect> areas, const SDL_Surface& memory,
                                   const SdlPainter& painter) const {
    SDL_RenderFlush(painter._renderer);
    if (!page) {
        for (const SDL_Rect& area : areas) BlendColor(memory, area, color);
        return;
    }
    const Source source = Find(painter);
    if (!source.texture) return;
    for (const SDL_Rect& area : areas) {
        const SDL_Rect from = source.Of(area);
        void* pixels = nullptr;
        int pitch = 0;
        if (SDL_LockTexture(source.texture, &from, &pixels, &pitch) != 0) return;
        BlendPicture(pixels, pitch, memory, area, color, blend);
        SDL_UnlockTexture(source.texture);
    }
}

}  // namespace Engine
