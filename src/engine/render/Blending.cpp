#include "engine/render/Blending.h"

#include <SDL2/SDL_surface.h>

#include <algorithm>
#include <array>
#include <bit>
#include <cstring>
#include <vector>

namespace Engine {
namespace {

static_assert(std::endian::native == std::endian::little);

// Nothing here hands such vectors to functions that are compiled for another processor.
#pragma clang diagnostic ignored "-Wpsabi"

// Four pixels at a time, in the order red, green, blue, alpha.
using Bytes = std::uint8_t __attribute__((vector_size(16)));
using Words = std::uint16_t __attribute__((vector_size(32)));
using Products = std::uint32_t __attribute__((vector_size(64)));

Words Widened(Bytes pixels) { return __builtin_convertvector(pixels, Words); }
Bytes Narrowed(Words channels) { return __builtin_convertvector(channels, Bytes); }
// Of products of two channels, rounded.
Words By255(Words products) {
    return __builtin_convertvector(__builtin_convertvector(products + 128, Products) * 257 >> 16, Words);
}
Words AlphasOf(Words pixels) {
    return __builtin_shufflevector(pixels, pixels, 3, 3, 3, 3, 7, 7, 7, 7, 11, 11, 11, 11, 15, 15, 15, 15);
}
Bytes Swapped(Bytes pixels) {
    return __builtin_shufflevector(pixels, pixels, 2, 1, 0, 3, 6, 5, 4, 7, 10, 9, 8, 11, 14, 13, 12, 15);
}

std::uint8_t* At(const SDL_Surface& surface, int x, int y) {
    return static_cast<std::uint8_t*>(surface.pixels) + std::ptrdiff_t(y) * surface.pitch + std::ptrdiff_t(4) * x;
}

bool IsBlueFirst(const SDL_Surface& surface) { return surface.format->Bshift == 0; }

template <bool kBlueFirst>
Bytes Repeated(const Color32& color) {
    const std::array<Color32, 4> four{color, color, color, color};
    const auto pixels = std::bit_cast<Bytes>(four);
    return kBlueFirst ? Swapped(pixels) : pixels;
}

template <bool kBlueFirst, bool kPlain, Blend kBlend>
Bytes Blended(Bytes from, Bytes to, Words color) {
    Words pixels = Widened(kBlueFirst ? Swapped(from) : from);
    if constexpr (!kPlain) pixels = By255(pixels * color);
    const Words alphas = AlphasOf(pixels), below = Widened(to);
    pixels |= Words{0, 0, 0, 255, 0, 0, 0, 255, 0, 0, 0, 255, 0, 0, 0, 255};
    if constexpr (kBlend == Blend::Add) {
        return Narrowed(__builtin_elementwise_min(below + By255(pixels * alphas), Words{} + 255));
    } else {
        return Narrowed(By255(pixels * alphas + below * (255 - alphas)));
    }
}

// Most of a picture is either clear or opaque.
template <bool kBlueFirst, bool kPlain, Blend kBlend>
void BlendRow(const std::uint8_t* from, std::uint8_t* to, int pixels, Color32 color) {
    constexpr std::uint64_t kAlphas = 0xFF000000'FF000000;
    const Words factors = Widened(Repeated<kBlueFirst>(color));
    const auto blend = [&](std::size_t bytes) {
        Bytes above{}, below{};
        std::memcpy(&above, from, bytes);
        const auto halves = std::bit_cast<std::array<std::uint64_t, 2>>(above);
        if (((halves[0] | halves[1]) & kAlphas) == 0) return;
        if (kPlain && kBlend == Blend::Normal && (halves[0] & halves[1] & kAlphas) == kAlphas) {
            below = kBlueFirst ? Swapped(above) : above;
        } else {
            std::memcpy(&below, to, bytes);
            below = Blended<kBlueFirst, kPlain, kBlend>(above, below, factors);
        }
        std::memcpy(to, &below, bytes);
    };
    for (; pixels >= 4; pixels -= 4, from += 16, to += 16) blend(16);
    for (; pixels > 0; --pixels, from += 4, to += 4) blend(4);
}

template <bool kBlueFirst>
void BlendColorRow(const std::uint8_t*, std::uint8_t* to, int pixels, Color32 color) {
    const Words above = Widened(Repeated<kBlueFirst>({color.r, color.g, color.b})) * color.a;
    const auto rest = static_cast<std::uint16_t>(255 - color.a);
    const auto blend = [&](std::size_t bytes) {
        Bytes below{};
        std::memcpy(&below, to, bytes);
        below = Narrowed(By255(above + Widened(below) * rest));
        std::memcpy(to, &below, bytes);
    };
    for (; pixels >= 4; pixels -= 4, to += 16) blend(16);
    for (; pixels > 0; --pixels, to += 4) blend(4);
}

using Row = void (*)(const std::uint8_t* from, std::uint8_t* to, int pixels, Color32 color);

#ifdef __x86_64__
// The same, compiled for processors that take all four pixels in one go.
template <Row kRow>
[[gnu::target("avx2")]] void Wide(const std::uint8_t* from, std::uint8_t* to, int pixels, Color32 color) {
    kRow(from, to, pixels, color);
}
template <Row kRow>
Row Fastest() {
    return __builtin_cpu_supports("avx2") ? Wide<kRow> : kRow;
}
#else
template <Row kRow>
Row Fastest() {
    return kRow;
}
#endif

template <bool kBlueFirst, bool kPlain>
Row Choose(Blend blend) {
    return blend == Blend::Add ? Fastest<BlendRow<kBlueFirst, kPlain, Blend::Add>>()
                               : Fastest<BlendRow<kBlueFirst, kPlain, Blend::Normal>>();
}

// ---- Another size --------------------------------------------------------------------------------------------------

// Where a row or column lies in a picture of another size.
struct Between {
    int first;  // the nearest before it
    int share;  // of the next one, in 256ths
};
Between PlaceOf(int at, int to, int from) {
    const std::int64_t place = (std::int64_t(2) * at + 1) * from * 128 / to - 128;
    const auto inside = static_cast<int>(std::clamp<std::int64_t>(place, 0, std::int64_t(256) * (from - 1)));
    return {inside / 256, inside % 256};
}

Bytes Mixed(Bytes first, Bytes next, Words share) {
    return Narrowed((Widened(first) * (256 - share) + Widened(next) * share) >> 8);
}

struct FourColumns {
    int first[4];
    Words share;
};

std::vector<FourColumns> ColumnsOf(const SDL_Rect& area, int to, int from) {
    std::vector<FourColumns> columns(static_cast<std::size_t>(area.w + 3) / 4);
    for (int x = 0; x < 4 * static_cast<int>(columns.size()); ++x) {
        FourColumns& four = columns[static_cast<std::size_t>(x / 4)];
        const Between place = PlaceOf(area.x + std::min(x, area.w - 1), to, from);
        four.first[x % 4] = place.first;
        for (int i = 0; i < 4; ++i) four.share[x % 4 * 4 + i] = static_cast<std::uint16_t>(place.share);
    }
    return columns;
}

void MixRows(const std::uint8_t* first, const std::uint8_t* next, int share, std::uint8_t* into, int pixels) {
    const auto mix = [&](std::size_t bytes) {
        Bytes a{}, b{};
        std::memcpy(&a, first, bytes);
        std::memcpy(&b, next, bytes);
        a = Mixed(a, b, Words{} + static_cast<std::uint16_t>(share));
        std::memcpy(into, &a, bytes);
        first += bytes, next += bytes, into += bytes;
    };
    for (; pixels >= 4; pixels -= 4) mix(16);
    for (; pixels > 0; --pixels) mix(4);
}

void MixColumns(const std::uint8_t* row, const std::vector<FourColumns>& columns, std::uint8_t* into, int pixels) {
    const auto mixed = [row](const FourColumns& four) {
        std::array<std::uint32_t, 4> first{}, next{};
        for (std::size_t i = 0; i < 4; ++i) {
            std::uint32_t pair[2];
            std::memcpy(pair, row + std::ptrdiff_t(4) * four.first[i], sizeof pair);
            first[i] = pair[0], next[i] = pair[1];
        }
        return Mixed(std::bit_cast<Bytes>(first), std::bit_cast<Bytes>(next), four.share);
    };
    for (const FourColumns& four : columns) {
        const Bytes bytes = mixed(four);
        if (pixels < 4) {
            std::memcpy(into, &bytes, std::size_t(4) * pixels);
            return;
        }
        std::memcpy(into, &bytes, 16);
        pixels -= 4, into += 16;
    }
}

}  // namespace

bool CanBlend(const SDL_Surface& target) {
    const SDL_PixelFormat& format = *target.format;
    return format.BytesPerPixel == 4 && format.Gshift == 8 && format.Rshift + format.Bshift == 16 &&
           format.Rshift % 16 == 0 && !SDL_MUSTLOCK(&target);
}

void BlendPicture(const void* pixels, int pitch, const SDL_Surface& to, const SDL_Rect& area, const Color32& color,
                  Blend blend) {
    const bool isPlain = color == Color32();
    const Row row = IsBlueFirst(to) ? (isPlain ? Choose<true, true>(blend) : Choose<true, false>(blend))
                                    : (isPlain ? Choose<false, true>(blend) : Choose<false, false>(blend));
    const auto* from = static_cast<const std::uint8_t*>(pixels);
    for (int y = 0; y < area.h; ++y, from += pitch) row(from, At(to, area.x, area.y + y), area.w, color);
}

void BlendColor(const SDL_Surface& to, const SDL_Rect& area, const Color32& color) {
    const Row row = IsBlueFirst(to) ? Fastest<BlendColorRow<true>>() : Fastest<BlendColorRow<false>>();
    for (int y = 0; y < area.h; ++y) row(nullptr, At(to, area.x, area.y + y), area.w, color);
}

void Stretch(const SDL_Surface& from, const SDL_Surface& to, const SDL_Rect& area) {
    if (SDL_RectEmpty(&area)) return;
    const std::vector<FourColumns> columns = ColumnsOf(area, to.w, from.w);
    const int left = columns.front().first[0], end = std::min(columns.back().first[3] + 2, from.w);
    // Behind the last pixel stands one that nobody sees.
    std::vector<std::uint8_t> row(std::size_t(4) * (from.w + 1));
    for (int y = area.y; y < area.y + area.h; ++y) {
        const Between place = PlaceOf(y, to.h, from.h);
        const int next = std::min(place.first + 1, from.h - 1);
        MixRows(At(from, left, place.first), At(from, left, next), place.share, &row[std::size_t(4) * left],
                end - left);
        MixColumns(row.data(), columns, At(to, area.x, y), area.w);
    }
}

SDL_Rect ReachOf(const SDL_Rect& area, const SDL_Surface& from, const SDL_Surface& to) {
    // A pixel shines as far as the middle of its neighbours.
    const auto reach = [](int start, int length, int from, int to) {
        const std::int64_t first = (std::int64_t(2) * start - 1) * to / (2 * from) - 1;
        const std::int64_t last = (std::int64_t(2) * (start + length) + 1) * to / (2 * from) + 1;
        const auto begin = static_cast<int>(std::clamp<std::int64_t>(first, 0, to));
        return std::pair(begin, static_cast<int>(std::clamp<std::int64_t>(last, begin, to)) - begin);
    };
    const auto [x, width] = reach(area.x, area.w, from.w, to.w);
    const auto [y, height] = reach(area.y, area.h, from.h, to.h);
    return {x, y, width, height};
}

}  // namespace Engine
