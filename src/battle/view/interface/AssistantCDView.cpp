#include "battle/view/interface/AssistantCDView.h"

#include "async/executors/Coroutine.h"
#include "engine/ui/Label.h"

namespace GamePlay {

using namespace Engine;
using Tavrin::Tessel::Coroutine;
using Tavrin::Tessel::Routine;

namespace {

constexpr float kBounceTime = 0.2f;

}  // namespace

void AssistantCDView::Fields(FieldVisitor& v) {
    v("_cdText", _cdText);
    v("_circlePart", _circlePart);
    v("_circleScaleCurve", _circleScaleCurve);
}

void AssistantCDView::OnCreate() { _circlePart->SetActive(false); }
void AssistantCDView::OnUpdate() { _executer.Update(Clock().Delta()); }

void AssistantCDView::SetCD(int cd) {
    if (std::exchange(_currentCD, cd) == cd) return;
    _circlePart->SetActive(cd >= 1);
    if (cd < 1) return;
    _cdText->SetText(std::to_string(cd));
    _executer.Clear();
    _executer.Run(Bounce());
}

Routine AssistantCDView::Bounce() {
    Engine::Transform& circle = _circlePart->Transform();
    for (float time = 0; time < kBounceTime; time += Coroutine::Delta()) {
        const float scale = _circleScaleCurve.Evaluate(time / kBounceTime);
        circle.SetLocalScale({scale, scale, 1});
        co_yield Tavrin::Tessel::NextFrame;
    }
    circle.SetLocalScale({1, 1, 1});
}

}  // namespace GamePlay
