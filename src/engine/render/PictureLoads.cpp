#include "engine/render/PictureLoads.h"
#include "engine/core/Worker.h"

#include <malloc.h>

#include <algorithm>

#include "engine/render/Painter.h"
#include "engine/render/PictureFile.h"

namespace Engine {
namespace {

constexpr std::int64_t kBytesPerFrame = 8 << 20;

}  // namespace

struct PictureLoads::Workers {
    using Files = BlockingQueue<std::shared_ptr<PictureFile>>;

    std::shared_ptr<Files> files = std::make_shared<Files>();
    std::vector<Worker> all;

    Workers() {
        const unsigned count = std::clamp(std::thread::hardware_concurrency() / 2, 1u, 4u);
        for (unsigned i = 0; i < count; ++i) {
            all.emplace_back([files = files](std::stop_token stop) {
                while (const auto file = files->Pop()) {
                    if (!stop.stop_requested()) (*file)->ReadAhead();
                }
            });
        }
    }
    ~Workers() { files->Close(); }
};

PictureLoads::PictureLoads(App&) {}
PictureLoads::~PictureLoads() = default;

void PictureLoads::Close() { _workers.reset(); }

void PictureLoads::SetActive(bool active) {
    _active = active;
    if (active && !_workers) _workers = std::make_unique<Workers>();
    if (!active) _coming.clear();
}

void PictureLoads::Add(Texture& texture) {
    if (!_active || !_workers) return;
    texture.File()->Ask();
    _workers->files->Push(texture.File());
    _coming.emplace_back(&texture);
}

void PictureLoads::HandTo(Painter& painter) {
    if (_coming.empty()) return;
    std::int64_t bytes = 0;
    std::erase_if(_coming, [&](const Ref<Texture>& texture) {
        if (!texture) return true;
        if (bytes >= kBytesPerFrame || texture->IsComing()) return false;
        bytes += std::int64_t(4) * texture->Width() * texture->Height();
        painter.TakeIn(*texture);
        return true;
    });
    // What was read is free now, and nobody needs as much again soon.
    if (_coming.empty()) malloc_trim(0);
}

}  // namespace Engine
