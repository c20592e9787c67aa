#pragma once

#include <array>
#include <deque>
#include <map>
#include <memory>
#include <vector>

#include "async/composable/CoroutineExecuter.h"
#include "battle/view/stage/BattleScenery.h"
#include "engine/math/Curve.h"
#include "engine/scene/Templates.h"
#include "quest/texts/FloatingTextAction.h"

namespace Engine {
class MeshText;
class SpriteRenderer;
}  // namespace Engine

namespace Tavrin::Omber::QuestGUI::FloatingText {

// How the texts of one kind look.
struct FloatingTextTemplate {
    std::array<Engine::Color, 4> frontColor;  // of the corners
    Engine::Color backColor;

    void Fields(Engine::FieldVisitor& v) {
        v("frontColor", frontColor);
        v("backColor", backColor);
    }
};

// One text that rises and fades: its face, what lies behind it, and a picture for armour that breaks.
class FloatingText : public Engine::Component {
public:
    // To its end, which is also that of its object.
    Tavrin::Tessel::Routine StartFloat(FloatingTextParameter parameter, int layer);

    void Fields(Engine::FieldVisitor& v) override;
    void OnCreate() override;

private:
    Tavrin::Tessel::Routine Float(Engine::Vector3 from, Engine::Vector3 to);
    void Show(float ratio);

    Engine::Curve scaleCurve, opacityCurve, backgroundScaleCurve, backgroundOpacityCurve;  // over its whole time
    float processTime = 2;
    FloatingTextTemplate HealColorTemplate, DamageColorTemplate, ArmorUpColorTemplate, ArmorDownColorTemplate;

    std::vector<Engine::MeshText*> _textMeshes;
    std::vector<Engine::SpriteRenderer*> _backgrounds;
};

// Sends up the numbers of all battlers, and those of one battler after each other, so that they don't cover each other.
class TextMeshManager : public Engine::Component, public GamePlay::IFloatingTexts {
public:
    static TextMeshManager* Instance();

    void SendFloatingTextAction(std::int64_t instanceId, std::unique_ptr<IFloatingTextAction> action);

    void ShowHP(const GamePlay::IBattleCharacterView& battler, const Engine::Vector3& position, int hpChange) override;
    void ShowArmor(const GamePlay::IBattleCharacterView& battler, const Engine::Vector3& position, int armorChange,
                   bool isBreakArmor) override;
    void ShowDamageWithArmor(const GamePlay::IBattleCharacterView& battler, const Engine::Vector3& position,
                             int hpChange, int armorChange, bool isBreakArmor) override;

    void SetFloatingText(Engine::AssetRef<Engine::Template> text) { _floatingText = std::move(text); }

    void Fields(Engine::FieldVisitor& v) override { v("floatingText", _floatingText); }
    void OnCreate() override { _instance = this; }
    void OnUpdate() override;

private:
    struct Queue {
        std::deque<std::unique_ptr<IFloatingTextAction>> actions;
        float wait = 0;  // seconds until the next one
    };

    void CreateFloatingText(const FloatingTextParameter& parameter);

    static inline Engine::Ref<TextMeshManager> _instance;

    Engine::AssetRef<Engine::Template> _floatingText;
    std::map<std::int64_t, Queue> _characterFloatingTextQueue;
    Dravel::CoroutineExecuter _executer{*this};
};

}  // namespace Tavrin::Omber::QuestGUI::FloatingText
