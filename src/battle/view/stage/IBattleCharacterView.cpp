#include "battle/view/stage/IBattleCharacterView.h"

#include "battle/model/core/SkillBattleCommandResult.h"
#include "battle/view/stage/BattleActors.h"
#include "engine/scene/Transform.h"
#include "sequencer/model/KSequence.h"

namespace GamePlay {

Engine::SceneObject& IBattleCharacterView::BodyObject() const { return Body().Object(); }

const std::vector<BattleModel::BuffForView>& IBattleCharacterView::BuffListForView() const {
    static const std::vector<BattleModel::BuffForView> none;
    return none;
}

void IBattleCharacterView::SetTargets(Kyrra::KSequence& sequence, const BattleModel::SkillBattleCommandResult& result) {
    const auto* const actors = dynamic_cast<BattleActors*>(&ILevelStage::Current().Actors());
    if (actors) sequence.SetTargetViews(actors->AllTargetListsToView(result.TargetsDetail));
}

}  // namespace GamePlay
