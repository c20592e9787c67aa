#include "sequencer/stage/ILevelStage.h"

ILevelStage& ILevelStage::Current() {
    static ILevelStage none;
    return _current ? *_current : none;
}

IStageActors& ILevelStage::Actors() {
    static IStageActors nobody;
    return nobody;
}

IStageScenery& ILevelStage::Scenery() {
    static IStageScenery nothing;
    return nothing;
}
