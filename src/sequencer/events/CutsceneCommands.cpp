#include "sequencer/events/CutsceneCommands.h"

#include "async/util/DeltaTimer.h"
#include "sequencer/stage/ILevelStage.h"

void MessageCutsceneCommand::Init() {
    if (IDialogBox* box = ILevelStage::CurrentDialogBox()) box->ShowDialog(DialogKey);
}

void MessageCutsceneCommand::UpdateCommand() {
    IDialogBox* box = ILevelStage::CurrentDialogBox();
    if (!box || box->IsFinished()) return;
    if (IsSkipping) box->SkipProgress(false);
    box->UpdateProgress(DeltaTimer::Timer().OriginalDeltaTime());
}

bool MessageCutsceneCommand::IsNextCommand() const {
    const IDialogBox* box = ILevelStage::CurrentDialogBox();
    return !box || box->IsFinished();
}

void EmoticonCutsceneCommand::UpdateCommand() {
    ILevelStage* stage = ILevelStage::Current();
    if (IsSkipping || !stage) return;
    if (Emoticon == EmoticonType::Clear) {
        stage->ClearEmoticons(Actor.Name);
    } else {
        stage->ShowEmoticon(Actor.Name, Emoticon, duration);
    }
}

void EmoticonCutsceneCommand::UndoCommand() {
    if (ILevelStage* stage = ILevelStage::Current()) stage->ClearEmoticons(Actor.Name);
}

void SFXCutsceneCommand::UpdateCommand() {
    ILevelStage* stage = ILevelStage::Current();
    auto* audio = stage ? stage->MainAudioPresenter() : nullptr;
    if (!audio) return;
    if (IsActionPlay()) {
        audio->PlaySFX(AudioKey, Type, Tag, Loop, Volume, FadeTime, pitch, offset);
    } else {
        audio->StopSFX(Tag, FadeTime);
    }
}
