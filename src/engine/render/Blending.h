#pragma once

#include <cstdint>

#include "engine/math/Color.h"
#include "engine/render/Texture.h"

struct SDL_Rect;
struct SDL_Surface;

namespace Engine {

// What SDL's software renderer does most, in a fraction of the time.

// Whether these take such pixels.
bool CanBlend(const SDL_Surface& target);
// The area lies within the target. The picture's pixels begin with red; they are multiplied by the colour.
void BlendPicture(const void* pixels, int pitch, const SDL_Surface& to, const SDL_Rect& area, const Color32& color,
                  Blend blend);
// The same for a picture that is turned, slanted or of another size: a pixel of the target whose middle lies at (x, y)
// shows what is found at origin + x * right + y * down in the picture. Its edges are smooth.
struct Slant {
    double originX, originY, rightX, rightY, downX, downY;
};
struct PicturePart {
    const void* pixels;
    int pitch, width, height;
};
void BlendSlanted(const PicturePart& picture, const Slant& slant, const SDL_Surface& to, const SDL_Rect& area,
                  const Color32& color, Blend blend);
void BlendColor(const SDL_Surface& to, const SDL_Rect& area, const Color32& color);
// Fills an area of one surface with what lies there when all of another one is brought to its size. Both have the same
// format.
void Stretch(const SDL_Surface& from, const SDL_Surface& to, const SDL_Rect& area);
// Where an area of the first surface then shows.
SDL_Rect ReachOf(const SDL_Rect& area, const SDL_Surface& from, const SDL_Surface& to);

}  // namespace Engine
