#pragma once

#include <memory>
#include <vector>

#include "engine/core/App.h"
#include "engine/core/Referable.h"
#include "engine/render/Texture.h"

namespace Engine {

class Painter;

// Textures that were loaded for frames to come: workers read them, and the painter takes them in a few at a time, so
// that no frame waits. A page is best shown once they are ready.
class PictureLoads : public AppPart {
public:
    explicit PictureLoads(App&);
    ~PictureLoads() override;
    void Close() override;

    // Frames are drawn from now on. Before that, nothing is read until somebody needs it.
    void Begin();
    void Add(Texture& texture);
    // Also read by a worker when it is first asked for: until then, nothing is drawn of it.
    const Texture& SilhouetteOf(const Texture& texture);
    bool AreReady() const { return _coming.empty(); }
    // As many as a frame can bear.
    void HandTo(Painter& painter);

private:
    struct Workers;
    struct Load {
        Ref<Texture> texture;
        bool isUnderway = false;  // a worker has it, or will have it next
    };

    void AskWorkers();

    std::unique_ptr<Workers> _workers;
    std::vector<Load> _coming;
};

}  // namespace Engine
