#include "battle/view/bodies/DummyBattleCharacterView.h"

#include "async/composable/ExecuterTable.h"
#include "battle/model/core/BattleCharacter.h"
#include "battle/model/core/SkillBattleCommandResult.h"
#include "battle/view/bodies/BattleCharacterView.h"
#include "battle/view/stage/BattleCharacterAsset.h"
#include "engine/scene/Templates.h"
#include "engine/text/Format.h"
#include "sequencer/players/KSequenceCollector.h"
#include "sequencer/players/PlaySequenceHelpers.h"

namespace GamePlay {

using namespace Engine;
using Tavrin::Tessel::NextFrame;
using Tavrin::Tessel::Routine;

KSequenceCollector* DummyBattleCharacterView::SequenceCollector() {
    auto* collector = Get<KSequenceCollector>();
    return collector ? collector : Object().AddComponent<KSequenceCollector>();
}

Box3 DummyBattleCharacterView::GetBounds() const { return Box3::FromSize(Transform().Position(), {1, 1, 1}); }

void DummyBattleCharacterView::InitializeModel(std::shared_ptr<const BattleCharacterAsset> asset) {
    _characterAsset = std::move(asset);
    GetNewModel();
}

const IBattleCharacterView::BattlerModel& DummyBattleCharacterView::getModel() {
    if (_characterModel) return _characterModel;
    Log::Warning(Format("Try to get character {0}'s model before it is constructed.", Name()));
    return _characterAsset ? GetNewModel() : _characterModel;
}

const IBattleCharacterView::BattlerModel& DummyBattleCharacterView::GetNewModel() {
    _characterModel = _characterAsset->character->Clone();
    _characterModel->SetAssetId(_characterAsset->name);
    return _characterModel;
}

BattleModel::StoneType DummyBattleCharacterView::Type() { return getModel()->StoneType(); }

void DummyBattleCharacterView::IntoBattle() {
    SetVisible(true);
    SetPhases(CharacterPhase::BATTLE);
}

Routine DummyBattleCharacterView::PerformSkillCoroutine(std::shared_ptr<BattleModel::SkillBattleCommandResult> result) {
    Kyrra::KSequence* sequence = SequenceCollector()->GetSequence(result->SkillID);
    if (!sequence) co_return;
    SetTargets(*sequence, *result);
    Kyrra::SingleSceneTimelineOnExecuterHelper player(*sequence, ExecuterTable::AlwaysRunExecutor(), false);
    player.Play(0);
    while (player.Update(1)) co_yield NextFrame;
    player.Stop();
}

IBattleCharacterView& CreateBattler(const std::shared_ptr<const BattleCharacterAsset>& asset, SceneObject* parent) {
    SceneObject* body = asset->prefab ? Instantiate(asset->prefab, CopyOptions{.parent = parent}) : nullptr;
    if (!body) body = SceneObject::Create(asset->name, parent);
    body->SetName(asset->name);
    body->Transform().SetLocalPosition({});
    const bool isEmptyPlace = asset->character->IsViewlessPlaceholder();
    auto* view = body->Get<IBattleCharacterView>();
    if (!view) {
        view = isEmptyPlace ? static_cast<IBattleCharacterView*>(body->AddComponent<DummyBattleCharacterView>())
                            : body->AddComponent<BattleCharacterView>();
    }
    view->Initialize(asset);
    return *view;
}

}  // namespace GamePlay
