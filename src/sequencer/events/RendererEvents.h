#pragma once

// Events that change how bodies are drawn.

#include "engine/math/Gradient.h"
#include "engine/render/Renderer.h"
#include "sequencer/model/KTrack.h"

namespace Kyrra {

// Drives what the renderer of its body is drawn with.
class KRendererTrack final : public KTrack {
public:
    void Fields(FieldVisitor& v) override {
        KTrack::Fields(v);
        v.Own(14);
    }
    // None when the body isn't drawn by itself.
    Renderer* GetRenderer() const;
};

class KRendererEvent : public KEvent {
public:
    std::string PropertyName;  // of the material

    void Fields(FieldVisitor& v) override {
        KEvent::Fields(v);
        v.Own(121);
        v({"PropertyName", 1, Unless(0)}, PropertyName);
    }
    void OnUpdateEvent(int, float timeSinceTrigger) override { ApplyProperty(Fraction(timeSinceTrigger)); }
    virtual void ApplyProperty([[maybe_unused]] float t) {}

protected:
    // Throws on a track of another kind.
    KRendererTrack& RendererTrack() const;
};

// Tints the body: a sprite or an effect in the first colour; anything else also takes the second one on top.
class KColorGradientEvent final : public KRendererEvent {
public:
    std::optional<Gradient> gradient1, gradient2;
    bool clearAtEnd = true;

    void Fields(FieldVisitor& v) override {
        KRendererEvent::Fields(v);
        v.Own(15);
        v({"gradient1", 1}, gradient1);
        v({"gradient2", 2}, gradient2);
        v({"clearAtEnd", 3}, clearAtEnd);
    }
    void SetDefaultValues() override;
    void OnTrigger() override;
    void OnFinish() override;
    void OnReverseTrigger() override { Restore(); }
    void OnReverseFinish() override;
    void ApplyProperty(float t) override;

private:
    struct State {
        Ref<Renderer> renderer;
        Color origSpriteColor;
    };
    void Restore();

    RunTime<State> _now;
};

// Draws all of the body in another place of the order.
class KChangeDrawOrderEvent final : public KEvent {
public:
    std::int32_t SortingLayer = 0, SortingOrder = 0;

    void Fields(FieldVisitor& v) override {
        KEvent::Fields(v);
        v.Own(30);
        v({"SortingLayer", 1}, SortingLayer);
        v({"SortingOrder", 2}, SortingOrder);
    }
    void OnInit() override;
    void OnTrigger() override;
    void OnFinish() override;
    void OnReverseTrigger() override { OnFinish(); }
    void OnReverseFinish() override { OnTrigger(); }

private:
    struct Place {
        Ref<Renderer> renderer;
        Engine::SortingLayer layer;
        int order = 0;
    };
    struct State {
        std::vector<Place> places;
        bool isChanged = false;
    };
    RunTime<State> _now;
};

// Lifts some of the targets, and the sequence's effects, out of the darkness behind a skill.
class KHighlightEvent final : public KEvent {
public:
    std::vector<std::int32_t> highlightTargetIndex;

    void Fields(FieldVisitor& v) override {
        KEvent::Fields(v);
        v.Own(19);
        v({"highlightTargetIndex", 1}, highlightTargetIndex);
    }
    void OnTrigger() override;
    void OnFinish() override;
    void OnReverseTrigger() override { OnFinish(); }
    void OnReverseFinish() override { OnTrigger(); }
    void OnStop() override { OnFinish(); }

private:
    struct State {
        std::vector<Ref<SceneObject>> effects;
        bool isHighlight = false;
    };
    void CollectEffects();
    void EachTarget(bool raise) const;

    RunTime<State> _now;
};

}  // namespace Kyrra
