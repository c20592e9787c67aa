#pragma once

#include <functional>
#include <memory>
#include <vector>

#include "engine/render/Texture.h"

struct SDL_Renderer;
struct SDL_Texture;

namespace Engine {

// Brings textures to an SDL renderer: small ones side by side on shared pages, so that much is drawn in one piece,
// large ones alone. All sides are powers of two, or the software renderer cuts its source rectangles a pixel short.
class Atlas {
public:
    // Before a page changes or goes, `settle` draws what is still waiting for it.
    Atlas(SDL_Renderer* renderer, std::uint32_t pixelFormat, std::function<void()> settle);
    Atlas(const Atlas&) = delete;
    Atlas& operator=(const Atlas&) = delete;
    ~Atlas();

    // Where a texture lies: its upper left corner on a page, in pixels.
    struct Place {
        SDL_Texture* page = nullptr;
        int x = 0, y = 0;
        int pageWidth = 0, pageHeight = 0;
    };
    // Up to date; without a page when there is nothing to draw or the renderer refuses it.
    Place Find(const Texture& texture);

    // How many pictures and areas were sent to the renderer.
    int Uploads() const;

private:
    struct State;
    struct Entry;

    // Entries outlive the atlas when their textures do.
    std::shared_ptr<State> _state;
};

}  // namespace Engine
