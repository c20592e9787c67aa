#pragma once

#include <memory>
#include <optional>
#include <vector>

#include "engine/core/App.h"
#include "engine/core/FunctionRef.h"
#include "engine/render/Renderer.h"

namespace Engine {

class IAnimated;
class PictureLoads;
class PicturePainter;

// Where frames are shown.
class IFrameTarget {
public:
    virtual ~IFrameTarget() = default;
    // What the frame is drawn with, at the screen's size.
    virtual Painter& Begin(Vector2 size) = 0;
    // The frame is complete.
    virtual void End() = 0;
    // The same, for somebody who wants to have it.
    virtual Pixels Read() = 0;
};

// Draws each frame: cameras by depth with what they see, then the overlays. Without a target everything happens but the
// drawing itself: pre-render callbacks, visibility, OnWillRender.
class RenderSystem : public AppPart {
public:
    explicit RenderSystem(App& app);
    ~RenderSystem() override;

    // None: frames aren't drawn.
    void SetTarget(IFrameTarget* target);

    // Draws everything once more, as it stands.
    void Draw(Painter& painter);
    // The whole screen, overlays included.
    Pixels Picture();
    // The same in the way in which frames are shown, if they are.
    std::optional<Pixels> Shown();
    // What one camera sees, and a second one over it, without overlays.
    Pixels Picture(Camera& camera, int width, int height, Camera* second = nullptr);

    // The first that is on and has the tag "MainCamera".
    Camera* MainCamera();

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
    std::vector<Camera*> CamerasByDepth();
    std::vector<Seen> InView(const Camera& camera) const;
    void Draw(Camera& camera, Painter* painter, SeenHandler found);
    void DrawInto(Texture& target, Camera& camera, SeenHandler found);
    void DrawOverlays(Painter& painter);
    PicturePainter& PainterFor(int width, int height);

    App& _app;
    PictureLoads& _loads;
    IFrameTarget* _target = nullptr;
    // What is active, in hierarchy order, as of a version of the tree.
    std::uint64_t _treeVersion = 0;
    std::vector<Visual*> _visuals;
    std::vector<Camera*> _cameras;
    std::vector<std::pair<Component*, IOverlay*>> _overlays;
    std::vector<std::pair<Component*, IAnimated*>> _animated;
    std::vector<Ref<Visual>> _visible;  // when the last frame was drawn
    std::unique_ptr<PicturePainter> _pictures;
    std::int64_t _picturesUsed = 0;  // in which frame
};

}  // namespace Engine
