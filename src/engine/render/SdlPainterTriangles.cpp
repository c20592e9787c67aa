#include <algorithm>
#include <vector>

#include "engine/render/SdlPainterParts.h"

namespace Engine {

namespace {

// Twice a triangle's area in pixels times the texture's longer side must stay below 2^29.
constexpr float kLargestProduct = 1 << 28;

// Keeps what lies on one side of a line across an axis. An edge is cut at the same point from both of its ends, so
// neighbours stay tight.
template <class Corner>
void CutOff(std::vector<Corner>& corners, float Corner::* axis, float line, bool keepAbove) {
    static thread_local std::vector<Corner> kept;
    kept.clear();
    const auto inside = [&](const Corner& c) { return keepAbove ? c.*axis >= line : c.*axis <= line; };
    for (std::size_t i = 0; i < corners.size(); ++i) {
        const Corner &from = corners[i], &to = corners[(i + 1) % corners.size()];
        if (inside(from)) kept.push_back(from);
        if (inside(from) == inside(to) || from.*axis == line || to.*axis == line) continue;
        const Corner &low = from.*axis < to.*axis ? from : to, &high = from.*axis < to.*axis ? to : from;
        const float t = (line - low.*axis) / (high.*axis - low.*axis);
        Corner cut{std::lerp(low.x, high.x, t),
                   std::lerp(low.y, high.y, t),
                   std::lerp(low.u, high.u, t),
                   std::lerp(low.v, high.v, t),
                   {}};
        for (int c = 0; c < 4; ++c) cut.color[c] = std::lerp(low.color[c], high.color[c], t);
        cut.*axis = line;
        kept.push_back(cut);
    }
    corners.swap(kept);
}

template <class Corner>
std::pair<float, float> Extent(std::span<const Corner> corners, float Corner::* axis) {
    const auto [low, high] = std::ranges::minmax(corners, {}, axis);
    return {low.*axis, high.*axis};
}

}  // namespace

void SdlPainter::Triangle(const ScreenVertex& a, const ScreenVertex& b, const ScreenVertex& c) {
    const auto corner = [&](const ScreenVertex& v) {
        return Corner{v.position.x,
                      _size.y - v.position.y,
                      v.uv.x,
                      1 - v.uv.y,
                      {float(v.color.r), float(v.color.g), float(v.color.b), float(v.color.a)}};
    };
    const Corner corners[] = {corner(a), corner(b), corner(c)};
    if (!std::ranges::all_of(corners, &Corner::IsFinite)) return;
    const auto [left, right] = Extent<Corner>(corners, &Corner::x);
    const auto [top, bottom] = Extent<Corner>(corners, &Corner::y);
    if (right <= _shown.x || left >= _shown.x + _shown.width || bottom <= _shown.y || top >= _shown.y + _shown.height) {
        return;
    }
    EmitRepeated(corners);
}

void SdlPainter::EmitRepeated(std::span<const Corner> corners) {
    const auto [left, right] = Extent(corners, &Corner::u);
    const auto [top, bottom] = Extent(corners, &Corner::v);
    if (!_place.page || (left >= -1e-4f && top >= -1e-4f && right <= 1 + 1e-4f && bottom <= 1 + 1e-4f) ||
        (right - left + 1) * (bottom - top + 1) > kMostTiles) {
        EmitCut(corners);
        return;
    }
    // Counted, since far out the next whole number is the same one.
    const auto tiles = [](float from, float to) { return static_cast<int>(std::ceil(to - std::floor(from))); };
    const int rows = tiles(top, bottom), columns = tiles(left, right);
    std::vector<Corner> row, tile;
    for (int i = 0; i < rows; ++i) {
        const float v = std::floor(top) + static_cast<float>(i);
        row.assign(corners.begin(), corners.end());
        CutOff(row, &Corner::v, v, true);
        CutOff(row, &Corner::v, v + 1, false);
        for (int j = 0; j < columns; ++j) {
            const float u = std::floor(left) + static_cast<float>(j);
            tile = row;
            CutOff(tile, &Corner::u, u, true);
            CutOff(tile, &Corner::u, u + 1, false);
            for (Corner& corner : tile) {
                corner.u -= u;
                corner.v -= v;
            }
            if (tile.size() >= 3) EmitCut(tile);
        }
    }
}

void SdlPainter::EmitCut(std::span<const Corner> corners) {
    if (!_software) {
        Emit(corners);
        return;
    }
    const auto [left, right] = Extent(corners, &Corner::x);
    const auto [top, bottom] = Extent(corners, &Corner::y);
    const float side = _place.page ? static_cast<float>(std::max(_place.pageWidth, _place.pageHeight)) : 256;
    const bool far = left < -kFarAway || top < -kFarAway || right > kFarAway || bottom > kFarAway;
    if (!far && 2 * (right - left) * (bottom - top) * side < kLargestProduct) {
        Emit(corners);
        return;
    }
    // Along lines that are the same for all triangles, so that neighbours stay tight.
    const float step = std::floor(std::sqrt(kLargestProduct / 2 / side));
    std::vector<Corner> row, piece;
    for (float y = std::floor(std::max(top, _shown.y) / step) * step; y < std::min(bottom, _shown.y + _shown.height);
         y += step) {
        row.assign(corners.begin(), corners.end());
        CutOff(row, &Corner::y, y, true);
        CutOff(row, &Corner::y, y + step, false);
        for (float x = std::floor(std::max(left, _shown.x) / step) * step; x < std::min(right, _shown.x + _shown.width);
             x += step) {
            piece = row;
            CutOff(piece, &Corner::x, x, true);
            CutOff(piece, &Corner::x, x + step, false);
            if (piece.size() >= 3) Emit(piece);
        }
    }
}

void SdlPainter::Emit(std::span<const Corner> corners) {
    const auto add = [&](const Corner& c) {
        const auto channel = [](float value) {
            return static_cast<std::uint8_t>(std::clamp(value + 0.5f, 0.0f, 255.0f));
        };
        SDL_Vertex vertex{
            {c.x, c.y}, {channel(c.color[0]), channel(c.color[1]), channel(c.color[2]), channel(c.color[3])}, {}};
        if (_place.page) {
            const auto map = [](float share, int first, int length, int side) {
                return (static_cast<float>(first) + std::clamp(share, 0.0f, 1.0f) * static_cast<float>(length)) /
                       static_cast<float>(side);
            };
            vertex.tex_coord = {map(c.u, _place.x, _pictureWidth, _place.pageWidth),
                                map(c.v, _place.y, _pictureHeight, _place.pageHeight)};
        }
        _indices.push_back(static_cast<int>(_vertices.size() - _firstVertex));
        _vertices.push_back(vertex);
    };
    // Each with corners of its own: two triangles that share corners may be taken for an upright rectangle.
    for (std::size_t i = 1; i + 1 < corners.size(); ++i) {
        add(corners[0]);
        add(corners[i]);
        add(corners[i + 1]);
    }
}

}  // namespace Engine
