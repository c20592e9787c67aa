#pragma once

#include <map>
#include <string>
#include <vector>

#include "engine/math/Vector.h"
#include "engine/scene/Component.h"
#include "tutorial/Deferred.h"

namespace Engine {
class Camera;
class CanvasGroup;
class CanvasScaler;
class Label;
class LocalizedParams;
class LocalizedText;
class RectTransform;
class SizeFitter;
}  // namespace Engine
namespace Tavrin::TutorialScreenMask {
class TutorialScreenMaskView;
}
struct TransformMaskingInfo;

namespace Tavrin::Omber::Tutorial {

// What a lesson lays over a screen: the mask, a text beside its highlight, and hands. Lessons name places on a screen
// of 1920 by 1080, from its lower left; on others they keep their distance from the middle.
class TutorialUiView : public Engine::Component {
public:
    enum class Facing { ToRight = 0, ToLeft = 1 };

    void Fields(Engine::FieldVisitor& v) override;
    void OnLateUpdate() override;

    void SetMaskActive(bool isActive);
    void MaskAll();
    void MaskAllInvisible();
    void SetUnmaskRegionToMatch(const std::vector<Engine::RectTransform*>& targetRectTransforms,
                                const Engine::Camera* canvasCamera);
    void SetUnmaskRegionToMatch(const std::vector<TransformMaskingInfo>& allMaskingInformation);
    void SetUnmaskRegionCoordinate(Engine::Vector2 min, Engine::Vector2 max);

    void SetTextActive(bool isActive);
    // The box has its size right after these two.
    void SetText(const std::string& text);
    void SetTerm(const std::string& termKey, const std::map<std::string, std::string>& parameters = {});
    void SetTextAlpha(float alpha);
    void SetTextPosition(Engine::Vector2 position);
    void SetUsePreferredTextWidth(bool usePreferredWidth);
    // Above the highlight if there is room, or else below it.
    void MatchTextPositionToMask();

    void SetFingerIndicatorActive(bool isActive);
    void SetFingerIndicatorPosition(Engine::Vector2 position);
    void SetFingerIndicatorFacing(Facing facing) { _fingerFacing.Want(facing); }
    void SetSlideFingerIndicatorActive(bool isActive);
    void SetSlideFingerIndicatorPosition(Engine::Vector2 position);

protected:
    static Engine::Vector3 ScaleOf(Facing facing) { return {facing == Facing::ToLeft ? -1.0f : 1.0f, 1, 1}; }
    // From the screen of lessons to this canvas.
    Engine::Vector2 OnCanvas(Engine::Vector2 position) const;
    // Points at something this wide: from the left if there is room.
    void PointAt(float left, float right, float y);
    Engine::Vector2 TextBoxLeft() const;

    Engine::Ref<TutorialScreenMask::TutorialScreenMaskView> _maskView;
    Engine::Ref<Engine::RectTransform> _slideFingerIndicatorRoot;

private:
    void ShowBoxSize();

    Engine::Ref<Engine::CanvasScaler> _canvasScaler;
    Engine::Ref<Engine::RectTransform> _canvasRect;

    Engine::Ref<Engine::RectTransform> _textRootRectTransform, _textBackgroundRectTransform;
    Engine::Ref<Engine::Label> _tutorialText;
    Engine::Ref<Engine::LocalizedText> _tutorialLocalize;
    Engine::Ref<Engine::LocalizedParams> _tutoriaLocalizationParamsManager;
    Engine::Ref<Engine::CanvasGroup> _textCanvasGroup;
    Engine::Ref<Engine::SizeFitter> _textBackgroundSizeFitter;
    float _textBackgroundFixedWidth = 0;

    Engine::Ref<Engine::RectTransform> _fingerIndicatorRoot, _fingerIndicatorImageRectTransform;

    Deferred<Engine::Vector2> _textPosition, _slideFingerPosition, _fingerPosition;
    Deferred<Facing> _fingerFacing;
};

}  // namespace Tavrin::Omber::Tutorial
