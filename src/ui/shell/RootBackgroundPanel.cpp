#include "ui/shell/RootBackgroundPanel.h"

#include "engine/core/Clock.h"
#include "engine/render/Particles.h"

using Tavrin::Tessel::Routine;

void RootBackgroundPanel::Fields(Engine::FieldVisitor& v) {
    v(Engine::Key("_smokeParticle").Optional(), _smokeParticle);
    v(Engine::Key("_loadingObject").Optional(), _loadingObject);
    v("_layerA", _layerA);
    v("_layerA2", _layerA2);
    v("_layerB", _layerB);
    v("_layerB2", _layerB2);
}

void RootBackgroundPanel::ShowAll() {
    Object().SetActive(true);
    for (const auto* layer : Layers()) (*layer)->SetActive(true);
}

void RootBackgroundPanel::HideChildLayer(LayerType type) {
    const auto index = static_cast<std::size_t>(type);
    if (index < Layers().size()) (*Layers()[index])->SetActive(false);
}

Routine RootBackgroundPanel::EnterOrSwitch() {
    constexpr double kLead = 0.1;
    if (!IsPresent()) co_return;
    if (_loadingObject) _loadingObject->SetActive(false);
    _childMotionController.Trigger(SimpleUIBase::TriggerType::OnUiPanelShow);
    if (_smokeParticle) {
        _smokeParticle->Stop();
        _smokeParticle->Play();
    }
    const double end = Clock().RealTime() + kLead;
    while (Clock().RealTime() < end) co_yield Tavrin::Tessel::NextFrame;
}
