#include "engine/render/PictureMemory.h"

#include <SDL2/SDL_stdinc.h>
#include <sys/mman.h>

#include <algorithm>
#include <atomic>
#include <cstdlib>
#include <cstring>
#include <mutex>
#include <utility>
#include <vector>

namespace Engine::PictureMemory {
namespace {

constexpr std::size_t kLarge = 1 << 20;
constexpr std::size_t kSlack = 4096;  // SDL asks for somewhat more than a picture's bytes
constexpr std::size_t kHugePage = 2 << 20;

struct Block {
    void* data;
    std::size_t size;
};

std::atomic<bool> isNeeded = true;
std::mutex mutex;
std::vector<Block> ready;
SDL_malloc_func allocate;
SDL_free_func release;

void* Take(std::size_t size) {
    const std::scoped_lock lock(mutex);
    const auto block =
        std::ranges::find_if(ready, [&](const Block& b) { return size <= b.size && b.size <= size + kSlack; });
    if (block == ready.end()) return nullptr;
    void* const data = block->data;
    ready.erase(block);
    return data;
}

void* Allocate(std::size_t size) {
    void* const data = size >= kLarge ? Take(size) : nullptr;
    return data ? data : allocate(size);
}

}  // namespace

void GiveToSdl() {
    SDL_calloc_func clear;
    SDL_realloc_func resize;
    SDL_GetMemoryFunctions(&allocate, &clear, &resize, &release);
    SDL_SetMemoryFunctions(Allocate, clear, resize, release);
}

void SetNeeded(bool needed) { isNeeded = needed; }

void Prepare(std::size_t bytes) {
    if (!isNeeded || !allocate || bytes < kLarge) return;
    const std::size_t size = bytes + kSlack;
    void* data = nullptr;
    if (posix_memalign(&data, kHugePage, size) != 0) return;
    madvise(data, size, MADV_HUGEPAGE);  // the fewer pieces, the faster
    std::memset(data, 0, size);
    const std::scoped_lock lock(mutex);
    ready.push_back({data, size});
}

void Release() {
    const std::scoped_lock lock(mutex);
    for (const Block& block : std::exchange(ready, {})) release(block.data);
}

}  // namespace Engine::PictureMemory
