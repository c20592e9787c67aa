#pragma once

// Events that write down what happens to them, and timelines made of them.

#include "engine/text/Format.h"
#include "sequencer/model/KSequence.h"
#include "sequencer/targets/KAbstractOwnerTimeline.h"

namespace Kyrra {

class RecordingEvent final : public KEvent {
public:
    std::string* trace = nullptr;
    std::string name;

    RecordingEvent() = default;
    RecordingEvent(std::string& trace, std::string name, int start, int end) : trace(&trace), name(std::move(name)) {
        SetFrameRange({start, end});
    }

    void OnInit() override { Write("init"); }
    void OnStop() override { Write("stop"); }
    void OnTrigger() override { Write("trigger"); }
    void OnReverseTrigger() override { Write("back out"); }
    void OnFinish() override { Write("finish"); }
    void OnReverseFinish() override { Write("back in"); }
    void OnUpdateEvent(int frames, float time) override { Write(Format("{0}/{1:0.00}", frames, time)); }

private:
    void Write(const std::string& what) {
        if (!trace->empty()) *trace += ", ";
        *trace += name + " " + what;
    }
};

// What was written since the last call.
inline std::string Taken(std::string& trace) { return std::exchange(trace, {}); }

}  // namespace Kyrra
