#pragma once

#include <memory>
#include <vector>

#include "engine/core/App.h"
#include "engine/render/Renderer.h"

namespace Engine {

class PicturePainter;

// Draws each frame: cameras by depth with what they see, then the overlays. Without a painter everything happens but
// the drawing itself: pre-render callbacks, visibility, OnWillRender.
class RenderSystem : public AppPart {
public:
    explicit RenderSystem(App& app);
    ~RenderSystem() override;

    // Where frames go. None: nowhere.
    void SetPainter(Painter* painter) { _painter = painter; }

    // The whole screen as it stands, overlays included.
    void Draw(Painter& painter);
    Pixels Picture(int width, int height);
    // What one camera sees, without overlays.
    Pixels Picture(Camera& camera, int width, int height);

private:
    struct Seen {
        Visual* visual;
        int layer, order;
        float distance;
        bool onTop;
    };

    void Render();
    void Collect();
    std::vector<Seen> InView(Camera& camera) const;
    void Draw(Camera& camera, Painter& painter, const std::vector<Seen>& seen);
    void DrawOverlays(Painter& painter);
    PicturePainter& PainterOf(int width, int height);

    App& _app;
    Painter* _painter = nullptr;
    // In hierarchy order.
    std::vector<Visual*> _visuals;
    std::vector<Camera*> _cameras;
    std::vector<IOverlay*> _overlays;
    std::unique_ptr<PicturePainter> _pictures;
};

}  // namespace Engine
