#pragma once

#include "engine/math/Vector.h"

class IGeneralRenderer;

namespace Tavrin::Omber::Common::SimpleAnimation {

// What is done to a renderer over time, whatever kind of component steps it.
class IRendererAnimImpl {
public:
    virtual ~IRendererAnimImpl() = default;
    virtual void Initialize(IGeneralRenderer& renderer) = 0;
    virtual void Restore(IGeneralRenderer& renderer) = 0;
    virtual void UpdateImpl(IGeneralRenderer& renderer, float deltaTime) = 0;
};

// Lets the picture vanish.
class DissolveAnimImpl final : public IRendererAnimImpl {
public:
    static constexpr const char* kMember = "_dissolveAnimImpl";  // of the animators that have one

    explicit DissolveAnimImpl(float speed = 1) : _speed(speed) {}
    void Fields(Engine::FieldVisitor& v) { v("speed", _speed); }

    void Initialize(IGeneralRenderer&) override {}
    void Restore(IGeneralRenderer& renderer) override;
    void UpdateImpl(IGeneralRenderer& renderer, float deltaTime) override;

private:
    void Show(IGeneralRenderer& renderer) const;

    float _speed;  // 1: in a second
    float _currentProgress = 0;
};

// Lets the texture run over the shape.
class ScrollTextureAnimImpl final : public IRendererAnimImpl {
public:
    static constexpr const char* kMember = "scrollTextureImpl";

    explicit ScrollTextureAnimImpl(Engine::Vector2 uvStart = {}, Engine::Vector2 uvSpeed = {}, float loopTimeLength = 0)
        : _uvStart(uvStart), _uvSpeed(uvSpeed), _loopTimeLength(loopTimeLength) {}
    void Fields(Engine::FieldVisitor& v) {
        v("uvStart", _uvStart);
        v("uvSpeed", _uvSpeed);
        v("loopTimeLength", _loopTimeLength);
    }

    void Initialize(IGeneralRenderer& renderer) override;
    void Restore(IGeneralRenderer& renderer) override;
    void UpdateImpl(IGeneralRenderer& renderer, float deltaTime) override;

private:
    Engine::Vector2 _uvStart, _uvSpeed;  // in textures, and textures a second
    float _loopTimeLength;               // after so many seconds it begins anew; 0: never
    Engine::Vector2 _originStartOffset;
    float _elapsedTime = 0;
};

}  // namespace Tavrin::Omber::Common::SimpleAnimation
