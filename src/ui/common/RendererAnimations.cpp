/*
 * Steps two effects on a renderer: a dissolve written to its property block and a scroll written
 * to its material's texture offset. Both keep their own progress and are given only the time step.
 * Restore puts the dissolve back to zero, and the scroll's offset back to what Initialize found.
 */
#include "ui/common/RendererAnimations.h"

#include "ui/common/GeneralRenderer.h"

namespace Tavrin::Omber::Common::SimpleAnimation {

void DissolveAnimImpl::Show(IGeneralRenderer& renderer) const {
    // Starting from the renderer's present block keeps its other properties when the block is set
    // again.
    Engine::PropertyBlock block = renderer.GetPropertyBlock();
    block.Set("_Progress", _currentProgress);
    renderer.SetPropertyBlock(std::move(block));
}

void DissolveAnimImpl::Restore(IGeneralRenderer& renderer) {
    _currentProgress = 0;
    Show(renderer);
}

void DissolveAnimImpl::UpdateImpl(IGeneralRenderer& renderer, float deltaTime) {
    if (_currentProgress >= 1) return;
    _currentProgress += _speed * deltaTime;
    Show(renderer);
}

void ScrollTextureAnimImpl::Initialize(IGeneralRenderer& renderer) {
    Engine::Vector2& offset = renderer.Material().mainTextureOffset;
    _originStartOffset = std::exchange(offset, _uvStart);
    _elapsedTime = 0;
}

void ScrollTextureAnimImpl::Restore(IGeneralRenderer& renderer) {
    renderer.Material().mainTextureOffset = _originStartOffset;
}

void ScrollTextureAnimImpl::UpdateImpl(IGeneralRenderer& renderer, float deltaTime) {
    _elapsedTime += deltaTime;
    // With a loop of 2 seconds, 1.9 plus a step of 0.3 becomes 0.2. The check keeps a zero length
    // from reaching fmod, which would give NaN.
    if (_loopTimeLength > 0.000001f) _elapsedTime = std::fmod(_elapsedTime, _loopTimeLength);
    renderer.Material().mainTextureOffset = _uvStart + _uvSpeed * _elapsedTime;
}

}  // namespace Tavrin::Omber::Common::SimpleAnimation
