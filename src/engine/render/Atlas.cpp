#include "engine/render/Atlas.h"

#include <SDL2/SDL_render.h>

#include <algorithm>
#include <cstring>
#include <limits>
#include <utility>

#include "engine/core/Log.h"
#include "engine/render/PictureMemory.h"

namespace Engine {
namespace {

constexpr int kPageWidth = 1032, kPageHeight = 1032;  // four faces of 256 in a row, each with its rim
constexpr int kLargestShared = 512;                   // with its rim
// Of the pages that are no longer needed: giving back memory takes time, too.
constexpr std::int64_t kBytesGivenBackPerFrame = 32 << 20;
constexpr int kRim = 1;  // around each picture, so that neighbours don't shine in

bool IsAlone(int width, int height) { return std::max(width, height) + 2 * kRim > kLargestShared; }

struct Shelf {
    int y, height, used;
    int pictures;  // that are still alive
};

struct Page {
    SDL_Texture* texture;  // none once it was given back
    int width, height;
    std::vector<Shelf> shelves = {};
    int top = 0;            // where the free room below all shelves begins
    std::int64_t area = 0;  // of the pictures that are still alive

    // Room on the shelf that fits best, unless all are much too high; then on a new one.
    bool Take(int w, int h, int& x, int& y) {
        Shelf* best = nullptr;
        for (Shelf& shelf : shelves) {
            if (shelf.height < h || shelf.height > h + h / 2 + 8 || shelf.used + w > width) continue;
            if (!best || shelf.height < best->height) best = &shelf;
        }
        if (!best) {
            if (top + h > height || w > width) return false;
            best = &shelves.emplace_back(top, h, 0, 0);
            top += h;
        }
        x = best->used;
        y = best->y;
        best->used += w;
        ++best->pictures;
        area += std::int64_t(w) * h;
        return true;
    }
    // A shelf is free again once its last picture has gone.
    void GiveBack(int y, int w, int h) {
        area -= std::int64_t(w) * h;
        const auto shelf = std::ranges::find(shelves, y, &Shelf::y);
        if (--shelf->pictures == 0) shelf->used = 0;
        while (!shelves.empty() && shelves.back().pictures == 0) {
            top = shelves.back().y;
            shelves.pop_back();
        }
    }
    bool IsEmpty() const { return shelves.empty(); }
};

using Pages = std::vector<std::shared_ptr<Page>>;

}  // namespace

struct Atlas::State {
    SDL_Renderer* renderer;
    std::uint32_t format;
    int access;
    Settle settle;
    Pages shared = {}, alone = {};
    std::vector<std::pair<SDL_Texture*, std::int64_t>> leaving = {};  // with their bytes
    int uploads = 0;
    bool isClosed = false;  // the atlas has gone
    Pixels rimmed = {};     // of the last small picture: its memory is used again

    std::shared_ptr<Page> AddPage(Pages& pages, int width, int height) {
        const PictureMemory::Lasting lasting;
        SDL_Texture* texture = SDL_CreateTexture(renderer, format, access, width, height);
        if (!texture) {
            Log::Error("no room for a picture of " + std::to_string(width) + " x " + std::to_string(height) + ": " +
                       SDL_GetError());
            return nullptr;
        }
        return pages.emplace_back(std::make_shared<Page>(texture, width, height));
    }
    void Drop(Pages& pages, const std::shared_ptr<Page>& page) {
        settle(page->texture, {0, 0, page->width, page->height});
        leaving.emplace_back(std::exchange(page->texture, nullptr), std::int64_t(4) * page->width * page->height);
        std::erase(pages, std::shared_ptr(page));
    }
    void GiveBack(std::int64_t bytes) {
        for (; !leaving.empty() && bytes > 0; leaving.pop_back()) {
            SDL_DestroyTexture(leaving.back().first);
            bytes -= leaving.back().second;
        }
    }
    // The emptiest page, if little of it is used. What still lives there comes again as it is drawn.
    std::shared_ptr<Page> RenewPage() {
        const auto emptiest = std::ranges::min_element(shared, {}, [](const auto& page) { return page->area; });
        if (emptiest == shared.end() || (*emptiest)->area * 4 > std::int64_t(kPageWidth) * kPageHeight) return nullptr;
        settle((*emptiest)->texture, {0, 0, kPageWidth, kPageHeight});
        SDL_Texture* const texture = std::exchange((*emptiest)->texture, nullptr);
        return *emptiest = std::make_shared<Page>(texture, kPageWidth, kPageHeight);
    }
    std::shared_ptr<Page> FindRoom(int width, int height, int& x, int& y) {
        for (const auto& page : shared) {
            if (page->Take(width, height, x, y)) return page;
        }
        auto page = RenewPage();
        if (!page) page = AddPage(shared, kPageWidth, kPageHeight);
        if (page) page->Take(width, height, x, y);
        return page;
    }
};

// One texture on one renderer.
struct Atlas::Entry : Texture::Device {
    std::shared_ptr<State> state;
    std::shared_ptr<Page> page;
    bool alone = false;
    int x = 0, y = 0, width = 0, height = 0;
    std::uint32_t version = 0;  // 0: it was never sent, or only its first rows
    int rows = 0;
    std::uint32_t rowsVersion = 0;  // of which they are

    explicit Entry(std::shared_ptr<State> state) : state(std::move(state)) { painter = this->state.get(); }
    ~Entry() override { Leave(); }

    bool IsPlaced() const { return page && page->texture; }

    void Leave() {
        if (IsPlaced()) {
            const int rim = alone ? 0 : kRim;
            page->GiveBack(y - rim, width + 2 * rim, height + 2 * rim);
            if (page->IsEmpty()) state->Drop(alone ? state->alone : state->shared, page);
        }
        page = nullptr;
    }

    void Settle(const Texture& texture) {
        Leave();
        version = 0;
        rows = 0;
        width = texture.Width();
        height = texture.Height();
        alone = IsAlone(width, height);
        if (alone) {
            page = state->AddPage(state->alone, width, height);
            if (page) page->Take(width, height, x, y);
        } else {
            page = state->FindRoom(width + 2 * kRim, height + 2 * kRim, x, y);
            x += kRim;
            y += kRim;
        }
    }

    // As much of a picture that was never sent as there is room for. True once all of it is there.
    bool SendNext(const Texture& texture, std::int64_t& room) {
        const Pixels& pixels = texture.Content();
        const std::int64_t row = std::int64_t(4) * width;
        if (alone) {
            if (std::exchange(rowsVersion, texture.Version()) != texture.Version()) rows = 0;
            const int count = static_cast<int>(std::clamp<std::int64_t>(room / row, 1, height - rows));
            room -= count * row;
            Send(pixels, {0, rows, width, count}, x, y);
            rows += count;
            if (rows < height) return false;
        } else {
            room -= height * row;
            SendSmall(pixels);
        }
        texture.LetGo();
        version = texture.Version();
        return true;
    }

    // With a clear rim in the colours of its edge.
    void SendSmall(const Pixels& pixels) {
        Pixels& rimmed = state->rimmed;
        rimmed.width = width + 2 * kRim;
        rimmed.height = height + 2 * kRim;
        rimmed.data.resize(std::size_t(4) * rimmed.width * rimmed.height);
        for (int row = 0; row < rimmed.height; ++row) {
            const int from = std::clamp(row - kRim, 0, height - 1);
            std::uint8_t* line = rimmed.At(0, row);
            std::memcpy(line + 4 * kRim, pixels.At(0, from), std::size_t(4) * width);
            std::memcpy(line, pixels.At(0, from), 4);
            std::memcpy(line + 4 * (kRim + width), pixels.At(width - 1, from), 4);
            if (from == row - kRim) {
                line[3] = line[4 * (rimmed.width - 1) + 3] = 0;
            } else {
                for (int column = 0; column < rimmed.width; ++column) line[4 * column + 3] = 0;
            }
        }
        Send(rimmed, {0, 0, rimmed.width, rimmed.height}, x - kRim, y - kRim);
    }

    // A part of a picture whose upper left corner lies at (left, top) on the page.
    void Send(const Pixels& pixels, const PixelArea& area, int left, int top) {
        if (area.IsEmpty()) return;
        const SDL_Rect target{left + area.x, top + area.y, area.width, area.height};
        state->settle(page->texture, target);
        ++state->uploads;
        const std::uint8_t* first = pixels.At(area.x, area.y);
        if (state->format == SDL_PIXELFORMAT_RGBA32) {
            SDL_UpdateTexture(page->texture, &target, first, pixels.width * 4);
            return;
        }
        Pixels converted(area.width, area.height);
        SDL_ConvertPixels(area.width, area.height, SDL_PIXELFORMAT_RGBA32, first, pixels.width * 4, state->format,
                          converted.data.data(), area.width * 4);
        SDL_UpdateTexture(page->texture, &target, converted.data.data(), area.width * 4);
    }
};

Atlas::Atlas(SDL_Renderer* renderer, std::uint32_t pixelFormat, bool isReadable, Settle settle)
    : _state(std::make_shared<State>(renderer, pixelFormat,
                                     isReadable ? SDL_TEXTUREACCESS_STREAMING : SDL_TEXTUREACCESS_STATIC,
                                     std::move(settle))) {}

Atlas::~Atlas() {
    _state->isClosed = true;
    _state->GiveBack(std::numeric_limits<std::int64_t>::max());
    for (auto* pages : {&_state->shared, &_state->alone}) {
        for (const auto& page : *pages) SDL_DestroyTexture(std::exchange(page->texture, nullptr));
        pages->clear();
    }
}

std::size_t Atlas::PageBytes(int width, int height) {
    const bool alone = IsAlone(width, height);
    return std::size_t(4) * (alone ? width : kPageWidth) * (alone ? height : kPageHeight);
}

void Atlas::NextFrame() { _state->GiveBack(kBytesGivenBackPerFrame); }

int Atlas::Uploads() const { return _state->uploads; }

Atlas::Entry& Atlas::EntryOf(const Texture& texture) {
    Texture::Device* device = texture.device.get();
    while (device && device->painter != _state.get()) device = device->next.get();
    if (!device) {
        for (auto* link = &texture.device; *link;) {
            if (static_cast<Entry&>(**link).state->isClosed) {
                *link = std::move((*link)->next);
            } else {
                link = &(*link)->next;
            }
        }
        auto made = std::make_unique<Entry>(_state);
        device = made.get();
        made->next = std::move(texture.device);
        texture.device = std::move(made);
    }
    auto& entry = static_cast<Entry&>(*device);
    if (!entry.IsPlaced() || entry.width != texture.Width() || entry.height != texture.Height()) entry.Settle(texture);
    return entry;
}

bool Atlas::TakeIn(const Texture& texture, std::int64_t& room) {
    if (texture.Width() <= 0 || texture.Height() <= 0) return true;
    const auto pages = _state->alone.size();
    Entry& entry = EntryOf(texture);
    if (!entry.page || entry.version != 0) return true;
    // The renderer clears a new page, which takes as long as filling it.
    if (_state->alone.size() > pages) room -= std::int64_t(4) * entry.page->width * entry.page->height;
    return room > 0 && entry.SendNext(texture, room);
}

Atlas::Place Atlas::Find(const Texture& texture) {
    if (texture.Width() <= 0 || texture.Height() <= 0) return {};
    Entry& entry = EntryOf(texture);
    if (!entry.page) return {};
    if (entry.version == 0) {
        std::int64_t room = std::numeric_limits<std::int64_t>::max();
        entry.SendNext(texture, room);
    } else if (entry.version != texture.Version()) {
        entry.Send(texture.Content(), texture.ChangedSince(entry.version), entry.x, entry.y);
        entry.version = texture.Version();
    }
    return {entry.page->texture, entry.x, entry.y, entry.page->width, entry.page->height, entry.alone};
}

}  // namespace Engine
