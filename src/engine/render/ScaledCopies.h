#pragma once

#include <compare>
#include <cstdint>
#include <map>

struct SDL_Rect;
struct SDL_Renderer;
struct SDL_Texture;

namespace Engine {

// Pictures in the sizes in which they are drawn frame after frame, for SDL's software renderer: it would scale them
// each time, which takes longer than all the rest.
class ScaledCopies {
public:
    explicit ScaledCopies(SDL_Renderer* renderer);
    ScaledCopies(const ScaledCopies&) = delete;
    ScaledCopies& operator=(const ScaledCopies&) = delete;
    ~ScaledCopies();

    // A part of a page in this size; turned round where its own width or height is below 0. It begins in the texture's
    // upper left corner, and is gone at the next call if it wasn't worth keeping. None when there is no memory.
    SDL_Texture* Find(SDL_Texture* page, const SDL_Rect& part, int width, int height);
    // One that is still seen, though it isn't drawn anew.
    void Keep(SDL_Texture* page, const SDL_Rect& part, int width, int height);
    // Nothing that was found is needed any more. What wasn't for a while goes.
    void NextFrame();
    // That part of the page is about to change.
    void Forget(SDL_Texture* page, const SDL_Rect& area);

private:
    struct Key {
        SDL_Texture* page;
        int x, y, partWidth, partHeight, width, height;
        auto operator<=>(const Key&) const = default;
        std::int64_t Bytes() const { return std::int64_t(4) * width * height; }
    };
    struct Copy {
        SDL_Texture* texture = nullptr;
        std::int64_t lastFrame = 0;
        int frames = 0;  // in which it was asked for
    };

    SDL_Texture* Make(int width, int height);
    SDL_Texture* Passing(int width, int height);
    static void Scale(const Key& key, SDL_Texture* into);
    template <class Chosen>
    void Drop(Chosen chosen);

    SDL_Renderer* _renderer;
    std::map<Key, Copy> _copies;
    SDL_Texture* _passing = nullptr;  // for all that isn't kept
    int _passingWidth = 0, _passingHeight = 0;
    std::int64_t _frame = 0, _bytes = 0, _bytesInFrame = 0;
};

}  // namespace Engine
