#pragma once

// One piece of an effect that is played by time: an animator, a renderer, particles, a trail.
class IVFXPlayer {
public:
    virtual ~IVFXPlayer() = default;
    virtual void Reset() = 0;
    virtual void Advanced(float deltaTime) = 0;
    virtual void Sample(float time) = 0;
    virtual void SetEnabled(bool flag) = 0;
    virtual void SetLoop(bool loop) = 0;
};
