#include "sequencer/events/KShowDialogEvent.h"

#include "engine/core/Log.h"
#include "sequencer/stage/ILevelStage.h"

namespace Kyrra {
void KShowDialogEvent::OnInit() {
    _now->dialogEnded = false;
    if (IDialogBox* box = ILevelStage::Current().Scenery().DialogBox()) {
        box->Init();
    } else {
        Log::Error("There is no dialogue box to talk in.");
    }
    for (const Box<CutsceneCommand>& command : commands) command->Preload(*this);
}

void KShowDialogEvent::OnTrigger() { *_now = State(); }

void KShowDialogEvent::OnUpdateEvent(int, float) {
    if (_now->dialogEnded) return HideBox();
    if (NeedGoNextCommand()) GoNextCommand();
    if (!_now->dialogEnded) CurrentCommand()->UpdateCommand();
}

CutsceneCommand* KShowDialogEvent::CurrentCommand() const {
    const int index = _now->currentIndex;
    return index >= 0 && index < static_cast<int>(commands.size()) ? commands[static_cast<std::size_t>(index)].Get()
                                                                   : nullptr;
}

bool KShowDialogEvent::NeedGoNextCommand() const {
    const CutsceneCommand* running = CurrentCommand();
    return !running || running->IsNextCommand();
}

void KShowDialogEvent::GoNextCommand() {
    ++_now->currentIndex;
    if (CutsceneCommand* command = CurrentCommand()) {
        command->Init();
    } else {
        _now->dialogEnded = true;
    }
}

void KShowDialogEvent::OnReverseTrigger() {
    _now->dialogEnded = false;
    UndoCommands();
}

void KShowDialogEvent::OnStop() {
    _now->dialogEnded = true;
    UndoCommands();
}

void KShowDialogEvent::UndoCommands() {
    for (const Box<CutsceneCommand>& command : commands) command->UndoCommand();
}

void KShowDialogEvent::HideBox() {
    if (IDialogBox* box = ILevelStage::Current().Scenery().DialogBox()) box->Hide();
}

}  // namespace Kyrra
