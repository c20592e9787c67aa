#include "quest/road/WayItems.h"

#include "async/executors/Coroutine.h"
#include "async/util/CommonUtility.h"
#include "engine/anim/Spline.h"
#include "engine/scene/OwnedObject.h"
#include "engine/scene/Templates.h"
#include "quest/level/LevelInfo.h"
#include "quest/level/LevelManagerView.h"
#include "quest/road/LevelRoadView.h"

namespace Tavrin::Omber::QuestRoad {

using namespace Engine;
using GamePlay::LevelManagerView;
using Tessel::Routine;

void WayItems::Fields(FieldVisitor& v) {
    v("_item", _item);
    v("_pickedItem", _pickedItem);
}

Routine WayItems::Lay(LevelManagerView& level) {
    const float current = level.WalkingPresenter().CurrentDistance();
    for (const int index : level.Level().EventData->GetBattlesIndices()) {
        const float way = level.Scenery().Road->GetRoadPointDistance(index) - current;
        if (way > 0.00001f) return Lie(level, current + CommonUtility::SystemRandomRange(way / 3, way * 2 / 3));
    }
    return {};
}

Routine WayItems::Lie(LevelManagerView& level, float distance) {
    constexpr float kReach = 0.1f, kHeight = 0.35f, kSecondsToFade = 3;
    const Vector3 place = level.Scenery().Road->RoadSpline().PositionByDistance(distance) + Vector3(0, kHeight);
    {
        const OwnedObject item(Instantiate(_item, {.position = place}));
        while (level.WalkingPresenter().CurrentDistance() + kReach <= distance) {
            co_yield Tessel::NextFrame;
            if (IsDying()) co_return;
        }
    }
    level.Scenery().MainAudioPresenter()->PlayGameAudio("battle_run_soul");
    const OwnedObject picked(Instantiate(_pickedItem, {.position = place}));
    co_yield Tessel::Coroutine::Sleep(kSecondsToFade);
}

}  // namespace Tavrin::Omber::QuestRoad
