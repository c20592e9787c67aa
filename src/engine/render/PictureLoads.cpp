#include "engine/render/PictureLoads.h"

#include <algorithm>

#include "engine/core/Queues.h"
#include "engine/core/Worker.h"
#include "engine/render/Atlas.h"
#include "engine/render/PictureFile.h"
#include "engine/render/PictureMemory.h"
#include "engine/render/SdlPainter.h"

namespace Engine {
namespace {

constexpr std::int64_t kBytesPerFrame = 8 << 20;
// That may have been read, or are being read, before they are taken in. New memory costs as much as reading does.
constexpr std::int64_t kBytesAhead = 32 << 20;

std::int64_t BytesOf(const Texture& texture) { return std::int64_t(4) * texture.Width() * texture.Height(); }

}  // namespace

struct PictureLoads::Workers {
    using Files = BlockingQueue<std::shared_ptr<PictureFile>>;

    inline static const std::size_t kSharedPage = Atlas::PageBytes(1, 1);

    std::shared_ptr<Files> files = std::make_shared<Files>();
    std::vector<Worker> all;

    Workers() {
        const unsigned count = std::clamp(std::thread::hardware_concurrency() / 2, 1u, 4u);
        for (unsigned i = 0; i < count; ++i) {
            all.emplace_back([files = files](std::stop_token stop) {
                PictureMemory::KeepSpare(kSharedPage);
                while (const auto file = files->Pop(stop)) {
                    if (!stop.stop_requested()) Read(**file);
                }
            });
        }
    }
    ~Workers() { files->Close(); }

    static void Read(PictureFile& file) {
        const std::size_t page = Atlas::PageBytes(file.Width(), file.Height());
        if (page != kSharedPage) PictureMemory::Prepare(page);
        file.ReadAhead();
        PictureMemory::KeepSpare(kSharedPage);
    }
};

PictureLoads::PictureLoads(App&) {}
PictureLoads::~PictureLoads() = default;

void PictureLoads::Close() { _workers.reset(); }

void PictureLoads::Begin() {
    SdlPainter::Prepare();
    if (!_workers) _workers = std::make_unique<Workers>();
}

void PictureLoads::Add(Texture& texture) {
    if (!_workers) return;
    texture.File()->Ask();
    _coming.push_back({&texture});
    AskWorkers();
}

const Texture& PictureLoads::SilhouetteOf(const Texture& texture) {
    const bool isNew = !texture.HasSilhouette();
    Texture& silhouette = texture.Silhouette();
    if (isNew && silhouette.File()) Add(silhouette);
    return silhouette;
}

void PictureLoads::AskWorkers() {
    std::int64_t ahead = 0;
    for (Load& load : _coming) {
        if (!load.texture || !load.texture->File()) continue;
        ahead += BytesOf(*load.texture);
        if (load.isUnderway) continue;
        if (ahead > kBytesAhead && ahead > BytesOf(*load.texture)) return;
        load.isUnderway = _workers->files->Push(load.texture->File());
    }
}

void PictureLoads::HandTo(Painter& painter) {
    if (_coming.empty()) return;
    std::int64_t room = kBytesPerFrame;
    std::erase_if(_coming, [&](const Load& load) {
        if (!load.texture) return true;
        return room > 0 && !load.texture->IsComing() && painter.TakeIn(*load.texture, room);
    });
    if (_coming.empty()) {
        PictureMemory::Release();
    } else {
        AskWorkers();
    }
}

}  // namespace Engine
