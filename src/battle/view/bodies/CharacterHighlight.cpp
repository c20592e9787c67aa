#include "battle/view/bodies/CharacterHighlight.h"

#include <cmath>
#include <numbers>

#include "battle/view/stage/IBattleCharacterView.h"
#include "engine/render/Renderer.h"
#include "engine/scene/Transform.h"

using namespace Engine;
using Tavrin::Tessel::NextFrame;
using Tavrin::Tessel::Routine;

void CharacterHighlightController::Fields(FieldVisitor& v) {
    v("duration", duration);
    v("max", max);
    v("min", min);
}

void CharacterHighlightController::Highlight() {
    if (std::exchange(_isHighlighted, true)) return;
    // The display, to which this belongs, has moved since the last time.
    if (const auto* battler = GetInParents<GamePlay::IBattleCharacterView>()) {
        constexpr float kBehind = 0.1f;
        Transform().SetRotation({});
        Transform().SetPosition(battler->GetBounds().centre + Transform().Forward() * kBehind);
    }
    _executer.Run(Blink());
}

void CharacterHighlightController::CleanHighlight() {
    _isHighlighted = false;
    _executer.Clear();
    SetAlpha(0);
}

Routine CharacterHighlightController::Blink() {
    for (float frame = 0; frame <= duration; ++frame) {
        SetAlpha(Lerp(min, max, std::sin(std::numbers::pi_v<float> * frame / duration)));
        co_yield NextFrame;
    }
}

void CharacterHighlightController::SetAlpha(float alpha) {
    auto* renderer = Get<Renderer>();
    if (!renderer) return;
    PropertyBlock block = renderer->GetPropertyBlock();
    block.Set("_Alpha", alpha);
    renderer->SetPropertyBlock(std::move(block));
}

void CharacterColorModifier::OnEnable() {
    auto* renderer = Get<Renderer>();
    if (!renderer) return;
    PropertyBlock block = renderer->GetPropertyBlock();
    block.Set("_Color", _multiplyColor);
    renderer->SetPropertyBlock(std::move(block));
}
