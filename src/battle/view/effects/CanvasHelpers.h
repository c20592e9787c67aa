#pragma once

// Small components of canvases and effects in quests.

#include "engine/scene/Component.h"
#include "sequencer/model/KSequence.h"

// On an effect that is only there for a frame, or that others play by its sequence.
class PlayPrefabHelper : public Engine::Component {
public:
    bool autoDestroy = false;

    Kyrra::KSequence* Sequence() const { return Get<Kyrra::KSequence>(); }

    void Fields(Engine::FieldVisitor& v) override { v("autoDestroy", autoDestroy); }
    void OnUpdate() override {
        if (autoDestroy) Destroy(&Object());
    }
};

// A box that grows with its content, within limits.
class CompositeImage : public Engine::Component {
public:
    void SetSize(float x, float y);
    Engine::Vector2 currentSize() const;
    Engine::Vector3 currentPosition() const;  // in the world

    void Fields(Engine::FieldVisitor& v) override;

private:
    Engine::Vector2 _minSize, _maxSize{10000, 10000};
};

// Lets the height decide on screens that are wider than the page, so that all of it is there.
class CustomCanvasScale : public Engine::Component {
public:
    void OnStart() override;
};

// Lets the height decide on narrower ones, so that the page covers the screen.
class CustomLoadingCanvasScaler : public Engine::Component {
public:
    void OnStart() override;
};
