#pragma once

#include <functional>
#include <memory>
#include <vector>

#include "engine/render/Texture.h"

struct SDL_Rect;
struct SDL_Renderer;
struct SDL_Texture;

namespace Engine {

// Brings textures to an SDL renderer: small ones side by side on shared pages, so that much is drawn in one piece,
// large ones alone.
class Atlas {
public:
    // Before a part of a page changes or goes, `settle` draws what is still waiting for it.
    using Settle = std::function<void(SDL_Texture* page, const SDL_Rect& area)>;
    // The pixels of readable pages can be asked for.
    Atlas(SDL_Renderer* renderer, std::uint32_t pixelFormat, bool isReadable, Settle settle);
    Atlas(const Atlas&) = delete;
    Atlas& operator=(const Atlas&) = delete;
    ~Atlas();

    // Where a texture lies: its upper left corner on a page, in pixels.
    struct Place {
        SDL_Texture* page = nullptr;
        int x = 0, y = 0;
        int pageWidth = 0, pageHeight = 0;
        bool isAlone = false;
    };
    // Up to date; without a page when there is nothing to draw or the renderer refuses it.
    Place Find(const Texture& texture);
    // Brings a texture there, or only some of its rows if there isn't room for more; then it is to be called again.
    bool TakeIn(const Texture& texture, std::int64_t& room);

    // Pages that nobody needs any more go little by little.
    void NextFrame();

    // What the page takes on which a picture of this size lies.
    static std::size_t PageBytes(int width, int height);

    // How many pictures and areas were sent to the renderer.
    int Uploads() const;

private:
    struct State;
    struct Entry;

    // With its place on a page, if there is one for it.
    Entry& EntryOf(const Texture& texture);

    // Entries outlive the atlas when their textures do.
    std::shared_ptr<State> _state;
};

}  // namespace Engine
