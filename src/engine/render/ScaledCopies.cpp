#include "engine/render/ScaledCopies.h"

#include <SDL2/SDL_render.h>

#include <algorithm>
#include <cstdlib>
#include <utility>

#include "engine/render/PictureMemory.h"

namespace Engine {
namespace {

// What moves nearer is drawn in a new size each time, and a body in a new picture every few frames.
constexpr int kFramesBefore = 1, kFramesKept = 6;
constexpr int kSmallest = 1 << 10;  // pixels
constexpr std::int64_t kMostBytes = 32 << 20;
// One that is kept costs somewhat more than a passing one.
constexpr std::int64_t kBytesPerFrame = 4 << 20;

// From right to left, and from below to above.
void TurnRound(const SDL_Surface& picture, bool across, bool down) {
    const auto row = [&](int y) {
        return reinterpret_cast<std::uint32_t*>(static_cast<std::uint8_t*>(picture.pixels) + y * picture.pitch);
    };
    for (int y = 0; across && y < picture.h; ++y) std::reverse(row(y), row(y) + picture.w);
    for (int y = 0; down && y < picture.h / 2; ++y) {
        std::swap_ranges(row(y), row(y) + picture.w, row(picture.h - 1 - y));
    }
}

}  // namespace

ScaledCopies::ScaledCopies(SDL_Renderer* renderer) : _renderer(renderer) {
    // Little is drawn larger than the screen, and new memory is slow.
    SDL_GetRendererOutputSize(renderer, &_passingWidth, &_passingHeight);
}

ScaledCopies::~ScaledCopies() {
    Drop([](const Key&, const Copy&) { return true; });
    if (_passing) SDL_DestroyTexture(_passing);
}

SDL_Texture* ScaledCopies::Find(SDL_Texture* page, const SDL_Rect& part, int width, int height) {
    const Key key{page, part.x, part.y, part.w, part.h, width, height};
    SDL_Texture* texture = nullptr;
    if (width * height >= kSmallest) {
        Copy& copy = _copies[key];
        if (copy.texture) {
            copy.lastFrame = _frame;
            return copy.texture;
        }
        if (std::exchange(copy.lastFrame, _frame) != _frame) ++copy.frames;
        const bool isWorthIt = copy.frames > kFramesBefore && _bytesInFrame < kBytesPerFrame;
        if (isWorthIt && _bytes + key.Bytes() <= kMostBytes) texture = copy.texture = Make(width, height);
        if (texture) {
            _bytes += key.Bytes();
            _bytesInFrame += key.Bytes();
        }
    }
    if (!texture) texture = Passing(width, height);
    if (texture) Scale(key, texture);
    return texture;
}

void ScaledCopies::Keep(SDL_Texture* page, const SDL_Rect& part, int width, int height) {
    const auto copy = _copies.find({page, part.x, part.y, part.w, part.h, width, height});
    if (copy != _copies.end()) copy->second.lastFrame = _frame;
}

SDL_Texture* ScaledCopies::Make(int width, int height) {
    const PictureMemory::Lasting lasting;
    return SDL_CreateTexture(_renderer, SDL_PIXELFORMAT_RGBA32, SDL_TEXTUREACCESS_STREAMING, width, height);
}

SDL_Texture* ScaledCopies::Passing(int width, int height) {
    if (!_passing || width > _passingWidth || height > _passingHeight) {
        if (_passing) SDL_DestroyTexture(_passing);
        _passingWidth = std::max(width, _passingWidth);
        _passingHeight = std::max(height, _passingHeight);
        _passing = Make(_passingWidth, _passingHeight);
    }
    return _passing;
}

void ScaledCopies::Scale(const Key& key, SDL_Texture* into) {
    const SDL_Rect part{std::min(key.x, key.x + key.partWidth), std::min(key.y, key.y + key.partHeight),
                        std::abs(key.partWidth), std::abs(key.partHeight)};
    const SDL_Rect whole{0, 0, key.width, key.height};
    SDL_Surface *from = nullptr, *to = nullptr;
    SDL_LockTextureToSurface(key.page, nullptr, &from);
    SDL_LockTextureToSurface(into, &whole, &to);
    if (from && to) {
        SDL_SoftStretchLinear(from, &part, to, nullptr);
        TurnRound(*to, key.partWidth < 0, key.partHeight < 0);
    }
    SDL_UnlockTexture(into);
    SDL_UnlockTexture(key.page);
}

void ScaledCopies::NextFrame() {
    ++_frame;
    _bytesInFrame = 0;
    Drop([this](const Key&, const Copy& copy) { return copy.lastFrame + kFramesKept < _frame; });
}

void ScaledCopies::Forget(SDL_Texture* page, const SDL_Rect& area) {
    Drop([&](const Key& key, const Copy&) {
        const auto meet = [](int from, int length, int otherFrom, int otherLength) {
            return std::min(from, from + length) < otherFrom + otherLength && otherFrom < std::max(from, from + length);
        };
        return key.page == page && meet(key.x, key.partWidth, area.x, area.w) &&
               meet(key.y, key.partHeight, area.y, area.h);
    });
}

template <class Chosen>
void ScaledCopies::Drop(Chosen chosen) {
    std::erase_if(_copies, [&](const auto& entry) {
        const auto& [key, copy] = entry;
        if (!chosen(key, copy)) return false;
        if (copy.texture) {
            _bytes -= key.Bytes();
            SDL_DestroyTexture(copy.texture);
        }
        return true;
    });
}

}  // namespace Engine
