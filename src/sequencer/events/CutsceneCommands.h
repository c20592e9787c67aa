#pragma once

// What a talk is made of: each command runs until the next one may.

#include <string>

#include "sequencer/events/SFXSettings.h"

namespace Kyrra {
class KShowDialogEvent;
}

// An actor of the level, by his tag.
struct LevelActorName {
    std::string Name;

    static constexpr Engine::RecordForm kForm = Engine::RecordForm::FirstMember;
    void Fields(Engine::FieldVisitor& v) { v({"Name", 1, Engine::Unless(0)}, Name); }
    friend bool operator==(const LevelActorName&, const LevelActorName&) = default;
};

class CutsceneCommand {
public:
    static inline bool IsSkipping = false;  // lines rush by, and nothing else is shown

    virtual ~CutsceneCommand() = default;
    virtual void Fields(Engine::FieldVisitor& v) = 0;

    // Before the talk begins.
    virtual void Preload([[maybe_unused]] Kyrra::KShowDialogEvent& owner) {}
    virtual void Init() {}
    virtual void UpdateCommand() = 0;
    virtual bool IsNextCommand() const { return true; }
    virtual void UndoCommand() {}
};
const Engine::KindTable& KindsOf(const CutsceneCommand*);

// Somebody says a line.
class MessageCutsceneCommand final : public CutsceneCommand {
public:
    std::string DialogKey;

    void Fields(Engine::FieldVisitor& v) override { v({"DialogKey", 1}, DialogKey); }
    void Init() override;
    void UpdateCommand() override;
    bool IsNextCommand() const override;
};

// A face over somebody's head, or none any more.
class EmoticonCutsceneCommand final : public CutsceneCommand {
public:
    LevelActorName Actor;
    EmoticonType Emoticon = EmoticonType::Clear;
    float duration = -1;  // seconds; not above 0: until it is cleared

    void Fields(Engine::FieldVisitor& v) override {
        v({"Actor", 1}, Actor);
        v({"Emoticon", 2}, Emoticon);
        v({"duration", 3, Engine::Unless(-1)}, duration);
    }
    // Of its picture.
    std::string EmoPrefabName() const { return Engine::NameOf(Emoticon); }
    void UpdateCommand() override;
    void UndoCommand() override;
};

class SFXCutsceneCommand final : public CutsceneCommand, public Kyrra::SFXSettings {
public:
    void Fields(Engine::FieldVisitor& v) override { SFXFields(v); }
    void UpdateCommand() override { PlayOrStop(); }
};
