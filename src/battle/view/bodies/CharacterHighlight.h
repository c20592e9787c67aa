#pragma once

#include "async/composable/CoroutineExecuter.h"
#include "battle/view/stage/BattlerDisplay.h"
#include "engine/core/Clock.h"
#include "engine/math/Color.h"
#include "engine/scene/Component.h"

// A glow behind a battler, which flares up once when he is lifted out of the scene.
class CharacterHighlightController : public Engine::Component, public GamePlay::IHighlight {
public:
    float duration = 10;  // frames
    float max = 1, min = 0;

    void Highlight() override;
    void CleanHighlight() override;

    void Fields(Engine::FieldVisitor& v) override;
    void OnCreate() override { SetAlpha(0); }
    void OnUpdate() override { _executer.Update(Clock().Delta()); }

private:
    Tavrin::Tessel::Routine Blink();
    void SetAlpha(float alpha);

    bool _isHighlighted = false;
    Dravel::CoroutineExecuter _executer{*this};
};

// Tints a renderer, whatever else its block says.
class CharacterColorModifier : public Engine::Component {
public:
    void Fields(Engine::FieldVisitor& v) override { v("_multiplyColor", _multiplyColor); }
    void OnEnable() override;
    void OnFieldsChanged() override { OnEnable(); }

private:
    Engine::Color _multiplyColor;
};
