#pragma once

#include "engine/render/SdlPainter.h"

struct SDL_Surface;

namespace Engine {

// Draws into memory, without window or video driver: the same triangles give the same bytes every time, with all
// textures complete.
class PicturePainter final : public SdlPainter {
public:
    PicturePainter(int width, int height);
    ~PicturePainter() override;

    // Everything is on the picture that was drawn up to now.
    void Finish();
    // The picture, without transparency.
    Pixels Read();

private:
    explicit PicturePainter(SDL_Surface* surface);

    SDL_Surface* _surface;
};

}  // namespace Engine
