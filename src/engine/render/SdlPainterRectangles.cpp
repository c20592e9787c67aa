#include <algorithm>

#include "engine/render/SdlPainterParts.h"

namespace Engine {

namespace {

// Up to this scale nobody sees that a picture is cut within one of its pixels.
constexpr float kLargestFreeScale = 2;

// Leaves of a side what lies on the screen, from 0 to an end: the software renderer would scale all of the picture.
// Much enlarged, it is cut where its pixels begin.
void CutAtEdge(float& from, float& to, float& u, float& v, int pixels, float end) {
    if (from >= 0 && to <= end) return;
    const float first = u * static_cast<float>(pixels), scale = (to - from) / (v * static_cast<float>(pixels) - first);
    float a = std::max(from, 0.0f), b = std::min(to, end);
    float start = first + (a - from) / scale, stop = first + (b - from) / scale;
    if (std::abs(scale) > kLargestFreeScale) {
        start = scale > 0 ? std::floor(start) : std::ceil(start);
        stop = scale > 0 ? std::ceil(stop) : std::floor(stop);
        a = std::max(from, Rounded(from + (start - first) * scale));
        b = std::min(to, Rounded(from + (stop - first) * scale));
    }
    from = a, to = b, u = start / static_cast<float>(pixels), v = stop / static_cast<float>(pixels);
}

}  // namespace

void SdlPainter::Tiles(const Upright& box) {
    if (box.x1 <= _shown.x || box.x0 >= _shown.x + _shown.width || box.y1 <= _shown.y ||
        box.y0 >= _shown.y + _shown.height) {
        return;
    }
    // The shares of a side at which tiles begin, from the first to the last that can be seen.
    const auto cuts = [](float from, float to, float u, float v, float shownFrom, float shownTo) {
        std::vector<float> shares{0};
        const float low = std::min(u, v), high = std::max(u, v);
        if (low < -1e-4f || high > 1 + 1e-4f) {
            const float seenFrom = std::max((shownFrom - from) / (to - from), 0.0f);
            const float seenTo = std::min((shownTo - from) / (to - from), 1.0f);
            const float a = std::lerp(u, v, seenFrom), b = std::lerp(u, v, seenTo);
            const float first = std::floor(std::min(a, b)), last = std::ceil(std::max(a, b));
            // Counted, since far out the next whole number is the same one.
            const int lines = last - first < kMostTiles ? static_cast<int>(last - first) : -1;
            for (int i = 0; i <= lines; ++i) {
                const float share = (first + static_cast<float>(i) - u) / (v - u);
                if (share > 1e-5f && share < 1 - 1e-5f) shares.push_back(share);
            }
            std::ranges::sort(shares);
        }
        shares.push_back(1);
        return shares;
    };
    const bool repeated = _place.page && (std::min(box.u0, box.u1) < -1e-4f || std::max(box.u0, box.u1) > 1 + 1e-4f ||
                                          std::min(box.v0, box.v1) < -1e-4f || std::max(box.v0, box.v1) > 1 + 1e-4f);
    if (!repeated) {
        Strips(box);
        return;
    }
    const auto columns = cuts(box.x0, box.x1, box.u0, box.u1, _shown.x, _shown.x + _shown.width);
    const auto rows = cuts(box.y0, box.y1, box.v0, box.v1, _shown.y, _shown.y + _shown.height);
    if (static_cast<float>(rows.size() * columns.size()) > kMostTiles) return;
    for (std::size_t row = 0; row + 1 < rows.size(); ++row) {
        for (std::size_t column = 0; column + 1 < columns.size(); ++column) {
            Upright tile = box.Part(columns[column], rows[row], columns[column + 1], rows[row + 1]);
            const float u = std::floor((tile.u0 + tile.u1) / 2), v = std::floor((tile.v0 + tile.v1) / 2);
            tile.u0 = std::clamp(tile.u0 - u, 0.0f, 1.0f);
            tile.u1 = std::clamp(tile.u1 - u, 0.0f, 1.0f);
            tile.v0 = std::clamp(tile.v0 - v, 0.0f, 1.0f);
            tile.v1 = std::clamp(tile.v1 - v, 0.0f, 1.0f);
            Strips(tile);
        }
    }
}

void SdlPainter::Strips(const Upright& box) {
    if (!_software || box.IsPlain()) {
        Emit(box);
        return;
    }
    const auto distance = [&](int a, int b) {
        const Color32 &c = box.colors[a], &d = box.colors[b];
        return std::max({std::abs(c.r - d.r), std::abs(c.g - d.g), std::abs(c.b - d.b), std::abs(c.a - d.a)});
    };
    // As many as the eye needs and the size allows.
    const auto count = [](int distance, float pixels) {
        return std::clamp(static_cast<int>(std::min((distance + 5) / 6.0f, pixels / 4)), 1, 40);
    };
    const int rows = count(std::max(distance(0, 3), distance(1, 2)), box.y1 - box.y0);
    const int columns = count(std::max(distance(0, 1), distance(3, 2)), box.x1 - box.x0);
    // A textured strip begins at a whole pixel of the picture, since only such are copied.
    const auto share = [&](int index, int of, float texturePixels) {
        const float plain = static_cast<float>(index) / static_cast<float>(of);
        return _place.page && texturePixels >= 1 ? Rounded(plain * texturePixels) / texturePixels : plain;
    };
    const float width = Rounded(std::abs(box.u1 - box.u0) * static_cast<float>(_pictureWidth));
    const float height = Rounded(std::abs(box.v1 - box.v0) * static_cast<float>(_pictureHeight));
    for (int row = 0; row < rows; ++row) {
        const float top = share(row, rows, height), bottom = share(row + 1, rows, height);
        for (int column = 0; column < columns; ++column) {
            const float left = share(column, columns, width), right = share(column + 1, columns, width);
            if (left == right || top == bottom) continue;
            Upright strip = box.Part(left, top, right, bottom);
            const Color mean = (Color(strip.colors[0]) + strip.colors[1] + strip.colors[2] + strip.colors[3]) * 0.25f;
            std::ranges::fill(strip.colors, Color32(mean));
            Emit(strip);
        }
    }
}

void SdlPainter::Emit(const Upright& box) {
    float x0 = Rounded(box.x0), y0 = Rounded(box.y0), x1 = Rounded(box.x1), y1 = Rounded(box.y1);
    if (x0 >= x1 || y0 >= y1) return;
    float u0 = box.u0, v0 = box.v0, u1 = box.u1, v1 = box.v1;
    if (_software && _place.page) {
        CutAtEdge(x0, x1, u0, u1, _pictureWidth, _size.x);
        CutAtEdge(y0, y1, v0, v1, _pictureHeight, _size.y);
        if (x0 >= x1 || y0 >= y1) return;
    }
    // Far beyond the picture's edge: only what is near it.
    if (x0 < -kFarAway || y0 < -kFarAway || x1 > kFarAway || y1 > kFarAway) {
        const auto trim = [](float& from, float& to, float& u, float& v, float low, float high) {
            const float a = std::max(from, low), b = std::min(to, high), length = to - from;
            const float start = std::lerp(u, v, (a - from) / length), end = std::lerp(u, v, (b - from) / length);
            from = a, to = b, u = start, v = end;
        };
        trim(x0, x1, u0, u1, _shown.x, _shown.x + _shown.width);
        trim(y0, y1, v0, v1, _shown.y, _shown.y + _shown.height);
    }
    const auto onPage = [](float share, int first, int length) {
        return static_cast<float>(first) + std::clamp(share, 0.0f, 1.0f) * static_cast<float>(length);
    };
    if (_software) {
        const auto between = [](float left, float top, float right, float bottom) {
            return SDL_Rect{static_cast<int>(left), static_cast<int>(top), static_cast<int>(right - left),
                            static_cast<int>(bottom - top)};
        };
        // Only whole pixels are copied; of less than one, that one.
        const auto toPixels = [&](float& from, float& to, int first, int length) {
            from = onPage(from, first, length);
            to = onPage(to, first, length);
            const float pixel = std::min(std::floor(std::min(from, to)), static_cast<float>(first + length - 1));
            from = Rounded(from);
            to = Rounded(to);
            if (from == to) from = pixel, to = pixel + 1;
        };
        if (_place.page) {
            toPixels(u0, u1, _place.x, _pictureWidth);
            toPixels(v0, v1, _place.y, _pictureHeight);
        }
        const SDL_Rect part = _place.page ? between(u0, v0, u1, v1) : SDL_Rect{};
        return EmitDirect(part, between(x0, y0, x1, y1), box.colors[0]);
    }
    // Much enlarged, a picture beside others ends before its clear rim, which would shine in.
    const auto keepOff = [&](float pixels, float& from, float& to, int length) {
        const float side = static_cast<float>(length), rim = 0.5f / side;
        if (_place.isAlone || pixels <= kLargestFreeScale * std::abs(to - from) * side) return;
        from = std::clamp(from, rim, 1 - rim);
        to = std::clamp(to, rim, 1 - rim);
    };
    if (_place.page) {
        keepOff(x1 - x0, u0, u1, _pictureWidth);
        keepOff(y1 - y0, v0, v1, _pictureHeight);
    }
    const auto first = static_cast<int>(_vertices.size() - _firstVertex);
    const auto add = [&](float x, float y, const Color32& c, float u, float v) {
        if (_place.page) {
            u = onPage(u, _place.x, _pictureWidth) / static_cast<float>(_place.pageWidth);
            v = onPage(v, _place.y, _pictureHeight) / static_cast<float>(_place.pageHeight);
        }
        _vertices.push_back({{x, y}, {c.r, c.g, c.b, c.a}, {u, v}});
    };
    add(x0, y0, box.colors[0], u0, v0);
    add(x1, y0, box.colors[1], u1, v0);
    add(x1, y1, box.colors[2], u1, v1);
    add(x0, y1, box.colors[3], u0, v1);
    for (const int corner : {0, 1, 2, 2, 3, 0}) _indices.push_back(first + corner);
}

void SdlPainter::EmitDirect(const SDL_Rect& part, const SDL_Rect& target, const Color32& color) {
    const SDL_Rect shown = Shown();
    SDL_Rect seen;
    if (!SDL_IntersectRect(&target, &shown, &seen)) return;
    EndBatch();
    _steps.push_back({Step::Direct{_place.page, part, target, seen, color, _blend}});
}

}  // namespace Engine
