#include "battle/view/information/BattleTip.h"

#include "battle/view/camera/CameraRuler.h"
#include "battle/view/stage/BattleScenery.h"
#include "engine/core/Log.h"
#include "engine/text/Format.h"
#include "engine/ui/Label.h"

namespace GamePlay {

using namespace Engine;
using Tavrin::Tessel::NextFrame;
using Tavrin::Tessel::Routine;

void BattleTip::Fields(FieldVisitor& v) {
    v("_animClip", _animClip);
    v("_animatedObject", _animatedObject);
    v("battleTipText", battleTipText);
}

void BattleTip::OnCreate() { _animatedObject->SetActive(false); }

bool BattleTip::Sample(float time) {
    Engine::Sample(*_animClip, *_animatedObject, _animClip->PoseTime(time));
    return time >= _animClip->length;
}

Routine BattleTip::StartBattleTip(int currentBattleIndex, int totalBattleCount) {
    if (!_animClip) {
        Log::Error("No Animation Clip cached");
        co_return;
    }
    const auto isCameraMoving = [] {
        const CameraRuler* const ruler = BattleScenery::Current().Ruler.Get();
        return ruler && !ruler->IsCloseEnough();
    };
    while (isCameraMoving()) {
        co_yield NextFrame;
        if (IsDying()) co_return;
    }
    battleTipText->SetText(Format("{0}/{1}", currentBattleIndex, totalBattleCount));
    _animatedObject->SetActive(true);
    for (float time = 0; !Sample(time); time += Clock().Delta()) {
        co_yield NextFrame;
        if (IsDying()) co_return;
    }
    _animatedObject->SetActive(false);
}

}  // namespace GamePlay
