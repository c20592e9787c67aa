#include "battle/view/stage/IBattleCharacterView.h"

#include "engine/scene/Transform.h"

namespace GamePlay {

Engine::SceneObject& IBattleCharacterView::BodyObject() const { return Body().Object(); }

const std::vector<BattleModel::BuffForView>& IBattleCharacterView::BuffListForView() const {
    static const std::vector<BattleModel::BuffForView> none;
    return none;
}

}  // namespace GamePlay
