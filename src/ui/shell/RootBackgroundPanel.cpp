#include "ui/shell/RootBackgroundPanel.h"

#include "engine/core/Clock.h"
#include "engine/render/Particles.h"

using Tavrin::Tessel::Routine;

void RootBackgroundPanel::Fields(Engine::FieldVisitor& v) {
    v("_smokeParticle", _smokeParticle);
    v("_loadingObject", _loadingObject);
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

Routine RootBackgroundPanel::EnterOrSwitch() { return Enter(this); }

Routine RootBackgroundPanel::Enter(Engine::Hold<RootBackgroundPanel> self) {
    constexpr double kLead = 0.1;
    if (!self->IsPresent()) co_return;
    self->_loadingObject->SetActive(false);
    self->_childMotionController.Trigger(SimpleUIBase::TriggerType::OnUiPanelShow);
    self->_smokeParticle->Stop();
    self->_smokeParticle->Play();
    const double end = self->Clock().RealTime() + kLead;
    while (self->Clock().RealTime() < end) co_yield Tavrin::Tessel::NextFrame;
}
