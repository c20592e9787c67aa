#include "quest/talk/CutsceneUIGroup.h"

#include "engine/ui/Button.h"
#include "quest/phases/CutsceneManagerView.h"
#include "quest/talk/DialogMaid.h"
#include "ui/common/PointerButton.h"

namespace GamePlay {

void CutsceneUIGroup::Fields(Engine::FieldVisitor& v) {
    v("_dialog", _dialog);
    v("_screenButton", _screenButton);
    v("_skipButton", _skipButton);
}

bool CutsceneUIGroup::IsFor(const ILevelPhase& phase) const {
    return dynamic_cast<const CutsceneManagerView*>(&phase) != nullptr;
}

void CutsceneUIGroup::SetFunctional(bool isWorking) {
    _taps.Disconnect();
    if (isWorking) _screenButton->OnClickEvent().Connect(_taps, [this] { _dialog->ManualProceed(); });
}

}  // namespace GamePlay
