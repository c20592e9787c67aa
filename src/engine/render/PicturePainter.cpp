#include "engine/render/PicturePainter.h"

#include <SDL2/SDL_render.h>

#include <algorithm>

#include "engine/render/PictureMemory.h"

namespace Engine {

namespace {

SDL_Surface* MakeSurface(int width, int height) {
    SdlPainter::Prepare();
    const PictureMemory::Lasting lasting;
    return SDL_CreateRGBSurfaceWithFormat(0, std::clamp(width, 1, 16384), std::clamp(height, 1, 16384), 32,
                                          SDL_PIXELFORMAT_XBGR8888);
}

}  // namespace

PicturePainter::PicturePainter(int width, int height) : PicturePainter(MakeSurface(width, height)) {}

PicturePainter::PicturePainter(SDL_Surface* surface)
    : SdlPainter(surface ? SDL_CreateSoftwareRenderer(surface) : nullptr, surface), _surface(surface) {
    SetWaits(true);
}

PicturePainter::~PicturePainter() {
    Close();
    SDL_FreeSurface(_surface);
}

void PicturePainter::Finish() {
    Flush();
    SDL_RenderFlush(Renderer());
}

Pixels PicturePainter::Read() {
    Finish();
    Pixels pixels(_surface->w, _surface->h);
    for (int y = 0; y < _surface->h; ++y) {
        const auto* from = static_cast<const std::uint8_t*>(_surface->pixels) + std::ptrdiff_t(y) * _surface->pitch;
        std::uint8_t* to = pixels.At(0, y);
        std::copy(from, from + 4 * std::size_t(_surface->w), to);
        for (int x = 0; x < _surface->w; ++x) to[4 * x + 3] = 255;
    }
    return pixels;
}

}  // namespace Engine
