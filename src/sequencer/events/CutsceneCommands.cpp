#include "sequencer/events/CutsceneCommands.h"

#include "async/util/DeltaTimer.h"
#include "sequencer/stage/ILevelStage.h"

namespace {

IDialogBox* Box() { return ILevelStage::Current().Scenery().DialogBox(); }

}  // namespace

void MessageCutsceneCommand::Init() {
    if (IDialogBox* box = Box()) box->ShowDialog(DialogKey);
}

void MessageCutsceneCommand::UpdateCommand() {
    IDialogBox* box = Box();
    if (!box || box->IsFinished()) return;
    if (IsSkipping) box->SkipProgress(false);
    box->UpdateProgress(DeltaTimer::Timer().OriginalDeltaTime());
}

bool MessageCutsceneCommand::IsNextCommand() const {
    const IDialogBox* box = Box();
    return !box || box->IsFinished();
}

void EmoticonCutsceneCommand::UpdateCommand() {
    if (IsSkipping) return;
    if (Emoticon == EmoticonType::Clear) return UndoCommand();
    ILevelStage& level = ILevelStage::Current();
    if (auto* actor = level.Actors().GetTransformByTag(Actor.Name)) {
        level.Scenery().ShowEmoticon(*actor, Emoticon, duration);
    }
}

void EmoticonCutsceneCommand::UndoCommand() {
    ILevelStage& level = ILevelStage::Current();
    if (const auto* actor = level.Actors().GetTransformByTag(Actor.Name)) level.Scenery().ClearEmoticons(*actor);
}
