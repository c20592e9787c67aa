#include "sequencer/Sequencer.h"

#include "sequencer/events/TransformEvents.h"
#include "sequencer/players/KSequenceCollector.h"
#include "sequencer/players/SkillTiming.h"
#include "sequencer/targets/TargetableParts.h"
#include "ui/common/TransformControl.h"

void RegisterSequencer(Engine::Registry& registry) {
    registry.Add<Kyrra::KSequence>();
    registry.Add<KSequenceCollector>();
    registry.Add<GamePlay::BattleSkillView>();
    registry.Add<Kyrra::TargetablePartCollector>();
    registry.Add<Kyrra::KyrraGeneratedObject>();
    registry.Add<Kyrra::TransformModifierByTargets>();
    registry.Add<TransformControlComponent>();
}
