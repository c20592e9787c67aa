#pragma once

#include <memory>
#include <vector>

#include "engine/core/App.h"
#include "engine/core/FunctionRef.h"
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

    // Draws everything once more, as it stands.
    void Draw(Painter& painter);
    // The whole screen, overlays included.
    Pixels Picture();
    // What one camera sees, without overlays.
    Pixels Picture(Camera& camera, int width, int height);

private:
    // What a camera has in view, in drawing order.
    struct Seen {
        Visual* visual;
        int layer, order;
        float distance;
        bool onTop;
    };
    using SeenHandler = FunctionRef<void(Visual& visual)>;

    void Animate();
    void Render();
    void Collect();
    std::vector<Seen> InView(const Camera& camera) const;
    void Draw(Camera& camera, Painter* painter, SeenHandler found);
    void DrawInto(Texture& target, Camera& camera, SeenHandler found);
    void DrawOverlays(Painter& painter);
    PicturePainter& PainterFor(int width, int height);

    App& _app;
    Painter* _painter = nullptr;
    // In hierarchy order; cameras by depth.
    std::vector<Visual*> _visuals;
    std::vector<Camera*> _cameras;
    std::vector<IOverlay*> _overlays;
    std::vector<Ref<Visual>> _visible;  // when the last frame was drawn
    std::unique_ptr<PicturePainter> _pictures;
};

}  // namespace Engine
