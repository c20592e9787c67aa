#pragma once

#include "battle/view/information/SkillInfoContent.h"
#include "battle/view/stage/IBattleCharacterView.h"
#include "battle/view/stage/IBattleUI.h"
#include "engine/data/AssetRef.h"
#include "engine/scene/Component.h"

namespace BattleModel {
class BattleCharacter;
struct CastSkillInformationForPreview;
}  // namespace BattleModel
namespace Engine {
class Template;
}
class SceneCameraRenderPath;

namespace GamePlay {

// Marks on the battlefield: over those whom the player has chosen, and, while a skill is previewed, who would cast it
// and whom it would hit, lifted out of a darkened scene.
class BattleIndicator final : public Engine::Component,
                              public IBattleIndicator,
                              public Tavrin::Omber::BattleUIView::IBattleUIView {
public:
    using SkillInfoContent = Tavrin::Omber::BattleUIView::SkillInfoContent;

    void SetFriendCasters(const Views& views) override { _friendCasters = RefsTo(views); }
    void SetEnemies(const Views& views) override { _enemies = RefsTo(views); }
    void SetAssistants(const Views& views) override { _assistants = RefsTo(views); }
    void SetFriendAssignedTarget(IBattleCharacterView& target) override { AssignedFriendRef = &target; }
    void SetEnemyAssignedTarget(IBattleCharacterView& target) override { AssignedEnemyRef = &target; }
    void ShowAssignedIndicator() override { _isAssignedShown = true; }
    void HideAssignedIndicator() override { _isAssignedShown = false; }
    void CleanfocusAllCharacter() override;

    SkillInfoContent ShowSkillInformation(BattleModel::StoneType stoneType, int stoneNumber) override;
    SkillInfoContent ShowSkillInformation(int assistantIndex) override;
    ITargetable* GetCaster(BattleModel::StoneType stoneType) override;
    void SetBackgroundMask(float alpha) override;

    void Fields(Engine::FieldVisitor& v) override;
    // Marks follow those whom they belong to.
    void OnLateUpdate() override;

private:
    using View = Engine::Ref<IBattleCharacterView>;
    using Refs = std::vector<View>;

    // One mark on the screen, made when it is first shown.
    struct Marker {
        Engine::AssetRef<Engine::Template> source;
        Engine::Ref<Engine::SceneObject> object;

        void Show(const Engine::Vector3& position);
        void Hide() const;
    };

    static Refs RefsTo(const Views& views) { return {views.begin(), views.end()}; }
    IBattleCharacterView* CasterOf(BattleModel::StoneType stoneType) const;
    SkillInfoContent Describe(const BattleModel::BattleCharacter& caster,
                              const BattleModel::CastSkillInformationForPreview& preview);
    void Focus(Refs targets);
    void MarkAssigned(Marker& marker, const View& target);
    void MarkTargets();
    void GrowDark();

    Refs _friendCasters, _enemies, _assistants;
    View AssignedEnemyRef, AssignedFriendRef;
    bool _isAssignedShown = false;

    Marker _enemyAssigned, _friendAssigned, _arrowTop, _arrowRandom, _ringSingle, _ringGroup;

    Refs _focusedTargets;
    View _focusedCaster;
    bool _isRandom = false, _isAll = false;
    Engine::Ref<SceneCameraRenderPath> _maskedPath;
    int _maskId = -1;
    float _maskAlpha = 0, _shownMaskAlpha = 0;
};

}  // namespace GamePlay
