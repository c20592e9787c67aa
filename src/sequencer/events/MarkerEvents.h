#pragma once

// Marks on a caster's timelines, which tell the battle when things are seen to happen. See players/SkillTiming.h.

#include "sequencer/model/KEvent.h"

namespace Kyrra {

// Where the skill's action begins.
class KSkillStartTimeEvent final : public KEvent {
public:
    void Fields(FieldVisitor& v) override {
        KEvent::Fields(v);
        v.Own(40);
    }
    std::string EventName() const override { return "Skill Start Time"; }
    int GetMaxLength() const override { return 1; }
};

// Where it ends.
class KSkillEndTimeEvent final : public KEvent {
public:
    void Fields(FieldVisitor& v) override {
        KEvent::Fields(v);
        v.Own(41);
    }
    std::string EventName() const override { return "Skill End Time"; }
    int GetMaxLength() const override { return 1; }
};

// Where a blow lands.
class KPlayViewActionEvent final : public KEvent {
public:
    std::string uniqueKey;  // of the skill effect whose results are shown now

    void Fields(FieldVisitor& v) override {
        KEvent::Fields(v);
        v.Own(42);
        v({"uniqueKey", 1}, uniqueKey);
    }
    int GetMaxLength() const override { return 1; }
};

// Only kept.
class KSummonSequenceEvent final : public KEvent {
public:
    void Fields(FieldVisitor& v) override {
        KEvent::Fields(v);
        v.Own(43);
    }
    int GetMaxLength() const override { return 1; }
};

}  // namespace Kyrra
