#include "sequencer/events/RendererEvents.h"

#include "engine/core/Error.h"
#include "engine/render/Particles.h"
#include "engine/render/SpriteRenderer.h"
#include "engine/scene/Transform.h"
#include "sequencer/model/KSequence.h"
#include "sequencer/stage/Bodies.h"
#include "sequencer/targets/KAbstractOwnerTimeline.h"

namespace Kyrra {

Renderer* KRendererTrack::GetRenderer() const {
    const Transform* owner = Owner();
    return owner ? owner->Object().Get<Renderer>() : nullptr;
}

KRendererTrack& KRendererEvent::RendererTrack() const {
    auto* track = dynamic_cast<KRendererTrack*>(Parent());
    if (!track) throw Exception("a renderer event stands on a track of another kind");
    return *track;
}

// ---- KColorGradientEvent -------------------------------------------------------------------------------------------

void KColorGradientEvent::SetDefaultValues() {
    gradient1 = Gradient({{{1, 1, 1}, 0}, {{1, 1, 1}, 1}}, {{1, 0}, {0, 1}});
    gradient2 = Gradient({{{0, 0, 0}, 0}, {{0, 0, 0}, 1}}, {{1, 0}, {1, 1}});
}

void KColorGradientEvent::OnTrigger() {
    OnReverseFinish();
    if (const auto* sprite = dynamic_cast<SpriteRenderer*>(_now->renderer.Get())) _now->origSpriteColor = sprite->color;
}
void KColorGradientEvent::OnReverseFinish() { _now->renderer = RendererTrack().GetRenderer(); }

void KColorGradientEvent::ApplyProperty(float t) {
    Renderer* renderer = _now->renderer.Get();
    if (!renderer) return;
    const Color first = gradient1 ? gradient1->Evaluate(t) : Color();
    if (auto* sprite = dynamic_cast<SpriteRenderer*>(renderer)) {
        sprite->color = first;
        return;
    }
    PropertyBlock block = renderer->GetPropertyBlock();
    if (dynamic_cast<ParticleRenderer*>(renderer)) {
        block.Set("_TintColor", first);
    } else {
        block.Set("_Color", first);
        if (gradient2) block.Set("_AddColor", gradient2->Evaluate(t));
    }
    renderer->SetPropertyBlock(std::move(block));
}

void KColorGradientEvent::OnFinish() {
    if (clearAtEnd) Restore();
}

void KColorGradientEvent::Restore() {
    Renderer* renderer = _now->renderer.Get();
    if (auto* sprite = dynamic_cast<SpriteRenderer*>(renderer)) {
        sprite->color = _now->origSpriteColor;
    } else if (renderer) {
        renderer->SetPropertyBlock({});
    }
}

// ---- KChangeDrawOrderEvent -----------------------------------------------------------------------------------------

void KChangeDrawOrderEvent::OnInit() {
    if (_now->isChanged) return;
    _now->places.clear();
    const Transform* owner = Owner();
    if (!owner) return;
    for (Renderer* renderer : owner->Object().GetAllInChildren<Renderer>(true)) {
        _now->places.emplace_back().renderer = renderer;
    }
}

void KChangeDrawOrderEvent::OnTrigger() {
    if (std::exchange(_now->isChanged, true)) return;
    for (Place& place : _now->places) {
        if (!place.renderer) continue;
        place.layer = place.renderer->Layer();
        place.order = place.renderer->SortingOrder();
        place.renderer->SetSortingLayer({SortingLayer});
        place.renderer->SetSortingOrder(SortingOrder);
    }
}

void KChangeDrawOrderEvent::OnFinish() {
    if (!std::exchange(_now->isChanged, false)) return;
    for (const Place& place : _now->places) {
        if (!place.renderer) continue;
        place.renderer->SetSortingLayer(place.layer);
        place.renderer->SetSortingOrder(place.order);
    }
}

// ---- KHighlightEvent -----------------------------------------------------------------------------------------------

namespace {

void SetLayer(SceneObject& object, std::string_view name) { object.SetLayerInChildren(Layers::NumberOf(name)); }
constexpr std::string_view kHighlighted = "Highlighted", kNormal = "GamePlayCharacter";

}  // namespace

void KHighlightEvent::EachTarget(bool raise) const {
    const KAbstractOwnerTimeline* timeline = AbstractTimeline();
    for (const int index : highlightTargetIndex) {
        const Transform* body = timeline ? timeline->GetComponentOnTarget<Transform>(index) : nullptr;
        if (!body) continue;
        const int layer = Layers::NumberOf(kHighlighted);
        if (auto* view = body->Object().Get<IViewObject>()) {
            raise ? view->FocusTo(layer) : view->UnfocusFrom(layer);
        } else {
            SetLayer(body->Object(), raise ? kHighlighted : kNormal);
        }
    }
}

void KHighlightEvent::CollectEffects() {
    _now->effects.clear();
    const SharedTimelines shown = Sequence() ? Sequence()->GetDisplayTimelines() : nullptr;
    if (!shown) return;
    const auto collect = [&](const KTimeline& timeline) {
        if (const Transform* owner = timeline.IsInit() ? timeline.Owner() : nullptr)
            _now->effects.push_back(&owner->Object());
    };
    for (const Box<KTimeline>& each : shown->items) {
        const KAbstractOwnerTimeline* timeline = each->AsOwnerTimeline();
        if (!timeline || timeline->TargetList().size() <= KAbstractOwnerTimeline::OWNER) continue;
        if (timeline->TargetList()[KAbstractOwnerTimeline::OWNER]->Type() != AbstractOwnerType::GeneratedObject)
            continue;
        collect(*timeline);
        for (const auto& shadow : timeline->Shadows()) collect(*shadow);
    }
}

void KHighlightEvent::OnTrigger() {
    if (std::exchange(_now->isHighlight, true)) return;
    EachTarget(true);
    CollectEffects();
    for (const auto& effect : _now->effects) SetLayer(*effect, kHighlighted);
}

void KHighlightEvent::OnFinish() {
    if (!std::exchange(_now->isHighlight, false)) return;
    EachTarget(false);
    for (const auto& effect : std::exchange(_now->effects, {})) {
        if (effect) SetLayer(*effect, kNormal);
    }
}

}  // namespace Kyrra
