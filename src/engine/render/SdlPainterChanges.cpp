#include <algorithm>
#include <cstdint>
#include <cstring>
#include <utility>

#include "engine/render/ScaledCopies.h"
#include "engine/render/SdlPainterParts.h"

namespace Engine {
namespace {

// Areas begin and end at multiples of this, so that neighbours become one.
constexpr int kGrid = 32;
// Of the screen; beyond it, all is drawn sooner.
constexpr float kMostShare = 0.8f;
// How many steps may come or go between two frames before what follows counts as new.
constexpr std::size_t kMostSkipped = 24;

struct Hash {
    std::uint64_t value = 0x9E3779B97F4A7C15;

    // Things without gaps between their members.
    template <class... Things>
    void Add(const Things&... things) {
        const auto add = [this](const auto& thing) {
            std::uint32_t words[sizeof thing / 4];
            static_assert(sizeof words == sizeof thing);
            std::memcpy(words, &thing, sizeof thing);
            for (const std::uint32_t word : words) {
                value = (value ^ word) * 0xD6E8FEB86659FD93;
                value ^= value >> 32;
            }
        };
        (add(things), ...);
    }
};

// Those that meet become one.
void Add(std::vector<SDL_Rect>& areas, const SDL_Rect& seen) {
    const int x = seen.x / kGrid * kGrid, y = seen.y / kGrid * kGrid;
    SDL_Rect area{x, y, (seen.x + seen.w - x + kGrid - 1) / kGrid * kGrid,
                  (seen.y + seen.h - y + kGrid - 1) / kGrid * kGrid};
    for (std::size_t i = 0; i < areas.size();) {
        if (!SDL_HasIntersection(&areas[i], &area)) {
            ++i;
            continue;
        }
        SDL_UnionRect(&areas[i], &area, &area);
        areas[i] = areas.back();
        areas.pop_back();
        i = 0;
    }
    areas.push_back(area);
}

}  // namespace

std::vector<SdlPainter::Trace> SdlPainter::Traces() const {
    const SDL_Rect whole{0, 0, static_cast<int>(_size.x), static_cast<int>(_size.y)};
    SDL_Rect clip = whole;
    const auto trace = [&](const Step& step) -> Trace {
        if (const auto* set = std::get_if<Step::Clip>(&step.what)) {
            clip = set->isClipped ? set->rect : whole;
            return {};
        }
        Hash hash;
        hash.Add(static_cast<int>(step.what.index()));
        SDL_Rect seen = clip;
        if (const auto* d = std::get_if<Step::Direct>(&step.what)) {
            seen = d->seen;
            hash.Add(d->page, d->part, d->target, d->color, static_cast<int>(d->blend));
        } else if (const auto* turned = std::get_if<Step::Turned>(&step.what)) {
            seen = turned->seen;
            hash.Add(turned->page, turned->part, turned->color, static_cast<int>(turned->blend), turned->corner,
                     turned->across, turned->down);
        } else if (const auto* t = std::get_if<Step::Triangles>(&step.what)) {
            const std::span corners(&_vertices[t->firstVertex], t->vertices);
            const auto [left, right] = std::ranges::minmax(corners, {}, [](const auto& c) { return c.position.x; });
            const auto [top, bottom] = std::ranges::minmax(corners, {}, [](const auto& c) { return c.position.y; });
            seen = PartBetween(left.position.x, top.position.y, right.position.x, bottom.position.y, clip);
            hash.Add(t->page, t->mode);
            for (const SDL_Vertex& corner : corners) hash.Add(corner);
            for (const int index : std::span(&_indices[t->firstIndex], t->indices)) hash.Add(index);
        } else {
            hash.Add(std::get<Step::Fill>(step.what).color);
        }
        if (SDL_RectEmpty(&seen)) return {};
        hash.Add(seen);
        return {hash.value, seen};
    };
    std::vector<Trace> traces;
    traces.reserve(_steps.size());
    for (const Step& step : _steps) traces.push_back(trace(step));
    return traces;
}

// What stands in both lists in the same order shows the same wherever nothing else does.
std::vector<SDL_Rect> SdlPainter::Changes(const std::vector<Trace>& now) const {
    std::vector<SDL_Rect> areas;
    const auto leaveOut = [&](const std::vector<Trace>& traces, std::size_t& next, std::size_t count) {
        for (; count > 0 && next < traces.size(); --count, ++next) {
            if (!SDL_RectEmpty(&traces[next].seen)) Add(areas, traces[next].seen);
        }
    };
    std::size_t a = 0, b = 0;
    // The nearest place at which both go on alike.
    const auto skipped = [&]() -> std::pair<std::size_t, std::size_t> {
        for (std::size_t sum = 1; sum <= kMostSkipped; ++sum) {
            for (std::size_t i = 0; i <= sum; ++i) {
                const std::size_t before = a + i, after = b + sum - i;
                if (before < _last.size() && after < now.size() && _last[before].content == now[after].content) {
                    return {i, sum - i};
                }
            }
        }
        return {1, 1};
    };
    while (a < _last.size() && b < now.size()) {
        if (_last[a].content == now[b].content) {
            ++a, ++b;
            continue;
        }
        const auto [before, after] = skipped();
        leaveOut(_last, a, before);
        leaveOut(now, b, after);
    }
    leaveOut(_last, a, _last.size());
    leaveOut(now, b, now.size());
    const SDL_Rect whole{0, 0, static_cast<int>(_size.x), static_cast<int>(_size.y)};
    for (SDL_Rect& area : areas) SDL_IntersectRect(&area, &whole, &area);
    return areas;
}

void SdlPainter::DrawWithin(const std::vector<SDL_Rect>& areas, const std::vector<Trace>& traces) {
    const SDL_Surface& memory = *Memory();
    std::vector<SDL_Rect> parts;
    for (std::size_t i = 0; i < _steps.size(); ++i) {
        parts.clear();
        for (const SDL_Rect& area : areas) {
            SDL_Rect part;
            if (SDL_IntersectRect(&traces[i].seen, &area, &part)) parts.push_back(part);
        }
        const Step& step = _steps[i];
        if (const auto* direct = std::get_if<Step::Direct>(&step.what)) {
            if (!parts.empty()) {
                direct->Put(parts, memory, *this);
            } else if (direct->IsScaled()) {
                _copies->Keep(direct->page, direct->part, direct->target.w, direct->target.h);
            }
            continue;
        }
        if (const auto* turned = std::get_if<Step::Turned>(&step.what)) {
            if (!parts.empty()) turned->Put(parts, memory, *this);
            continue;
        }
        for (const SDL_Rect& part : parts) {
            SDL_RenderSetClipRect(_renderer, &part);
            std::visit([&](const auto& what) { step.Do(what, *this); }, step.what);
        }
    }
    // As the last step leaves it.
    const SDL_Rect clip = Shown();
    SDL_RenderSetClipRect(_renderer, _clip ? &clip : nullptr);
    SDL_RenderFlush(_renderer);
}

std::optional<std::vector<SDL_Rect>> SdlPainter::FlushChanges() {
    EndBatch();
    const SDL_Surface* const memory = _software ? Memory() : nullptr;
    std::vector<Trace> now;
    if (memory && !std::exchange(_drawsAll, false)) now = Traces();
    std::optional<std::vector<SDL_Rect>> areas;
    if (!now.empty() && !_last.empty() && _lastPixels == memory->pixels) {
        areas = Changes(now);
        float changed = 0;
        for (const SDL_Rect& area : *areas) changed += static_cast<float>(area.w) * static_cast<float>(area.h);
        if (changed > kMostShare * _size.x * _size.y) areas.reset();
    }
    if (areas) {
        DrawWithin(*areas, now);
        Drop();
    } else {
        Flush();
    }
    _last = std::move(now);
    _lastPixels = memory ? memory->pixels : nullptr;
    return areas;
}

}  // namespace Engine
