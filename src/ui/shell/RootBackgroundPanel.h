#pragma once

#include <array>
#include <cstdint>

#include "ui/shell/SimpleUIController.h"

namespace Engine {
class ParticleSystem;
}

// The background that the pages of the menu share, in layers.
class IRootBackgroundPanel {
public:
    enum class LayerType : std::int32_t { A, A_2, B, B_2 };

    virtual ~IRootBackgroundPanel() = default;
    virtual void ShowAll() = 0;
    virtual void HideAll() = 0;
    // Until everything is shown again.
    virtual void HideChildLayer(LayerType type) = 0;
    // Its entrance, or its change from one page to the next.
    virtual Tavrin::Tessel::Routine EnterOrSwitch() = 0;
};

class RootBackgroundPanel : public Engine::Component, public IRootBackgroundPanel {
public:
    void Fields(Engine::FieldVisitor& v) override;
    void OnCreate() override { _childMotionController.RegisterRoot(Object()); }

    void ShowAll() override;
    void HideAll() override { Object().SetActive(false); }
    void HideChildLayer(LayerType type) override;
    Tavrin::Tessel::Routine EnterOrSwitch() override;

private:
    std::array<Engine::Ref<Engine::SceneObject>*, 4> Layers() { return {&_layerA, &_layerA2, &_layerB, &_layerB2}; }

    Tavrin::Omber::GUI::SimpleUIController _childMotionController;
    Engine::Ref<Engine::ParticleSystem> _smokeParticle;
    Engine::Ref<Engine::SceneObject> _loadingObject, _layerA, _layerA2, _layerB, _layerB2;
};
