#include "engine/render/SdlPainter.h"

#include <SDL2/SDL_hints.h>
#include <SDL2/SDL_render.h>
#include <malloc.h>

#include <algorithm>
#include <array>
#include <cmath>
#include <numbers>
#include <variant>

#include "engine/core/Error.h"
#include "engine/render/PictureMemory.h"
#include "engine/render/ScaledCopies.h"

namespace Engine {

// What the renderer does next.
struct SdlPainter::Step {
    struct Triangles {
        SDL_Texture* page;
        SDL_BlendMode mode;
        std::size_t firstVertex, vertices, firstIndex, indices;
    };
    struct Copy {
        SDL_Texture* texture;
        SDL_BlendMode mode;
        Color32 color;
        SDL_Rect part;
        SDL_FRect target;
        double angle = 0;
        bool isMirrored = false;
    };
    struct Clip {
        SDL_Rect rect;
        bool isClipped;
    };
    struct Fill {
        Color32 color;
    };
    std::variant<Triangles, Copy, Clip, Fill> what;

    void Do(const Triangles& t, const SdlPainter& painter) const {
        if (t.page) {
            SDL_SetTextureBlendMode(t.page, t.mode);
        } else {
            SDL_SetRenderDrawBlendMode(painter._renderer, t.mode);
        }
        SDL_RenderGeometry(painter._renderer, t.page, &painter._vertices[t.firstVertex], static_cast<int>(t.vertices),
                           &painter._indices[t.firstIndex], static_cast<int>(t.indices));
    }
    void Do(const Copy& c, const SdlPainter& painter) const {
        SDL_SetTextureBlendMode(c.texture, c.mode);
        SDL_SetTextureColorMod(c.texture, c.color.r, c.color.g, c.color.b);
        SDL_SetTextureAlphaMod(c.texture, c.color.a);
        SDL_RenderCopyExF(painter._renderer, c.texture, &c.part, &c.target, c.angle, nullptr,
                          c.isMirrored ? SDL_FLIP_VERTICAL : SDL_FLIP_NONE);
        SDL_SetTextureColorMod(c.texture, 255, 255, 255);
        SDL_SetTextureAlphaMod(c.texture, 255);
    }
    void Do(const Clip& c, const SdlPainter& painter) const {
        SDL_RenderSetClipRect(painter._renderer, c.isClipped ? &c.rect : nullptr);
    }
    void Do(const Fill& f, const SdlPainter& painter) const {
        SDL_SetRenderDrawBlendMode(painter._renderer, SDL_BLENDMODE_NONE);
        SDL_SetRenderDrawColor(painter._renderer, f.color.r, f.color.g, f.color.b, f.color.a);
        SDL_RenderFillRect(painter._renderer, nullptr);
    }
};

// A corner in pixels from the upper left, the texture's v downwards.
struct SdlPainter::Corner {
    float x, y, u, v;
    float color[4];

    bool IsFinite() const { return std::isfinite(x) && std::isfinite(y) && std::isfinite(u) && std::isfinite(v); }
};

// A rectangle along the screen's axes, with one colour for each corner: upper left, upper right, lower right, lower
// left.
struct SdlPainter::Upright {
    float x0, y0, x1, y1;
    float u0, v0, u1, v1;
    Color32 colors[4];

    bool IsPlain() const { return colors[0] == colors[1] && colors[0] == colors[2] && colors[0] == colors[3]; }

    // The part between these shares of the width and height.
    Upright Part(float left, float top, float right, float bottom) const {
        const auto at = [&](float x, float y) {
            return Color32(LerpUnclamped(LerpUnclamped(Color(colors[0]), Color(colors[1]), x),
                                         LerpUnclamped(Color(colors[3]), Color(colors[2]), x), y));
        };
        Upright part{
            std::lerp(x0, x1, left),   std::lerp(y0, y1, top),    std::lerp(x0, x1, right),
            std::lerp(y0, y1, bottom), std::lerp(u0, u1, left),   std::lerp(v0, v1, top),
            std::lerp(u0, u1, right),  std::lerp(v0, v1, bottom), {colors[0], colors[1], colors[2], colors[3]}};
        if (!IsPlain()) {
            part.colors[0] = at(left, top);
            part.colors[1] = at(right, top);
            part.colors[2] = at(right, bottom);
            part.colors[3] = at(left, bottom);
        }
        return part;
    }
};

namespace {

// Twice a triangle's area in pixels times the texture's longer side must stay below 2^29.
constexpr float kLargestProduct = 1 << 28;
// Beyond this the software renderer's whole numbers are no longer safe.
constexpr float kFarAway = 8192;
// Turning a copy smoothly costs more than triangles; large pictures have edges that nobody looks at.
constexpr float kLargestTurned = 1 << 19;
// Up to this scale nobody sees that a picture is cut within one of its pixels.
constexpr float kLargestFreeScale = 2;
// A texture that is repeated more often than this across one shape can't be made out any more.
constexpr float kMostTiles = 1 << 15;

constexpr SDL_BlendMode kBlendModes[] = {SDL_BLENDMODE_BLEND, SDL_BLENDMODE_ADD};

bool Near(float a, float b, float tolerance) { return std::abs(a - b) <= tolerance; }
float Rounded(float value) { return std::floor(value + 0.5f); }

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

// The corners in a row when two triangles have an edge in common.
std::optional<std::array<std::uint32_t, 4>> QuadOf(std::span<const std::uint32_t, 6> i) {
    const auto first = i.first<3>(), second = i.last<3>();
    const auto isIn = [](std::uint32_t index, std::span<const std::uint32_t, 3> triangle) {
        return index == triangle[0] || index == triangle[1] || index == triangle[2];
    };
    int apart = -1;
    for (int corner = 0; corner < 3; ++corner) {
        if (isIn(first[corner], second)) continue;
        if (apart >= 0) return std::nullopt;
        apart = corner;
    }
    const auto other = std::ranges::find_if(second, [&](std::uint32_t index) { return !isIn(index, first); });
    if (apart < 0 || other == second.end()) return std::nullopt;
    return std::array{first[apart], first[(apart + 1) % 3], *other, first[(apart + 2) % 3]};
}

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

template <class Corner>
std::pair<float, float> Extent(std::span<const Corner> corners, float Corner::* axis) {
    const auto [low, high] = std::ranges::minmax(corners, {}, axis);
    return {low.*axis, high.*axis};
}

}  // namespace

ClipScope::ClipScope(Painter& painter, const Rect& rect) : _painter(painter), _before(painter.Clip()) {
    Vector2 min = rect.Min(), max = rect.Max();
    if (_before) {
        const Vector2 low = _before->Min(), high = _before->Max();
        min = {std::clamp(min.x, low.x, high.x), std::clamp(min.y, low.y, high.y)};
        max = {std::clamp(max.x, min.x, high.x), std::clamp(max.y, min.y, high.y)};
    }
    painter.SetClip(Rect::FromCorners(min, max));
}

// ---- Making --------------------------------------------------------------------------------------------------------

void SdlPainter::Prepare() {
    static const bool done = [] {
        SDL_SetHint(SDL_HINT_RENDER_SCALE_QUALITY, "1");
        SDL_SetHint(SDL_HINT_RENDER_BATCHING, "1");
        // What was read for a picture goes back to the system with it, whichever thread had it; small things stay.
        mallopt(M_MMAP_THRESHOLD, 1 << 20);
        mallopt(M_TRIM_THRESHOLD, 16 << 20);
        mallopt(M_ARENA_MAX, 1);
        PictureMemory::GiveToSdl();
        return true;
    }();
    static_cast<void>(done);
}

SdlPainter::SdlPainter(SDL_Renderer* renderer) : _renderer(renderer) {
    if (!renderer) throw Exception(std::string("nothing can be drawn: ") + SDL_GetError());
    SDL_RendererInfo info{};
    SDL_GetRendererInfo(renderer, &info);
    _software = info.flags & SDL_RENDERER_SOFTWARE;
    int width = 0, height = 0;
    SDL_GetRendererOutputSize(renderer, &width, &height);
    SetSize(width, height);
    if (_software) _copies = std::make_unique<ScaledCopies>(renderer);
    _atlas = std::make_unique<Atlas>(renderer, SDL_PIXELFORMAT_RGBA32, [this](SDL_Texture* page, const SDL_Rect& area) {
        Flush();
        if (_copies) _copies->Forget(page, area);
    });
}

SdlPainter::~SdlPainter() { Close(); }

void SdlPainter::Close() {
    if (!_renderer) return;
    Drop();
    _copies.reset();
    _atlas.reset();
    SDL_DestroyRenderer(std::exchange(_renderer, nullptr));
}

void SdlPainter::SetSize(int width, int height) {
    _size = {static_cast<float>(width), static_cast<float>(height)};
    SetClip(std::nullopt);
}

// ---- State ---------------------------------------------------------------------------------------------------------

void SdlPainter::Flush() {
    EndBatch();
    for (const Step& step : _steps) {
        std::visit([&](const auto& what) { step.Do(what, *this); }, step.what);
    }
    Drop();
}

void SdlPainter::EndBatch() {
    if (_firstVertex == _vertices.size()) return;
    _steps.push_back({Step::Triangles{_place.page, kBlendModes[static_cast<int>(_blend)], _firstVertex,
                                      _vertices.size() - _firstVertex, _firstIndex, _indices.size() - _firstIndex}});
    _firstVertex = _vertices.size();
    _firstIndex = _indices.size();
}

void SdlPainter::Drop() {
    _steps.clear();
    _vertices.clear();
    _indices.clear();
    _firstVertex = _firstIndex = 0;
}

void SdlPainter::Forget() {
    Drop();
    PassOnClip();
}

void SdlPainter::PassOnClip() {
    _steps.push_back({Step::Clip{{static_cast<int>(_shown.x), static_cast<int>(_shown.y),
                                  static_cast<int>(_shown.width), static_cast<int>(_shown.height)},
                                 _clip.has_value()}});
}

void SdlPainter::SetClip(const std::optional<Rect>& clip) {
    _clip = clip;
    Rect shown{0, 0, _size.x, _size.y};
    if (clip) {
        const float left = std::clamp(Rounded(clip->x), 0.0f, _size.x);
        const float right = std::clamp(Rounded(clip->x + clip->width), left, _size.x);
        const float top = std::clamp(Rounded(_size.y - clip->y - clip->height), 0.0f, _size.y);
        const float bottom = std::clamp(Rounded(_size.y - clip->y), top, _size.y);
        shown = {left, top, right - left, bottom - top};
    }
    if (shown == _shown) return;
    EndBatch();
    _shown = shown;
    PassOnClip();
}

void SdlPainter::Clear(const Color& color) {
    if (_shown.width <= 0 || _shown.height <= 0) return;
    EndBatch();
    if (_shown == Rect{0, 0, _size.x, _size.y}) {
        Forget();
        _atlas->NextFrame();
        if (_copies) _copies->NextFrame();
    }
    _steps.push_back({Step::Fill{color}});
}

// ---- Drawing -------------------------------------------------------------------------------------------------------

void SdlPainter::Draw(const Texture* texture, std::span<const ScreenVertex> vertices,
                      std::span<const std::uint32_t> indices, Blend blend) {
    if (indices.empty() || _shown.width <= 0 || _shown.height <= 0) return;
    Atlas::Place place;
    if (texture) {
        if (!_waits && texture->IsComing()) return;
        place = _atlas->Find(*texture);
        if (!place.page) return;
        _pictureWidth = texture->Width();
        _pictureHeight = texture->Height();
    }
    if (place.page != _place.page || blend != _blend) EndBatch();
    _place = place;
    _blend = blend;
    // One beside others has a clear rim, which shines in where it is enlarged.
    _isOpaque = !texture || (place.isAlone && texture->IsOpaque());

    const auto corner = [&](std::size_t i) -> const ScreenVertex& { return vertices[indices[i]]; };
    const auto known = [&](std::size_t first) {
        return first + 3 <= indices.size() &&
               std::ranges::all_of(indices.subspan(first, 3), [&](auto index) { return index < vertices.size(); });
    };
    for (std::size_t i = 0; i + 3 <= indices.size(); i += 3) {
        if (!known(i)) continue;
        if (const auto quad = known(i + 3) ? QuadOf(indices.subspan(i).first<6>()) : std::nullopt) {
            const auto [a, b, c, d] = *quad;
            if (DrawUpright(vertices[a], vertices[b], vertices[c], vertices[d]) ||
                (_software && DrawTurned({&vertices[a], &vertices[b], &vertices[c], &vertices[d]}))) {
                i += 3;
                continue;
            }
        }
        Triangle(corner(i), corner(i + 1), corner(i + 2));
    }
}

bool SdlPainter::DrawUpright(const ScreenVertex& a, const ScreenVertex& b, const ScreenVertex& c,
                             const ScreenVertex& d) {
    constexpr float kPixel = 1.0f / 32, kUv = 1e-5f;
    const auto upright = [&](const ScreenVertex& a, const ScreenVertex& b, const ScreenVertex& c,
                             const ScreenVertex& d) {
        return Near(a.position.x, b.position.x, kPixel) && Near(c.position.x, d.position.x, kPixel) &&
               Near(b.position.y, c.position.y, kPixel) && Near(a.position.y, d.position.y, kPixel) &&
               (!_place.page || (Near(a.uv.x, b.uv.x, kUv) && Near(c.uv.x, d.uv.x, kUv) && Near(b.uv.y, c.uv.y, kUv) &&
                                 Near(a.uv.y, d.uv.y, kUv)));
    };
    // The software renderer fills plain rectangles without adding.
    if (_software && !_place.page && _blend == Blend::Add) return false;
    // A quad may begin at any corner.
    const bool first = upright(a, b, c, d);
    if (!first && !upright(b, c, d, a)) return false;
    const ScreenVertex* v[] = {first ? &a : &b, first ? &b : &c, first ? &c : &d, first ? &d : &a};
    // From "two left, two right" to the screen's upper left, upper right, lower right, lower left.
    const bool flipX = v[1]->position.x > v[2]->position.x, flipY = v[1]->position.y < v[0]->position.y;
    const ScreenVertex* corners[] = {v[1], v[2], v[3], v[0]};
    if (flipX) {
        std::swap(corners[0], corners[1]);
        std::swap(corners[2], corners[3]);
    }
    if (flipY) {
        std::swap(corners[0], corners[3]);
        std::swap(corners[1], corners[2]);
    }
    const ScreenVertex &from = *corners[0], &to = *corners[2];
    Upright box{from.position.x,
                _size.y - from.position.y,
                to.position.x,
                _size.y - to.position.y,
                from.uv.x,
                1 - from.uv.y,
                to.uv.x,
                1 - to.uv.y,
                {from.color, corners[1]->color, to.color, corners[3]->color}};
    if (!std::isfinite(box.x0 + box.x1 + box.y0 + box.y1 + box.u0 + box.u1 + box.v0 + box.v1)) return true;
    // Lines keep a pixel of width wherever they lie.
    if (box.x1 - box.x0 >= 0.5f && Rounded(box.x0) == Rounded(box.x1)) box.x1 += 0.5f;
    if (box.y1 - box.y0 >= 0.5f && Rounded(box.y0) == Rounded(box.y1)) box.y1 += 0.5f;
    if (Covers(box)) Forget();
    Tiles(box);
    return true;
}

bool SdlPainter::Covers(const Upright& box) const {
    constexpr float kPixel = 1.0f / 32;
    return _isOpaque && _blend == Blend::Normal && box.IsPlain() && box.colors[0].a == 255 && box.x0 <= kPixel &&
           box.y0 <= kPixel && box.x1 >= _size.x - kPixel && box.y1 >= _size.y - kPixel &&
           _shown == Rect{0, 0, _size.x, _size.y};
}

bool SdlPainter::DrawTurned(const std::array<const ScreenVertex*, 4>& corners) {
    if (!_place.page) return false;
    const auto isFirst = [](const ScreenVertex* a, const ScreenVertex* b) {
        return a->uv.x - a->uv.y < b->uv.x - b->uv.y;  // towards the picture's upper left
    };
    const auto first = static_cast<std::size_t>(std::ranges::min_element(corners, isFirst) - corners.begin());
    const ScreenVertex& origin = *corners[first];
    const ScreenVertex *right = corners[(first + 1) % 4], *below = corners[(first + 3) % 4];
    if (right->uv.x <= origin.uv.x) std::swap(right, below);
    const ScreenVertex& last = *corners[(first + 2) % 4];
    const Rect part = Rect::FromCorners({origin.uv.x, last.uv.y}, {last.uv.x, origin.uv.y});
    const bool isWhole = right->uv == Vector2{last.uv.x, origin.uv.y} && below->uv == Vector2{origin.uv.x, last.uv.y} &&
                         part.x >= 0 && part.y >= 0 && part.x + part.width <= 1 && part.y + part.height <= 1;
    const bool isPlain =
        std::ranges::all_of(corners, [&](const auto* corner) { return corner->color == origin.color; });
    const Vector2 across = right->position - origin.position, down = below->position - origin.position;
    const float width = across.Length(), height = down.Length();
    const bool isRectangle = std::abs(across.x * down.x + across.y * down.y) <= 0.01f * width * height &&
                             (last.position - right->position - down).Length() < 0.1f;
    // Turned by a quarter and as large as it is, triangles are exact.
    const bool isTurned = std::min(std::abs(across.x), std::abs(across.y)) > 0.1f;
    const bool isScaled = !Near(width, part.width * static_cast<float>(_pictureWidth), 0.5f) ||
                          !Near(height, part.height * static_cast<float>(_pictureHeight), 0.5f);
    if (!isWhole || !isPlain || !isRectangle || (!isTurned && !isScaled) || width < 4 || height < 4 ||
        width * height > kLargestTurned) {
        return false;
    }

    EndBatch();
    const auto pixel = [](int from, float share, int length) {
        return from + static_cast<int>(Rounded(share * static_cast<float>(length)));
    };
    const int left = pixel(_place.x, part.x, _pictureWidth), top = pixel(_place.y, 1 - origin.uv.y, _pictureHeight);
    const SDL_Rect source{left, top, pixel(_place.x, last.uv.x, _pictureWidth) - left,
                          pixel(_place.y, 1 - last.uv.y, _pictureHeight) - top};
    if (source.w <= 0 || source.h <= 0) return false;
    const Vector2 middle = (origin.position + last.position) * 0.5f;
    const SDL_FRect target{middle.x - width / 2, _size.y - middle.y - height / 2, width, height};
    const double angle = -std::atan2(across.y, across.x) * 180 / std::numbers::pi;
    const bool mirrored = across.x * down.y - across.y * down.x > 0;
    _steps.push_back({Step::Copy{_place.page, kBlendModes[static_cast<int>(_blend)], origin.color, source, target,
                                 angle, mirrored}});
    return true;
}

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

// ---- Upright rectangles --------------------------------------------------------------------------------------------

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
            for (float line = first; last - first < kMostTiles && line <= last; ++line) {
                const float share = (line - u) / (v - u);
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
    if (_place.page) {
        const auto map = [&](float& from, float& to, int first, int length) {
            const auto start = static_cast<float>(first), size = static_cast<float>(length);
            from = start + from * size;
            to = start + to * size;
            if (!_software) return;
            // Only whole pixels are copied; of less than one, that one.
            const float pixel = std::min(std::floor(std::min(from, to)), start + size - 1);
            from = Rounded(from);
            to = Rounded(to);
            if (from == to) from = pixel, to = pixel + 1;
        };
        map(u0, u1, _place.x, _pictureWidth);
        map(v0, v1, _place.y, _pictureHeight);
        const auto between = [](float left, float top, float right, float bottom) {
            return SDL_Rect{static_cast<int>(left), static_cast<int>(top), static_cast<int>(right - left),
                            static_cast<int>(bottom - top)};
        };
        if (_copies && !_waits && EmitCopy(between(u0, v0, u1, v1), between(x0, y0, x1, y1), box.colors[0])) return;
        // The software renderer makes whole pixels of the first share and of the length, and drops the rest.
        const auto toShares = [rest = _software ? 0.1f : 0.0f](float& from, float& to, int side) {
            const auto length = static_cast<float>(side);
            to = std::clamp((to + (to > from ? rest : -rest)) / length, 0.0f, 1.0f);
            from = std::min((from + rest) / length, 1.0f);
        };
        toShares(u0, u1, _place.pageWidth);
        toShares(v0, v1, _place.pageHeight);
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
    const auto first = static_cast<int>(_vertices.size() - _firstVertex);
    const auto add = [&](float x, float y, const Color32& c, float u, float v) {
        _vertices.push_back({{x, y}, {c.r, c.g, c.b, c.a}, {u, v}});
    };
    add(x0, y0, box.colors[0], u0, v0);
    add(x1, y0, box.colors[1], u1, v0);
    add(x1, y1, box.colors[2], u1, v1);
    add(x0, y1, box.colors[3], u0, v1);
    for (const int corner : {0, 1, 2, 2, 3, 0}) _indices.push_back(first + corner);
}

bool SdlPainter::EmitCopy(const SDL_Rect& part, const SDL_Rect& target, const Color32& color) {
    SDL_Texture* const copy = _copies->Find(_place.page, part, target.w, target.h);
    if (!copy) return false;
    EndBatch();
    _steps.push_back({Step::Copy{copy,
                                 kBlendModes[static_cast<int>(_blend)],
                                 color,
                                 {0, 0, target.w, target.h},
                                 {static_cast<float>(target.x), static_cast<float>(target.y),
                                  static_cast<float>(target.w), static_cast<float>(target.h)}}});
    return true;
}

// ---- Triangles -----------------------------------------------------------------------------------------------------

void SdlPainter::EmitRepeated(std::span<const Corner> corners) {
    const auto [left, right] = Extent(corners, &Corner::u);
    const auto [top, bottom] = Extent(corners, &Corner::v);
    if (!_place.page || (left >= -1e-4f && top >= -1e-4f && right <= 1 + 1e-4f && bottom <= 1 + 1e-4f) ||
        (right - left + 1) * (bottom - top + 1) > kMostTiles) {
        EmitCut(corners);
        return;
    }
    std::vector<Corner> row, tile;
    for (float v = std::floor(top); v < bottom; ++v) {
        row.assign(corners.begin(), corners.end());
        CutOff(row, &Corner::v, v, true);
        CutOff(row, &Corner::v, v + 1, false);
        for (float u = std::floor(left); u < right; ++u) {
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

// ---- Pictures ------------------------------------------------------------------------------------------------------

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
    : SdlPainter(surface ? SDL_CreateSoftwareRenderer(surface) : nullptr), _surface(surface) {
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
