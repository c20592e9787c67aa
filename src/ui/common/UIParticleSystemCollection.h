#pragma once

#include "engine/ui/Graphic.h"
#include "ui/common/SimpleAnimator.h"
#include "ui/common/UIParticleImpl.h"

namespace Tavrin::Omber::Common::CanvasUI {

// Draws the particles of one system on a page, where they sort and clip like any picture.
class UIParticleSystemElement final : public Engine::Graphic {
public:
    int maxParticles = 2;  // more live ones aren't drawn
    Engine::Ref<Engine::ParticleSystem> targetParticleSystem;

    void Fields(Engine::FieldVisitor& v) override;
    void OnCreate() override { SetCatchesPointer(false); }

    void Initialize();
    void Restore();
    void Play();
    void Stop();

    const Engine::Texture* MainTexture() const override;
    void BuildMesh(Engine::MeshBuilder& mesh) override;

private:
    Engine::Ref<Engine::ParticleRenderer> _renderer;
    std::unique_ptr<IUIParticleImpl> _uiParticleImpl;
};

// On the topmost object of an effect that is shown on a page. Its particle systems go on living, but no camera draws
// them.
class UIParticleSystemCollection final : public Engine::Component, public ISimpleAnimator {
public:
    static constexpr const char* targetContainerName = "UIParticleContainer";

    int maxParticles = 10;  // of each system
    bool playOnAwake = false;

    void Fields(Engine::FieldVisitor& v) override;

    static void Methods(Engine::MethodList& m) { m("PlayParticles", &UIParticleSystemCollection::Play); }

    // For authors: makes an element for each particle system. They are stored with the effect.
    void RefreshHierarchy();

    void Restore() override;
    void Initialize() override;
    void UpdateImpl(float deltaTime) override;
    bool Enabled() const override { return IsActiveAndEnabled(); }
    void SetEnabled(bool enabled) override { Component::SetEnabled(enabled); }

    void Play();
    // What lives is seen to its end.
    void Stop();

private:
    void ReadFromHierarchy();
    void Each(void (UIParticleSystemElement::*call)());

    std::vector<Engine::Ref<UIParticleSystemElement>> _particleSystems;
};

}  // namespace Tavrin::Omber::Common::CanvasUI
