#include "ui/common/UIParticleSystemCollection.h"

#include <algorithm>

#include "engine/core/Log.h"
#include "ui/common/ParticleSystemExtension.h"

namespace Tavrin::Omber::Common::CanvasUI {

using namespace Engine;

// ---- One system ----------------------------------------------------------------------------------------------------

void UIParticleSystemElement::Fields(FieldVisitor& v) {
    DescribeDrawing(v);
    v("maxParticles", maxParticles);
    v("targetParticleSystem", targetParticleSystem);
}

void UIParticleSystemElement::Initialize() {
    _renderer = targetParticleSystem ? targetParticleSystem->Get<ParticleRenderer>() : nullptr;
    _uiParticleImpl = _renderer ? MakeUIParticleImpl(*targetParticleSystem, *_renderer) : nullptr;
    if (_renderer) SetMaterial(_renderer->SharedMaterial());
}

void UIParticleSystemElement::Restore() {
    Stop();
    MarkDirty();
}
void UIParticleSystemElement::Play() {
    if (targetParticleSystem) ParticleSystemExtension::StartToPlay(*targetParticleSystem, false);
}
void UIParticleSystemElement::Stop() {
    if (targetParticleSystem) ParticleSystemExtension::StopPlaying(*targetParticleSystem, false);
}

const Texture* UIParticleSystemElement::MainTexture() const {
    if (Material() && Material()->mainTexture) return Material()->mainTexture.Get();
    return _renderer && _renderer->sprite ? _renderer->sprite->texture.Get() : nullptr;
}

void UIParticleSystemElement::BuildMesh(MeshBuilder& mesh) {
    if (!_uiParticleImpl || !targetParticleSystem || !_renderer) return;
    const auto& particles = targetParticleSystem->Particles();
    const auto count = std::min(particles.size(), static_cast<std::size_t>(std::max(maxParticles, 0)));
    for (std::size_t i = 0; i < count; ++i) _uiParticleImpl->ProjectParticlesOnCanvas(particles[i], mesh);

    // A sprite is a part of its texture.
    if (!_renderer->sprite || (Material() && Material()->mainTexture)) return;
    const Engine::Rect part = _renderer->sprite->Uv();
    for (int i = 0; i < mesh.Count(); ++i) {
        Vertex vertex = mesh.Get(i);
        vertex.uv = part.Min() + vertex.uv * part.Size();
        mesh.Set(i, vertex);
    }
}

// ---- All of an effect ----------------------------------------------------------------------------------------------

void UIParticleSystemCollection::Fields(FieldVisitor& v) {
    v("maxParticles", maxParticles);
    v("playOnAwake", playOnAwake);
}

void UIParticleSystemCollection::RefreshHierarchy() {
    while (SceneObject* old = Object().FindChild(targetContainerName)) Destroy(old);
    SceneObject* const container = SceneObject::Create(targetContainerName, &Object(), Space::Rect);
    container->Transform().SetLocalPosition({});
    _particleSystems.clear();
    for (ParticleSystem* system : Object().GetAllInChildren<ParticleSystem>()) {
        system->Object().SetLayer(Layers::NumberOf("IgnoreRendering"));
        SceneObject* const object = SceneObject::Create(system->Name(), container, Space::Rect);
        object->Transform().SetPosition(system->Transform().Position());
        object->Transform().SetRotation(system->Transform().Rotation());
        object->Transform().SetLocalScale(system->Transform().LocalScale());
        auto* const element = object->AddComponent<UIParticleSystemElement>();
        element->targetParticleSystem = system;
        element->maxParticles = maxParticles;
        _particleSystems.emplace_back(element);
    }
}

void UIParticleSystemCollection::ReadFromHierarchy() {
    _particleSystems.clear();
    const SceneObject* const container = Object().FindChild(targetContainerName);
    if (!container) return Log::Error("[UIParticleSystemCollection] UI Particle system container lost");
    for (auto* element : container->GetAllInChildren<UIParticleSystemElement>(true)) {
        _particleSystems.emplace_back(element);
    }
}

void UIParticleSystemCollection::Each(void (UIParticleSystemElement::*call)()) {
    for (const auto& element : _particleSystems) {
        if (element) (element.Get()->*call)();
    }
}

void UIParticleSystemCollection::Restore() {
    ReadFromHierarchy();
    Each(&UIParticleSystemElement::Restore);
}

void UIParticleSystemCollection::Initialize() {
    Each(&UIParticleSystemElement::Initialize);
    SetEnabled(playOnAwake);
    if (Enabled()) Play();
}

void UIParticleSystemCollection::UpdateImpl(float) {
    for (const auto& element : _particleSystems) {
        if (element) element->MarkDirty();
    }
}

void UIParticleSystemCollection::Play() {
    SetEnabled(true);
    Each(&UIParticleSystemElement::Play);
}
void UIParticleSystemCollection::Stop() { Each(&UIParticleSystemElement::Stop); }

}  // namespace Tavrin::Omber::Common::CanvasUI
