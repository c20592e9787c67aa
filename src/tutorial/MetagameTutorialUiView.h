#pragma once

#include <array>
#include <functional>
#include <vector>

#include "engine/core/Signal.h"
#include "tutorial/IMetagameTutorialExecutor.h"
#include "tutorial/TutorialUiView.h"

namespace Engine {
class ScrollView;
}

namespace Tavrin::Omber::Tutorial::Metagame {

// Over the menus somebody stands beside the text and tells it; where that would hide too much, only the face is there.
class MetagameTutorialUiView final : public TutorialUiView {
public:
    // Finds what a target is called by, as far as it is there.
    using Locator = std::function<std::vector<Engine::RectTransform*>(const std::string& param)>;
    using Locators = std::array<Locator, kMaskingTargets>;

    void Fields(Engine::FieldVisitor& v) override;

    Engine::Signal<> OnMaskAllMaskClicked;

    // Without a camera the targets' canvas lies on the screen.
    void Initialize(Locators unmaskRegionLocators, Engine::Camera* camera);
    void SetActive(bool isActive);
    void SetFigureActive(bool isActive);
    void SetFigureFacing(Facing facing);
    using TutorialUiView::SetUnmaskRegionToMatch;
    void SetUnmaskRegionToMatch(MaskingTarget target, const std::string& param);
    void MatchIndicatorPositionToMask();

private:
    // What is uncovered stays there: a finger that drags would bring something else into its place.
    void HoldStill(const std::vector<Engine::RectTransform*>& targets);
    void LetMove();

    Engine::Ref<Engine::RectTransform> _figureRoot, _figureImageRectTransform, _faceRoot;
    Locators _unmaskRegionLocators;
    Engine::Ref<Engine::Camera> _camera;
    std::vector<Engine::Ref<Engine::ScrollView>> _heldStill;
};

}  // namespace Tavrin::Omber::Tutorial::Metagame
