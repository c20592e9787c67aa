#include "battle/view/stage/IBattleCharacterView.h"

#include "battle/model/core/SkillBattleCommandResult.h"
#include "battle/view/stage/IBattle.h"
#include "battle/view/stage/IBattleLevel.h"
#include "engine/scene/Transform.h"
#include "sequencer/model/KSequence.h"

namespace GamePlay {

Engine::SceneObject& IBattleCharacterView::BodyObject() const { return Body().Object(); }

const std::vector<BattleModel::BuffForView>& IBattleCharacterView::BuffListForView() const {
    static const std::vector<BattleModel::BuffForView> none;
    return none;
}

void IBattleCharacterView::SetTargets(Kyrra::KSequence& sequence, const BattleModel::SkillBattleCommandResult& result) {
    const ITargetableManager* views = IBattle::Current();
    if (IBattleLevel* level = IBattleLevel::Current(); level && !views) views = level->CurrentTargetableManager();
    if (views) sequence.SetTargetViews(views->AllTargetListsToView(result.TargetsDetail));
}

}  // namespace GamePlay
