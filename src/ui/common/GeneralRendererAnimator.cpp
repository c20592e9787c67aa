#include "ui/common/GeneralRendererAnimator.h"

void GeneralRendererAnimator::Initialize() {
    _generalRenderer = Wrap();
    if (_generalRenderer) RendererAnimImpl().Initialize(*_generalRenderer);
}

void GeneralRendererAnimator::Restore() {
    if (_generalRenderer && _generalRenderer->IsPresent()) RendererAnimImpl().Restore(*_generalRenderer);
}

void GeneralRendererAnimator::UpdateImpl(float deltaTime) {
    if (_generalRenderer && _generalRenderer->IsPresent()) RendererAnimImpl().UpdateImpl(*_generalRenderer, deltaTime);
}
