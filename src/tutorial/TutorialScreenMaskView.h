#pragma once

#include <vector>

#include "battle/view/stage/IBattleTutorials.h"
#include "engine/core/Signal.h"
#include "engine/scene/Component.h"
#include "tutorial/Deferred.h"

namespace Engine {
class RectTransform;
}

namespace Tavrin::TutorialScreenMask {

using ::TransformMaskingInfo;

// Covers the screen but for one rectangle, the highlight, where touches reach what lies below. All places are units of
// the canvas, from its lower left.
class TutorialScreenMaskView final : public Engine::Component {
public:
    static void Methods(Engine::MethodList& m) { m("OnPointerClick", &TutorialScreenMaskView::OnPointerClick); }
    void Fields(Engine::FieldVisitor& v) override;
    void OnLateUpdate() override;

    Engine::Signal<> OnMaskAllMaskClicked;
    void OnPointerClick() { OnMaskAllMaskClicked(); }

    void SetActive(bool isActive);
    void MaskAll() { Cover(Covers::All); }
    void MaskAllInvisible() { Cover(Covers::AllInvisible); }
    void UnmaskAll() { Cover(Covers::Nothing); }
    void SetUnmaskRegionCoordinate(Engine::Vector2 min, Engine::Vector2 max);
    // Around all of them and what lies between. When there are none, nothing is covered: nobody is locked in.
    void SetUnmaskRegionToMatch(const std::vector<Engine::RectTransform*>& targetRectTransforms,
                                const Engine::Camera* canvasCamera);
    void SetUnmaskRegionToMatch(const std::vector<TransformMaskingInfo>& allMaskingInformation);

    bool HasHighlight() const;
    // The highlight itself; what is drawn may be larger.
    Engine::Vector2 CurrentHighlightMinCoordinate() const { return _highlightMin; }
    Engine::Vector2 CurrentHighlightMaxCoordinate() const { return _highlightMax; }

private:
    enum class Covers { Nothing, AroundHighlight, All, AllInvisible };
    struct Hole {
        Engine::Vector2 min, max;
        Engine::Vector2 canvas;  // whose size the panels fill
        bool operator==(const Hole&) const = default;
    };
    class ScreenBounds;

    void Cover(Covers what);
    void Highlight(const ScreenBounds& bounds);
    void ResizeMasks(const Hole& hole);

    Engine::Ref<Engine::RectTransform> _canvasRect, _highlightRect;
    Engine::Ref<Engine::SceneObject> _maskRoot;
    Engine::Ref<Engine::RectTransform> _maskLeft, _maskRight, _maskTop, _maskBottom;  // around the highlight
    Engine::Ref<Engine::RectTransform> _maskAll, _maskAllInvisible;
    float _highlightRegionScale = 1;

    Engine::Vector2 _highlightMin, _highlightMax;
    Omber::Tutorial::Deferred<Hole> _hole;
};

}  // namespace Tavrin::TutorialScreenMask
