#include "engine/render/Blending.h"

#include <SDL2/SDL_surface.h>

#include <bit>
#include <cstring>

namespace Engine {
namespace {

static_assert(std::endian::native == std::endian::little);

// Two pixels at a time, in the order red, green, blue, alpha.
using Bytes = std::uint8_t __attribute__((vector_size(8)));
using Words = std::uint16_t __attribute__((vector_size(16)));
constexpr std::uint64_t kAlphas = 0xFF000000'FF000000;

Words Widened(std::uint64_t pixels) { return __builtin_convertvector(std::bit_cast<Bytes>(pixels), Words); }
std::uint64_t Narrowed(Words channels) {
    return std::bit_cast<std::uint64_t>(__builtin_convertvector(channels, Bytes));
}
// Of products of two channels, rounded.
Words By255(Words products) {
    products += 128;
    return (products + (products >> 8)) >> 8;
}
Words AlphasOf(Words pixels) { return __builtin_shufflevector(pixels, pixels, 3, 3, 3, 3, 7, 7, 7, 7); }
std::uint64_t Swapped(std::uint64_t pixels) {
    const auto bytes = std::bit_cast<Bytes>(pixels);
    return std::bit_cast<std::uint64_t>(__builtin_shufflevector(bytes, bytes, 2, 1, 0, 3, 6, 5, 4, 7));
}

std::uint8_t* At(const SDL_Surface& surface, int x, int y) {
    return static_cast<std::uint8_t*>(surface.pixels) + std::ptrdiff_t(y) * surface.pitch + std::ptrdiff_t(4) * x;
}

bool IsBlueFirst(const SDL_Surface& surface) { return surface.format->Bshift == 0; }

std::uint64_t Twice(const Color32& color) {
    return (color.r | color.g << 8 | color.b << 16 | std::uint64_t(color.a) << 24) * 0x1'0000'0001;
}

template <bool kBlueFirst, bool kPlain, Blend kBlend>
std::uint64_t Blended(std::uint64_t from, std::uint64_t to, Words color) {
    Words pixels = Widened(kBlueFirst ? Swapped(from) : from);
    if constexpr (!kPlain) pixels = By255(pixels * color);
    const Words alphas = AlphasOf(pixels), below = Widened(to);
    pixels |= Words{0, 0, 0, 255, 0, 0, 0, 255};
    if constexpr (kBlend == Blend::Add) {
        return Narrowed(__builtin_elementwise_min(below + By255(pixels * alphas), Words{} + 255));
    } else {
        return Narrowed(By255(pixels * alphas + below * (255 - alphas)));
    }
}

// Most of a picture is either clear or opaque.
template <bool kBlueFirst, bool kPlain, Blend kBlend>
void BlendRow(const std::uint8_t* from, std::uint8_t* to, int pixels, Words color) {
    const auto blend = [&](std::size_t bytes) {
        std::uint64_t above[2] = {}, below[2] = {};
        std::memcpy(above, from, bytes);
        if (((above[0] | above[1]) & kAlphas) == 0) return;
        if (kPlain && kBlend == Blend::Normal && (above[0] & above[1] & kAlphas) == kAlphas) {
            for (int i = 0; i < 2; ++i) below[i] = kBlueFirst ? Swapped(above[i]) : above[i];
        } else {
            std::memcpy(below, to, bytes);
            for (int i = 0; i < 2; ++i) below[i] = Blended<kBlueFirst, kPlain, kBlend>(above[i], below[i], color);
        }
        std::memcpy(to, below, bytes);
    };
    for (; pixels >= 4; pixels -= 4, from += 16, to += 16) blend(16);
    for (; pixels > 0; --pixels, from += 4, to += 4) blend(4);
}

using RowBlender = void (*)(const std::uint8_t* from, std::uint8_t* to, int pixels, Words color);

template <bool kBlueFirst, bool kPlain>
RowBlender Choose(Blend blend) {
    return blend == Blend::Add ? BlendRow<kBlueFirst, kPlain, Blend::Add> : BlendRow<kBlueFirst, kPlain, Blend::Normal>;
}

}  // namespace

bool CanBlend(const SDL_Surface& target) {
    const SDL_PixelFormat& format = *target.format;
    return format.BytesPerPixel == 4 && format.Gshift == 8 && format.Rshift + format.Bshift == 16 &&
           format.Rshift % 16 == 0 && !SDL_MUSTLOCK(&target);
}

void BlendPicture(const void* pixels, int pitch, const SDL_Surface& to, const SDL_Rect& area, const Color32& color,
                  Blend blend) {
    const bool isPlain = color == Color32(), blueFirst = IsBlueFirst(to);
    const RowBlender row = blueFirst ? (isPlain ? Choose<true, true>(blend) : Choose<true, false>(blend))
                                     : (isPlain ? Choose<false, true>(blend) : Choose<false, false>(blend));
    const std::uint64_t factors = Twice(color);
    const Words channels = Widened(blueFirst ? Swapped(factors) : factors);
    const auto* from = static_cast<const std::uint8_t*>(pixels);
    for (int y = 0; y < area.h; ++y, from += pitch) row(from, At(to, area.x, area.y + y), area.w, channels);
}

void BlendColor(const SDL_Surface& to, const SDL_Rect& area, const Color32& color) {
    const std::uint64_t pixels = Twice({color.r, color.g, color.b});
    const Words above = Widened(IsBlueFirst(to) ? Swapped(pixels) : pixels) * color.a;
    const auto rest = static_cast<std::uint16_t>(255 - color.a);
    for (int y = 0; y < area.h; ++y) {
        std::uint8_t* at = At(to, area.x, area.y + y);
        const auto blend = [&](std::size_t bytes) {
            std::uint64_t below = 0;
            std::memcpy(&below, at, bytes);
            below = Narrowed(By255(above + Widened(below) * rest));
            std::memcpy(at, &below, bytes);
        };
        int left = area.w;
        for (; left >= 2; left -= 2, at += 8) blend(8);
        if (left > 0) blend(4);
    }
}

}  // namespace Engine
