#pragma once

#include "battle/view/stage/BattleActors.h"
#include "battle/view/stage/BattleScenery.h"
#include "data/player/QuestResults.h"

class BattleData;

namespace GamePlay {

// A level, as the battles in it know it.
class IBattleLevel : public ILevelStage {
public:
    BattleActors& Actors() override = 0;
    BattleScenery& Scenery() override = 0;
    // How the run stands that it belongs to.
    virtual const std::shared_ptr<BattleData>& PlayerBattleData() = 0;

    virtual bool HasCutscene() { return false; }  // anywhere in it, not only before this battle
    // The run is over. The first call counts.
    virtual void LevelEnd(Tavrin::Omber::LeaveQuestResult result) = 0;
};

}  // namespace GamePlay
