#pragma once

#include "engine/scene/Transform.h"
#include "sequencer/model/KTimeline.h"
#include "sequencer/targets/VirtualTarget.h"

namespace Kyrra {

using SlotList = std::vector<std::shared_ptr<VirtualTarget>>;

// What an owner timeline stores besides, for it and its record.
void OwnerTimelineFields(FieldVisitor& v, VirtualTargetType& targetType, SlotList& targetList);

// A timeline whose bodies are slots: of whoever casts a skill, of whom it hits, of what it throws. With a multi target
// it plays through copies, its shadows: one for each target, each a little later.
class KAbstractOwnerTimeline final : public KTimeline {
public:
    static constexpr int PERFORMER = 0, OWNER = 1, TARGET = 2;  // and up

    KAbstractOwnerTimeline() = default;
    KAbstractOwnerTimeline(const KAbstractOwnerTimeline& other);
    KAbstractOwnerTimeline& operator=(const KAbstractOwnerTimeline&) = delete;
    ~KAbstractOwnerTimeline() override;
    // With the slots of a performer who acts himself.
    static Box<KTimeline> Create();

    void Fields(FieldVisitor& v) override {
        KTimeline::Fields(v);
        v.Own(11);
        OwnerTimelineFields(v, _targetType, _targetList);
    }

    const SlotList& TargetList() const { return _targetList; }
    // As they are: they become this timeline's when it is made ready.
    void SetTargetList(SlotList slots) { _targetList = std::move(slots); }
    // None, and an error in the log, for a number without a slot.
    VirtualTarget* Slot(int index) const;
    VirtualTarget& AddTarget(std::shared_ptr<VirtualTarget> target = nullptr);
    // Performer and owner stay.
    void DeleteTarget(int index);

    VirtualTargetType TargetType() const { return _targetType; }
    void SetTargetType(VirtualTargetType type);
    bool IsMultiTarget() const { return _targetType == VirtualTargetType::MultiTarget; }
    // Of the first target; throws when that is none for several.
    VirtualMultiTarget& MultiTarget() const;

    Transform* Owner() const override { return BodyOf(OWNER); }
    Transform* Performer() const { return BodyOf(PERFORMER); }
    Transform* GetBody(int index) const;
    Vector3 GetOriginalPosition(int index) const;
    Vector3 GetRealtimePosition(int index) const;
    // Of the body as a whole.
    template <class T>
    T* GetComponentOnTarget(int index) const {
        VirtualTarget* const slot = Slot(index);
        const Transform* const body = slot ? slot->OriginalBody() : nullptr;
        return body ? body->Get<T>() : nullptr;
    }
    template <class T>
    T* GetComponentOnOwner() const {
        return GetComponentOnTarget<T>(OWNER);
    }

    ::ISkillPerformer* SkillPerformer() const;
    Transform* SkillPerformerBody() const;
    // Whether its sequence is a skill's, or a talk's.
    bool IsSkill() const;
    bool IsCutscene() const { return !IsSkill(); }
    bool IsCasterTrack() const;

    void Init() override;
    void Stop() override;
    void OnClone() override;
    // Shadows that play may be what has switched it off; they go when it is stopped.
    void OnDisable() override {
        if (!IsInit()) ClearShadow();
    }
    void OnClear() override;
    void OnAfterDeserialize() override;
    std::string DisplayName() const override;

    bool NeedShadow() const override;
    // Makes the shadows anew.
    void RefreshShadow();
    void ClearShadow();

    KAbstractOwnerTimeline* AsOwnerTimeline() override { return this; }

private:
    struct State {
        Ref<::ISkillPerformer> skillPerformer;
    };

    Transform* BodyOf(std::size_t index) const {
        if (index >= _targetList.size()) return nullptr;
        Transform* const known = _targetList[index]->KnownBody();
        return known ? known : _targetList[index]->Body();
    }
    bool TryInitShadow();
    std::unique_ptr<KAbstractOwnerTimeline> SelfDuplicate() const;
    void AdoptSlots();

    SlotList _targetList;
    VirtualTargetType _targetType{};
    mutable RunTime<State> _own;
};

// An event that acts on slots, by their numbers.
class KNeedTargetEvent : public KEvent {
public:
    std::vector<std::int32_t> TargetList;

    void Fields(FieldVisitor& v) override {
        KEvent::Fields(v);
        v.Own(60);
        v({"TargetList", 1}, TargetList);
    }

    // The first one; the owner unless another is set.
    std::int32_t& TargetIndex();
    void AddTargetIndex() { TargetList.push_back(KAbstractOwnerTimeline::OWNER); }
    Transform* TargetTransform();
    Transform* GetTargetTransform(std::size_t i) const;
    void SetDefaultValues() override { TargetIndex(); }
};

}  // namespace Kyrra
