#include "engine/render/SdlPainter.h"

#include <SDL2/SDL_hints.h>
#include <malloc.h>

#include <algorithm>
#include <array>

#include "engine/core/Error.h"
#include "engine/render/Blending.h"
#include "engine/render/PictureMemory.h"
#include "engine/render/ScaledCopies.h"
#include "engine/render/SdlPainterParts.h"

namespace Engine {

namespace {

// SDL makes all of a turned picture anew, seen or not.
constexpr float kLargestTurnedBySdl = 1 << 19;
// So far from a parallelogram, in pixels and of its size, a picture is drawn as one: nobody sees the difference.
constexpr float kMostUneven = 4, kMostUnevenShare = 0.02f;

bool Near(float a, float b, float tolerance) { return std::abs(a - b) <= tolerance; }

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

SdlPainter::SdlPainter(SDL_Renderer* renderer, SDL_Surface* memory) : _renderer(renderer), _memory(memory) {
    if (!renderer) throw Exception(std::string("nothing can be drawn: ") + SDL_GetError());
    SDL_RendererInfo info{};
    SDL_GetRendererInfo(renderer, &info);
    _software = info.flags & SDL_RENDERER_SOFTWARE;
    int width = 0, height = 0;
    SDL_GetRendererOutputSize(renderer, &width, &height);
    SetSize(width, height);
    if (_software) _copies = std::make_unique<ScaledCopies>(renderer);
    const auto settle = [this](SDL_Texture* page, const SDL_Rect& area) {
        ForgetLast();
        Flush();
        if (_copies) _copies->Forget(page, area);
    };
    _atlas = std::make_unique<Atlas>(renderer, SDL_PIXELFORMAT_RGBA32, _software, settle);
}

SdlPainter::~SdlPainter() { Close(); }

SDL_Surface* SdlPainter::Memory() const { return _memory && CanBlend(*_memory) ? _memory : nullptr; }

void SdlPainter::Close() {
    if (!_renderer) return;
    Drop();
    _copies.reset();
    _atlas.reset();
    SDL_DestroyRenderer(std::exchange(_renderer, nullptr));
}

void SdlPainter::SetSize(int width, int height) {
    ForgetLast();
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

SDL_Rect SdlPainter::Shown() const {
    return {static_cast<int>(_shown.x), static_cast<int>(_shown.y), static_cast<int>(_shown.width),
            static_cast<int>(_shown.height)};
}

void SdlPainter::PassOnClip() { _steps.push_back({Step::Clip{Shown(), _clip.has_value()}}); }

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
    // A camera that looks down makes them uneven.
    const auto mean = [](const Vector2& a, const Vector2& b) { return Vector2{a.x + b.x, -a.y - b.y} * 0.5f; };
    const Vector2 across = mean(right->position - origin.position, last.position - below->position),
                  down = mean(below->position - origin.position, last.position - right->position);
    const float width = across.Length(), height = down.Length(), area = across.x * down.y - across.y * down.x;
    const float uneven = (origin.position + last.position - right->position - below->position).Length();
    const bool isEven = uneven <= std::clamp(kMostUnevenShare * std::max(width, height), 0.1f, kMostUneven);
    const bool isRectangle = std::abs(across.x * down.x + across.y * down.y) <= 0.01f * width * height;
    const bool isForSdl = isRectangle && width * height <= kLargestTurnedBySdl;
    // Turned by a quarter and as large as it is, triangles are exact.
    const bool isTurned = std::min(std::abs(across.x), std::abs(across.y)) > 0.1f;
    const bool isScaled = !Near(width, part.width * static_cast<float>(_pictureWidth), 0.5f) ||
                          !Near(height, part.height * static_cast<float>(_pictureHeight), 0.5f);
    if (!isWhole || !isPlain || !isEven || (!isTurned && !isScaled) || width < 4 || height < 4 ||
        !(std::abs(area) >= 16) || !std::isfinite(area) || (!Memory() && !isForSdl)) {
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
    const Vector2 middle = mean(origin.position, last.position) + Vector2{0, _size.y};
    const Vector2 corner = middle - (across + down) * 0.5f;
    const auto reach = [](float start, float a, float b) {
        return std::pair(start + std::min({0.0f, a, b, a + b}), start + std::max({0.0f, a, b, a + b}));
    };
    const auto [fromX, toX] = reach(corner.x, across.x, down.x);
    const auto [fromY, toY] = reach(corner.y, across.y, down.y);
    const SDL_Rect seen = PartBetween(fromX, fromY, toX, toY, Shown());
    if (SDL_RectEmpty(&seen)) return true;
    _steps.push_back({Step::Turned{_place.page, source, seen, origin.color, _blend, corner, across, down}});
    return true;
}

}  // namespace Engine
