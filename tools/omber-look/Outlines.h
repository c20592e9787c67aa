#pragma once

#include "engine/render/Renderer.h"

namespace Look {

// Rectangles and names over everything that is shown.
class Outlines : public Engine::Component, public Engine::IOverlay {
public:
    std::optional<std::pair<int, int>> OverlayOrder() const override { return std::pair(1 << 20, 0); }
    void DrawOverlay(Engine::Painter& painter) override;
};

}  // namespace Look
