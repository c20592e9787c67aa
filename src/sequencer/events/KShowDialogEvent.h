#pragma once

#include "sequencer/events/CutsceneCommands.h"
#include "sequencer/model/KEvent.h"
#include "sequencer/players/ITimelineLimiter.h"

namespace Kyrra {

// A talk: its commands run one after another, and the timeline waits for the last one however short the event is.
class KShowDialogEvent final : public KEvent, public ITimelineLimiter {
public:
    std::vector<Box<CutsceneCommand>> commands;

    void Fields(FieldVisitor& v) override {
        KEvent::Fields(v);
        v.Own(11);
        v({"commands", 1}, commands);
    }

    // Half a frame before the end.
    float LimitTime() const override { return EndTime() - INVERSE_FRAME_RATE / 2; }
    // Without a body nobody steps it, and nobody waits for it.
    bool IsLimitRelease() const override { return _now->dialogEnded || !Owner(); }

    std::string EventName() const override { return "Show Dialog"; }
    void OnInit() override;
    void OnTrigger() override;
    void OnReverseTrigger() override;
    void OnUpdateEvent(int framesSinceTrigger, float timeSinceTrigger) override;
    void OnFinish() override { HideBox(); }
    void OnReverseFinish() override { _now->dialogEnded = true; }
    // Nobody steps it any more: it holds nothing.
    void OnStop() override;
    int GetMinLength() const override { return 2; }

    // The last frame has begun, by the seconds since its trigger.
    bool IsTimeToFreeze(float time) const { return time >= LengthTime() - INVERSE_FRAME_RATE; }
    // Nothing runs, or what runs is done.
    bool NeedGoNextCommand() const;

private:
    struct State {
        bool dialogEnded = false;
        int currentIndex = -1;
    };

    CutsceneCommand* CurrentCommand() const;
    void GoNextCommand();
    void UndoCommands();
    static void HideBox();

    RunTime<State> _now;
};

}  // namespace Kyrra
