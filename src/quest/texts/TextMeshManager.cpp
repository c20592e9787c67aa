#include "quest/texts/TextMeshManager.h"

#include "battle/view/camera/CameraRuler.h"
#include "battle/view/stage/IBattleCharacterView.h"
#include "engine/render/SpriteRenderer.h"
#include "engine/scene/Scenes.h"
#include "engine/text/MeshText.h"

namespace Tavrin::Omber::QuestGUI::FloatingText {

using namespace Engine;
using GamePlay::IBattleCharacterView;
using Tavrin::Tessel::NextFrame;
using Tavrin::Tessel::Routine;

// ---- FloatingText --------------------------------------------------------------------------------------------------

void FloatingText::Fields(FieldVisitor& v) {
    v("scaleCurve", scaleCurve);
    v("opacityCurve", opacityCurve);
    v("backgroundScaleCurve", backgroundScaleCurve);
    v("backgroundOpacityCurve", backgroundOpacityCurve);
    v("processTime", processTime);
    v("HealColorTemplate", HealColorTemplate);
    v("DamageColorTemplate", DamageColorTemplate);
    v("ArmorUpColorTemplate", ArmorUpColorTemplate);
    v("ArmorDownColorTemplate", ArmorDownColorTemplate);
}

void FloatingText::OnCreate() {
    _textMeshes = Object().GetAllInChildren<MeshText>();
    _backgrounds = Object().GetAllInChildren<SpriteRenderer>(true);
    for (SpriteRenderer* background : _backgrounds) background->SetEnabled(false);
}

Routine FloatingText::StartFloat(FloatingTextParameter parameter, int layer) {
    const FloatingTextTemplate& look = parameter.ColorType == ColorType::Damage      ? DamageColorTemplate
                                       : parameter.ColorType == ColorType::ArmorUp   ? ArmorUpColorTemplate
                                       : parameter.ColorType == ColorType::ArmorDown ? ArmorDownColorTemplate
                                                                                     : HealColorTemplate;
    for (std::size_t i = 0; i < _textMeshes.size(); ++i) {
        _textMeshes[i]->SetText(parameter.Text);
        _textMeshes[i]->Change([&](TextSettings& settings) {
            settings.size = static_cast<float>(parameter.Size);
            if (i == 0) settings.corners = look.frontColor;
            if (i == 1) settings.color = settings.outlineColor = look.backColor;
        });
        _textMeshes[i]->Object().SetLayer(layer);
    }
    for (SpriteRenderer* background : _backgrounds) {
        background->SetEnabled(parameter.WithBackground);
        background->Object().SetLayer(layer);
    }
    Show(0);  // it is drawn in this frame already
    return Float(parameter.Position, parameter.TargetPos);
}

void FloatingText::Show(float ratio) {
    const auto scale = [&](const Component& part, const Curve& curve) {
        const float size = curve.Evaluate(ratio);
        part.Transform().SetLocalScale({size, size, size});
    };
    for (MeshText* text : _textMeshes) {
        scale(*text, scaleCurve);
        text->SetAlpha(opacityCurve.Evaluate(ratio));
    }
    for (SpriteRenderer* background : _backgrounds) {
        if (!background->IsEnabled()) continue;
        scale(*background, backgroundScaleCurve);
        background->color.a = backgroundOpacityCurve.Evaluate(ratio);
    }
}

Routine FloatingText::Float(Vector3 from, Vector3 to) {
    for (float t = 0; t < processTime; t += Clock().Delta()) {
        Transform().SetPosition(Lerp(from, to, t / processTime));
        Show(t / processTime);
        co_yield NextFrame;
        if (IsDying()) co_return;
    }
    Transform().SetPosition(to);
    Show(1);
    Destroy(&Object());
}

// ---- TextMeshManager -----------------------------------------------------------------------------------------------

TextMeshManager* TextMeshManager::Instance() { return _instance.Get(); }

void TextMeshManager::SendFloatingTextAction(std::int64_t instanceId, std::unique_ptr<IFloatingTextAction> action) {
    _characterFloatingTextQueue[instanceId].actions.push_back(std::move(action));
}

void TextMeshManager::OnUpdate() {
    constexpr float kApart = 0.3f;  // seconds; less when many wait, or they would tell of what is long over
    _executer.Update(Clock().Delta());
    for (auto& [id, queue] : _characterFloatingTextQueue) {
        queue.wait -= Clock().Delta();
        if (queue.actions.empty() || queue.wait > 0) continue;
        queue.wait = kApart / static_cast<float>(queue.actions.size());
        const auto action = std::move(queue.actions.front());
        queue.actions.pop_front();
        for (const FloatingTextParameter& parameter : action->EvaluateParameter()) CreateFloatingText(parameter);
    }
}

void TextMeshManager::CreateFloatingText(const FloatingTextParameter& parameter) {
    SceneObject* object = Instantiate(_floatingText, {.position = parameter.Position, .rotation = Quaternion()});
    auto* text = object ? object->Get<FloatingText>() : nullptr;
    if (text) _executer.Run(text->StartFloat(parameter, Layers::UI));
}

// ---- What battlers ask for -----------------------------------------------------------------------------------------

namespace {

UIProjectFunc Projection() {
    return [ruler = GamePlay::BattleScenery::Current().Ruler](const Vector3& point, bool doClamp) {
        return ruler ? ruler->GameviewToUIPoint(point, doClamp) : point;
    };
}

std::int64_t IdOf(const IBattleCharacterView& battler) { return battler.BodyObject().Id(); }

}  // namespace

void TextMeshManager::ShowHP(const IBattleCharacterView& battler, const Vector3& position, int hpChange) {
    SendFloatingTextAction(IdOf(battler),
                           std::make_unique<CharacterBloodChangeFloatingTextAction>(position, hpChange, Projection()));
}

void TextMeshManager::ShowArmor(const IBattleCharacterView& battler, const Vector3& position, int armorChange,
                                bool isBreakArmor) {
    SendFloatingTextAction(IdOf(battler), std::make_unique<CharacterArmorChangeFloatingTextAction>(
                                              position, armorChange, isBreakArmor, Projection()));
}

void TextMeshManager::ShowDamageWithArmor(const IBattleCharacterView& battler, const Vector3& position, int hpChange,
                                          int armorChange, bool isBreakArmor) {
    SendFloatingTextAction(IdOf(battler), std::make_unique<CharacterDamageWithArmorFloatingTextAction>(
                                              position, hpChange, armorChange, isBreakArmor, Projection()));
}

}  // namespace Tavrin::Omber::QuestGUI::FloatingText
