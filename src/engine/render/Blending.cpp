/*
 * Draws pictures and plain colours straight into the memory of SDL surfaces with four bytes a
 * pixel, and brings one surface to the size of another. The blending functions pick a row function
 * once, by the target's channel order and whatever else matters to it, and then call it row by
 * row. Turned pictures are first sampled into a buffer, which goes through the same row functions.
 * Stretching mixes two rows, then neighbouring columns. Nothing is kept between calls, and the
 * drawing functions check neither format nor area, so callers have to ask CanBlend and stay within
 * the target.
 */
#include "engine/render/Blending.h"

#include <SDL2/SDL_surface.h>

#include <algorithm>
#include <array>
#include <bit>
#include <cmath>
#include <cstring>
#include <vector>

namespace Engine {
namespace {

// The masks below expect alpha, the fourth byte in memory, to be the highest byte of a 32-bit
// number, which holds only in this byte order.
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
    // Divides by 255 without a division: 128 * 255 = 32640 becomes 32768, times 257 is 8421376,
    // and shifted by 16 that is 128. The largest product, 65025, still fits into 16 bits with 128
    // added, but not once it is multiplied, so it is widened in between.
    return __builtin_convertvector(__builtin_convertvector(products + 128, Products) * 257 >> 16, Words);
}
Words AlphasOf(Words pixels) {
    return __builtin_shufflevector(pixels, pixels, 3, 3, 3, 3, 7, 7, 7, 7, 11, 11, 11, 11, 15, 15, 15, 15);
}
Bytes Swapped(Bytes pixels) {
    return __builtin_shufflevector(pixels, pixels, 2, 1, 0, 3, 6, 5, 4, 7, 10, 9, 8, 11, 14, 13, 12, 15);
}

// The pitch counts bytes, not pixels. Both offsets are widened before they are multiplied, so that
// they don't overflow an int.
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

// The colour must already be in the target's channel order, as Repeated leaves it, because the
// picture's pixels are swapped before they are multiplied.
template <bool kBlueFirst, bool kPlain, Blend kBlend>
Bytes Blended(Bytes from, Bytes to, Words color) {
    Words pixels = Widened(kBlueFirst ? Swapped(from) : from);
    if constexpr (!kPlain) pixels = By255(pixels * color);
    const Words alphas = AlphasOf(pixels), below = Widened(to);
    // The alphas are copied out by now, so 255 can take their place. Over a target alpha of 0, a
    // pixel with alpha 128 then leaves 255 * 128 / 255 = 128; without this line it would leave 128
    // * 128 / 255 = 64.
    pixels |= Words{0, 0, 0, 255, 0, 0, 0, 255, 0, 0, 0, 255, 0, 0, 0, 255};
    if constexpr (kBlend == Blend::Add) {
        // The sum can reach 510, so it is capped while it still has 16 bits; narrowing keeps just
        // the low byte.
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
    // Loads 16 bytes, or 4 for the single pixels at the end, and leaves the rest of the vector
    // zero. Only as many are copied back, so nothing behind the row changes.
    const auto blend = [&](std::size_t bytes) {
        Bytes above{}, below{};
        std::memcpy(&above, from, bytes);
        const auto halves = std::bit_cast<std::array<std::uint64_t, 2>>(above);
        // Clear pixels change nothing in either mode, and no tint can raise an alpha of 0.
        if (((halves[0] | halves[1]) & kAlphas) == 0) return;
        // Four opaque pixels replace what is below without reading it. A single pixel never comes
        // this way, since the three empty ones beside it have alpha 0; the general way gives it
        // the same result.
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
    // This part is the same for the whole row, so it is multiplied once. A channel of 200 with
    // alpha 128 over 100 gives (200 * 128 + 100 * 127) / 255 = 150.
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
    // Asked while the program runs, so that it also works on processors without AVX2. Both choices
    // run the same code and draw the same.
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

// Multiplying by the default colour changes nothing, so it gets the row functions that leave this
// step out.
template <bool kBlueFirst>
Row Choose(const Color32& color, Blend blend) {
    return color == Color32() ? Choose<kBlueFirst, true>(blend) : Choose<kBlueFirst, false>(blend);
}
Row RowFor(const SDL_Surface& to, const Color32& color, Blend blend) {
    return IsBlueFirst(to) ? Choose<true>(color, blend) : Choose<false>(color, blend);
}

// ---- Another size --------------------------------------------------------------------------------------------------

// Where a row or column lies in a picture of another size.
struct Between {
    int first;  // the nearest before it
    int share;  // of the next one, in 256ths
};
// Matches the middles of pixels: (at + 0.5) * from / to - 0.5, in 256ths. From 2 pixels to 4 the
// places are -64, 64, 192 and 320; kept within 0 and 256 they give first 0, 0, 0, 1 and share 0,
// 64, 192, 0. At the last pixel the share is therefore 0.
Between PlaceOf(int at, int to, int from) {
    const std::int64_t place = (std::int64_t(2) * at + 1) * from * 128 / to - 128;
    const auto inside = static_cast<int>(std::clamp<std::int64_t>(place, 0, std::int64_t(256) * (from - 1)));
    return {inside / 256, inside % 256};
}

// The weights add up to 256, so a sum is at most 255 * 256 = 65280 and fits into 16 bits. 100 and
// 200 with a share of 64 give 32000 >> 8 = 125.
Bytes Mixed(Bytes first, Bytes next, Words share) {
    return Narrowed((Widened(first) * (256 - share) + Widened(next) * share) >> 8);
}

struct FourColumns {
    int first[4];
    Words share;
};

// Rounded up to whole groups: 5 columns make 2 groups, whose three spare places repeat the fifth
// column. Stretch relies on this when it takes the very last entry for the rightmost column.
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
            // The right neighbour is read even if its share is 0, so the row must hold one pixel
            // more than the picture is wide.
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

// ---- Turned --------------------------------------------------------------------------------------------------------

// Along a row of the screen, in 65536ths of the picture's pixels. A place depends on nothing but its pixel, whichever
// part is drawn.
struct Walk {
    std::int64_t x, y, stepX, stepY;
};

// Leaves of a row what lies within a side of the picture, or no further than a pixel beside it.
void Narrow(std::int64_t start, std::int64_t step, int length, int& first, int& last) {
    // Solves start + pixel * step for both borders. The quotients may be too large for an int with
    // a tiny step, so they stay doubles until they are clamped.
    const auto low = static_cast<double>(-65536 - start),
               high = static_cast<double>(std::int64_t{length} * 65536 - start);
    // The place is the same for the whole row here, so either all of it remains or nothing, which
    // is first == last.
    if (step == 0) {
        if (low >= 0 || high <= 0) last = first;
        return;
    }
    const double a = low / static_cast<double>(step), b = high / static_cast<double>(step);
    // A negative step swaps the borders, hence min and max. Rounding outwards adds at worst a few
    // clear pixels. With start 0, step 131072 and length 10 the quotients are -0.5 and 5, so 0 to
    // 20 shrinks to 0 to 5.
    first = static_cast<int>(std::clamp<double>(std::floor(std::min(a, b)), first, last));
    last = static_cast<int>(std::clamp<double>(std::ceil(std::max(a, b)), first, last));
}

// Four neighbours on the screen, each from the four that are nearest to it in the picture.
Bytes Sampled(const PicturePart& picture, const Walk& walk, int first) {
    using Four = std::array<std::uint32_t, 4>;
    Four upperLeft, upperRight, lowerLeft, lowerRight;
    std::array<std::uint64_t, 4> across, down;
    const auto at = [&](std::int64_t x, std::int64_t y) {
        const std::int64_t column = std::clamp<std::int64_t>(x, 0, picture.width - 1);
        const std::int64_t row = std::clamp<std::int64_t>(y, 0, picture.height - 1);
        std::uint32_t pixel = 0;
        std::memcpy(&pixel, static_cast<const std::uint8_t*>(picture.pixels) + row * picture.pitch + 4 * column, 4);
        // Only alpha is removed. The colour of the nearest edge pixel stays, so that the edge
        // fades without turning dark.
        return x == column && y == row ? pixel : pixel & 0xFFFFFF;  // clear around it
    };
    for (std::size_t i = 0; i < 4; ++i) {
        const std::int64_t pixel = first + static_cast<int>(i);
        const std::int64_t placeX = walk.x + pixel * walk.stepX, placeY = walk.y + pixel * walk.stepY;
        // The shift rounds down for negative places too: -16384, a quarter of a pixel before
        // column 0, gives column -1 and below a share of 192 for column 0.
        const std::int64_t x = placeX >> 16, y = placeY >> 16;
        if (x >= 0 && y >= 0 && x + 1 < picture.width && y + 1 < picture.height) {
            const auto* const pixels = static_cast<const std::uint8_t*>(picture.pixels) + y * picture.pitch + 4 * x;
            std::memcpy(&upperLeft[i], pixels, 4);
            std::memcpy(&upperRight[i], pixels + 4, 4);
            std::memcpy(&lowerLeft[i], pixels + picture.pitch, 4);
            std::memcpy(&lowerRight[i], pixels + picture.pitch + 4, 4);
        } else {
            upperLeft[i] = at(x, y);
            upperRight[i] = at(x + 1, y);
            lowerLeft[i] = at(x, y + 1);
            lowerRight[i] = at(x + 1, y + 1);
        }
        constexpr std::uint64_t kEachChannel = 0x0001'0001'0001'0001;
        // Repeats the share for the four 16-bit channels of a pixel; it is below 256, so nothing
        // carries into the next one.
        across[i] = static_cast<std::uint64_t>(placeX >> 8 & 255) * kEachChannel;
        down[i] = static_cast<std::uint64_t>(placeY >> 8 & 255) * kEachChannel;
    }
    const auto bytes = [](const Four& four) { return std::bit_cast<Bytes>(four); };
    const Words shareAcross = std::bit_cast<Words>(across), shareDown = std::bit_cast<Words>(down);
    return Mixed(Mixed(bytes(upperLeft), bytes(upperRight), shareAcross),
                 Mixed(bytes(lowerLeft), bytes(lowerRight), shareAcross), shareDown);
}

}  // namespace

// Green has to be the second byte, with red and blue around it in either order. Surfaces that must
// be locked are refused, because pixels are written here without locking.
bool CanBlend(const SDL_Surface& target) {
    const SDL_PixelFormat& format = *target.format;
    return format.BytesPerPixel == 4 && format.Gshift == 8 && format.Rshift + format.Bshift == 16 &&
           format.Rshift % 16 == 0 && !SDL_MUSTLOCK(&target);
}

void BlendPicture(const void* pixels, int pitch, const SDL_Surface& to, const SDL_Rect& area, const Color32& color,
                  Blend blend) {
    const Row row = RowFor(to, color, blend);
    const auto* from = static_cast<const std::uint8_t*>(pixels);
    for (int y = 0; y < area.h; ++y, from += pitch) row(from, At(to, area.x, area.y + y), area.w, color);
}

void BlendSlanted(const PicturePart& picture, const Slant& slant, const SDL_Surface& to, const SDL_Rect& area,
                  const Color32& color, Blend blend) {
    const Row blendRow = RowFor(to, color, blend);
    const auto fixed = [](double pixels) { return std::llround(pixels * 65536); };
    // Sampled gives four pixels at a time, so up to three can land behind the end of the row.
    std::vector<std::uint8_t> pixels(std::size_t(4) * (area.w + 3));
    for (int y = area.y; y < area.y + area.h; ++y) {
        const double down = y + 0.5;
        // The middle of screen pixel 0 lies at 0.5, hence half of right; places in the picture
        // count from the middle of its first pixel, hence the - 0.5. With origin and down at 0, a
        // right of 1 gives 0, exactly the first pixel, and a right of 2 gives 0.5, halfway to the
        // second.
        const Walk walk{fixed(slant.originX + down * slant.downX + slant.rightX / 2 - 0.5),
                        fixed(slant.originY + down * slant.downY + slant.rightY / 2 - 0.5), fixed(slant.rightX),
                        fixed(slant.rightY)};
        int first = area.x, last = area.x + area.w;
        Narrow(walk.x, walk.stepX, picture.width, first, last);
        Narrow(walk.y, walk.stepY, picture.height, first, last);
        for (int x = first; x < last; x += 4) {
            const Bytes four = Sampled(picture, walk, x);
            std::memcpy(&pixels[std::size_t(4) * (x - first)], &four, 16);
        }
        blendRow(pixels.data(), At(to, first, y), last - first, color);
    }
}

void BlendColor(const SDL_Surface& to, const SDL_Rect& area, const Color32& color) {
    const Row row = IsBlueFirst(to) ? Fastest<BlendColorRow<true>>() : Fastest<BlendColorRow<false>>();
    for (int y = 0; y < area.h; ++y) row(nullptr, At(to, area.x, area.y + y), area.w, color);
}

void Stretch(const SDL_Surface& from, const SDL_Surface& to, const SDL_Rect& area) {
    // Without columns, front() and back() below would refer to nothing.
    if (SDL_RectEmpty(&area)) return;
    const std::vector<FourColumns> columns = ColumnsOf(area, to.w, from.w);
    // Only the columns that the area needs are mixed, up to the right neighbour of the last one.
    const int left = columns.front().first[0], end = std::min(columns.back().first[3] + 2, from.w);
    // Behind the last pixel stands one that nobody sees.
    std::vector<std::uint8_t> row(std::size_t(4) * (from.w + 1));
    for (int y = area.y; y < area.y + area.h; ++y) {
        const Between place = PlaceOf(y, to.h, from.h);
        // The last row counts as its own neighbour: it is read although its share is 0.
        const int next = std::min(place.first + 1, from.h - 1);
        MixRows(At(from, left, place.first), At(from, left, next), place.share, &row[std::size_t(4) * left],
                end - left);
        MixColumns(row.data(), columns, At(to, area.x, y), area.w);
    }
}

SDL_Rect ReachOf(const SDL_Rect& area, const SDL_Surface& from, const SDL_Surface& to) {
    // A pixel shines as far as the middle of its neighbours.
    const auto reach = [](int start, int length, int from, int to) {
        // Half a pixel of the source is added on each side, then one of the target for rounding.
        // From a width of 10 to 20, an area from 4 to 6 gives 7 - 1 = 6 and 13 + 1 = 14, so it
        // starts at 6 and is 8 wide.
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
