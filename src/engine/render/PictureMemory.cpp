#include "engine/render/PictureMemory.h"

#include <SDL2/SDL_stdinc.h>
#include <malloc.h>
#include <sys/mman.h>

#include <algorithm>
#include <atomic>
#include <bit>
#include <cstdlib>
#include <cstring>
#include <mutex>
#include <utility>
#include <vector>

namespace Engine::PictureMemory {
namespace {

constexpr std::size_t kLarge = 1 << 20;
constexpr std::size_t kWorthKeeping = 1 << 17;
constexpr std::size_t kSlack = 4096;  // SDL asks for somewhat more than a picture's bytes
constexpr std::size_t kHugePage = 2 << 20;

struct Block {
    void* data = nullptr;
    std::size_t size = 0;
    bool isTaken = false;

    bool Fits(std::size_t bytes) const { return data && bytes <= size && size <= bytes + kSlack; }
};

std::atomic<bool> isNeeded = true;
thread_local bool isLasting = false;
std::mutex mutex;
std::vector<Block> ready;    // for pictures that last
Block spare;                 // likewise, without data while it is made
std::vector<Block> passing;  // as many as were needed at once, each as large as was ever needed
SDL_malloc_func allocate;
SDL_realloc_func resize;
SDL_free_func release;

void* TakeReady(std::size_t size) {
    const std::scoped_lock lock(mutex);
    if (spare.Fits(size)) return std::exchange(spare, {}).data;
    const auto block = std::ranges::find_if(ready, [&](const Block& b) { return b.Fits(size); });
    if (block == ready.end()) return nullptr;
    void* const data = block->data;
    ready.erase(block);
    return data;
}

void* TakePassing(std::size_t size) {
    const std::scoped_lock lock(mutex);
    Block* block = nullptr;  // the largest that is free
    for (Block& b : passing) {
        if (!b.isTaken && (!block || b.size > block->size)) block = &b;
    }
    if (!block) block = &passing.emplace_back();
    if (block->size < size) {
        release(block->data);
        block->size = std::bit_ceil(size);
        block->data = allocate(block->size);
        if (!block->data) block->size = 0;
    }
    block->isTaken = block->data != nullptr;
    return block->data;
}

// One of those blocks, under the lock; or none.
Block* FindPassing(void* data) {
    const auto block = std::ranges::find(passing, data, &Block::data);
    return block == passing.end() ? nullptr : &*block;
}

bool IsPassing(void* data) {
    if (!data || malloc_usable_size(data) < kWorthKeeping) return false;
    const std::scoped_lock lock(mutex);
    return FindPassing(data);
}

void* Allocate(std::size_t size) {
    if (size < kWorthKeeping) return allocate(size);
    if (!isLasting) return TakePassing(size);
    void* const data = size >= kLarge ? TakeReady(size) : nullptr;
    return data ? data : allocate(size);
}

void Free(void* data) {
    if (!IsPassing(data)) return release(data);
    const std::scoped_lock lock(mutex);
    FindPassing(data)->isTaken = false;
}

void* Resize(void* data, std::size_t size) {
    if (!IsPassing(data)) return resize(data, size);
    void* const moved = allocate(size);
    if (!moved) return nullptr;
    std::memcpy(moved, data, std::min(size, malloc_usable_size(data)));
    Free(data);
    return moved;
}

// Without data when there is no room, or no need.
Block Make(std::size_t bytes) {
    if (!isNeeded || !allocate || bytes < kLarge) return {};
    const std::size_t size = bytes + kSlack;
    void* data = nullptr;
    if (posix_memalign(&data, kHugePage, size) != 0) return {};
    madvise(data, size, MADV_HUGEPAGE);  // the fewer pieces, the faster
    std::memset(data, 0, size);
    return {data, size};
}

}  // namespace

void GiveToSdl() {
    SDL_calloc_func clear;
    SDL_GetMemoryFunctions(&allocate, &clear, &resize, &release);
    SDL_SetMemoryFunctions(Allocate, clear, Resize, Free);
}

Lasting::Lasting() { isLasting = true; }
Lasting::~Lasting() { isLasting = false; }

void SetNeeded(bool needed) { isNeeded = needed; }

void Prepare(std::size_t bytes) {
    const Block block = Make(bytes);
    if (!block.data) return;
    const std::scoped_lock lock(mutex);
    ready.push_back(block);
}

void KeepSpare(std::size_t bytes) {
    {
        const std::scoped_lock lock(mutex);
        if (spare.size > 0) return;
        spare.size = bytes;
    }
    const Block block = Make(bytes);
    const std::scoped_lock lock(mutex);
    spare = block;
}

void Release() {
    const std::scoped_lock lock(mutex);
    for (const Block& block : std::exchange(ready, {})) release(block.data);
}

}  // namespace Engine::PictureMemory
