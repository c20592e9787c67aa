#pragma once

#include <vector>

#include "engine/core/App.h"
#include "engine/ui/Graphic.h"

namespace Engine {

enum class CanvasMode {
    Screen,  // units of the world are pixels, and it lies over everything that cameras draw
    Camera,  // fills the view of its camera
    World,   // stands where its transform puts it
};
const EnumTable& NamesOf(CanvasMode);

// Draws the graphics below it, in the order of the hierarchy, and finds the one under a point. A canvas below another
// takes its place in that one. Switched off, it hides what is below it and lets the pointer through.
class Canvas : public Visual, public IOverlay, public IRaycastFilter {
public:
    void Fields(FieldVisitor& v) override;
    void OnEnable() override;
    void OnDisable() override;
    void OnFieldsChanged() override { Fit(); }

    CanvasMode Mode() const { return _mode; }
    void SetMode(CanvasMode mode);
    // Without one, a canvas of the camera mode behaves like one of the screen.
    Engine::Camera* Camera() const { return _camera.Get(); }
    void SetCamera(Engine::Camera* camera);
    // Whether the pointer meets anything below.
    bool CatchesPointer() const { return _catchesPointer; }
    void SetCatchesPointer(bool catches) { _catchesPointer = catches; }

    bool IsOnScreen() const { return _mode != CanvasMode::World && (_mode != CanvasMode::Camera || !_camera); }
    // The topmost canvas that this one belongs to.
    const Canvas& Root() const;
    bool IsRoot() const { return &Root() == this; }
    // How many pixels of the screen a unit of the canvas takes.
    float PixelsPerUnit() const { return _pixelsPerUnit; }

    // Brings size and place in line with the screen or the camera.
    void Fit();
    // Builds the triangles of what has changed.
    void Prepare();

    Box3 Bounds() const override;
    bool IsMeantFor(const Engine::Camera& camera) const override;
    void Draw(DrawContext& context) override;
    std::optional<std::pair<int, int>> OverlayOrder() const override;
    void DrawOverlay(Painter& painter) override { Draw(painter, Matrix(), nullptr); }

    // The topmost graphic's object at a point of the screen; none when there is none, or for canvases below another.
    SceneObject* Hit(Vector2 screenPoint, Engine::Camera* camera);

    bool Accepts(Vector2, const Engine::Camera*) const override { return _catchesPointer; }

private:
    friend class CanvasSystem;

    // Where styles change, and what they have come to in the present drawing.
    struct Level {
        int above;
        const Component* component;
        const ICanvasStyler* styler;
        CanvasStyle style;
    };
    struct Item {
        Graphic* graphic;
        int level;
    };

    void Refresh();
    void Collect(SceneObject& object, int level);
    void Draw(Painter& painter, const Matrix& worldToScreen, const Engine::Camera* camera);

    CanvasMode _mode = CanvasMode::Screen;
    Ref<Engine::Camera> _camera;
    float _distance = 100;  // from the camera that it fills
    bool _catchesPointer = true;

    float _pixelsPerUnit = 1;
    std::vector<Level> _levels;
    std::vector<Item> _items;
    std::uint64_t _treeVersion = 0;
    Matrix _view;
    std::uint32_t _viewVersion = 1;
};

enum class ScaleMode {
    Match,   // between the ratios of width and height
    Expand,  // the smaller one: the canvas is never smaller than the reference
    Shrink,  // the larger one: never larger
};
const EnumTable& NamesOf(ScaleMode);

// Sizes a canvas so that pages drawn for one resolution fit every screen.
class CanvasScaler : public Component {
public:
    void Fields(FieldVisitor& v) override;
    void OnEnable() override { Apply(); }
    void OnDisable() override { Apply(); }
    void OnFieldsChanged() override { Apply(); }

    Vector2 ReferenceResolution() const { return _resolution; }
    void SetReferenceResolution(Vector2 resolution);
    void SetMode(ScaleMode mode);
    // 0: the width decides, 1: the height.
    float MatchShare() const { return _match; }
    void SetMatchShare(float share);

    // Pixels for a unit of the canvas on a screen of this size.
    float ScaleFor(Vector2 screen) const;
    // How much of such a screen the canvas takes, in the middle.
    Vector2 PartOf(Vector2 screen) const;

private:
    void Apply();

    Vector2 _resolution{1920, 1080};
    ScaleMode _mode = ScaleMode::Match;
    float _match = 0;
    float _widest = 0;  // width for a height of 1, at most; 0: any
};

// Makes everything below it more transparent. At alpha 0 it still takes the pointer.
class CanvasGroup : public Component, public ICanvasStyler {
public:
    void Fields(FieldVisitor& v) override { v("alpha", _alpha); }
    float Alpha() const { return _alpha; }
    void SetAlpha(float alpha) { _alpha = alpha; }

    void Style(CanvasStyle& style, const Matrix&) const override { style.tint.a *= std::clamp(_alpha, 0.0f, 1.0f); }

private:
    float _alpha = 1;
};

// Shows what is below it only inside its rectangle, and lets the pointer meet it only there.
class RectMask : public Component, public ICanvasStyler, public IRaycastFilter {
public:
    void Style(CanvasStyle& style, const Matrix& worldToScreen) const override;
    bool StylesItself() const override { return false; }
    bool Accepts(Vector2 screenPoint, const Camera* camera) const override;
};

// All canvases in the scenes.
class CanvasSystem : public AppPart {
public:
    explicit CanvasSystem(App& app);

    // Those that are switched on and belong to no other, farthest first.
    const std::vector<Canvas*>& Roots();
    // A canvas that is switched on or off changes what another one holds.
    void ForgetContents();

private:
    const std::vector<Canvas*>& All();

    Scenes& _scenes;
    std::uint64_t _treeVersion = 0;
    std::vector<Canvas*> _all;  // on active objects, in hierarchy order
    std::vector<Canvas*> _roots;
};

}  // namespace Engine
