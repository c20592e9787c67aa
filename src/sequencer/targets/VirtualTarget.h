#pragma once

#include "sequencer/model/KObject.h"
#include "sequencer/targets/AbstractOwner.h"
#include "sequencer/targets/TargetableParts.h"

class ISkillPerformer;

namespace Kyrra {

class KAbstractOwnerTimeline;
class VirtualMultiTarget;

// What an event aims at. Positions are the world's.
class IVirtualTarget {
public:
    virtual ~IVirtualTarget() = default;
    // Of the body as a whole, however the part of it that acts may have moved away.
    virtual Vector3 OriginalPosition() = 0;
    virtual Transform* GetPartTransformByName(std::string_view partName) = 0;
    virtual Vector3 GetPartPositionByName(std::string_view partName) = 0;
    virtual Vector3 GetPartOriginalPositionByName(std::string_view partName) = 0;
    virtual Transform* Body() = 0;
    virtual Transform* OriginalBody() = 0;
    // None for what is no slot itself.
    virtual std::optional<AbstractOwnerType> OwnerType() const { return std::nullopt; }
    virtual void Initialize() {}
};

// The stored members of slots, for them and their records.
inline void TargetFields(FieldVisitor& v, AbstractOwnerType& type, Box<AbstractOwner>& field) {
    v({"type", 1}, type);
    v({"field", 2}, field);
}
inline void MultiTargetFields(FieldVisitor& v, std::int32_t& frameInterval, bool& chained, bool& chainFromCaster) {
    v({"frameInterval", 1}, frameInterval);
    v({"chained", 2}, chained);
    v({"chainFromCaster", 3}, chainFromCaster);
}

// A slot of a timeline: somebody or something that is found or made when the timeline begins.
class VirtualTarget : public IVirtualTarget {
public:
    VirtualTarget() : VirtualTarget(AbstractOwnerType::SkillPerformer) {}
    explicit VirtualTarget(AbstractOwnerType type) : _type(type), _field(AbstractOwner::Create(type, nullptr)) {}
    // For one alone of several, on the same timeline.
    explicit VirtualTarget(const VirtualMultiTarget& several);
    VirtualTarget(const VirtualTarget&) = default;
    VirtualTarget& operator=(const VirtualTarget&) = delete;
    ~VirtualTarget() override;
    virtual std::shared_ptr<VirtualTarget> Clone() const { return std::make_shared<VirtualTarget>(*this); }

    virtual void Fields(FieldVisitor& v) { TargetFields(v, _type, _field); }
    void OnBlank() { Restore({}, nullptr); }

    KAbstractOwnerTimeline* Parent() const { return _now->parent; }
    void SetParent(KAbstractOwnerTimeline* timeline) { _now->parent = timeline; }

    // A change lets go of the body, and of the copies of the timeline that were made for it.
    AbstractOwnerType Type() const { return _type; }
    void SetType(AbstractOwnerType type);
    const std::string& PrefabName() { return Field().PrefabName(); }
    void SetPrefabName(const std::string& name);
    const std::string& TagName() { return Field().TagName(); }
    void SetTagName(const std::string& name);
    const Vector3& Position() { return Field().Position(); }
    void SetPosition(const Vector3& position);
    // So that a point of the world or of the screen lies there.
    void ApplyPositionFromWorldPoint(const Vector3& point);
    int IdentifierIndex() { return Field().TargetIdentifierIndex(); }
    void SetIdentifierIndex(int index);
    int SkillTargetIndex() { return Field().SkillTargetIndex(); }
    void SetSkillTargetIndex(int index);
    AbstractOwner& Field();
    // As it was stored: absent, or of another kind, until the slot is used.
    const Box<AbstractOwner>& StoredField() const { return _field; }
    void Restore(AbstractOwnerType type, Box<AbstractOwner> field) {
        _type = type;
        _field = std::move(field);
    }

    // Found when it is first asked for, and again when it was destroyed; none when it can't be found.
    Transform* Body() override;
    // Only what was found already.
    Transform* KnownBody() const { return _now->body.Get(); }
    Transform* OriginalBody() override;
    Vector3 OriginalPosition() override;
    Vector3 RealTimePosition();
    std::optional<AbstractOwnerType> OwnerType() const override { return _type; }
    ::ISkillPerformer* SkillPerformer() const;

    Transform* GetPartTransformByName(std::string_view partName) override;
    Vector3 GetPartPositionByName(std::string_view partName) override;
    Vector3 GetPartOffsetByName(std::string_view partName);
    Vector3 GetPartOriginalPositionByName(std::string_view partName) override;

    // Finds the body anew.
    void Initialize() override;
    // Lets go of the body. What was made for the slot goes.
    void Clear();
    void ClearGeneratedObject();
    void OnChange();

    std::string DisplayName();

private:
    struct State {
        KAbstractOwnerTimeline* parent = nullptr;
        Ref<Transform> body, origin;
        Ref<ITargetablePartCollector> targetable;
        Ref<SceneObject> removeOnStop;
        std::string poolKey;     // of the object to remove; empty: it is destroyed
        bool hasFailed = false;  // and said so
    };

    void InitBody();
    void Find();
    void Found(Transform* origin, Transform* body, ITargetablePartCollector* parts = nullptr);
    void Made(SceneObject* object, std::string poolKey = {});
    void ApplyPosition();

    AbstractOwnerType _type;
    Box<AbstractOwner> _field;
    RunTime<State> _now;
};
const KindTable& KindsOf(const VirtualTarget*);

// Stands for every target of a list, one after another: the timeline plays once for each.
class VirtualMultiTarget final : public VirtualTarget {
public:
    VirtualMultiTarget() : VirtualTarget(AbstractOwnerType::SkillTarget) {}
    VirtualMultiTarget(int interval, int identifierIndex);
    // For the whole list of a single target, on the same timeline.
    explicit VirtualMultiTarget(VirtualTarget& single);
    std::shared_ptr<VirtualTarget> Clone() const override { return std::make_shared<VirtualMultiTarget>(*this); }

    void Fields(FieldVisitor& v) override {
        VirtualTarget::Fields(v);
        v.Own(11);
        MultiTargetFields(v, _frameInterval, _chained, _chainFromCaster);
    }

    // Frames between one target and the next.
    int FrameInterval() const { return _frameInterval; }
    void SetFrameInterval(int frames) { Set(_frameInterval, frames); }
    // Each target acts from the one before it; the first from the caster, or not at all.
    bool IsChained() const { return _chained; }
    void SetIsChained(bool chained) { Set(_chained, chained); }
    bool IsChainFromCaster() const { return _chainFromCaster; }
    void SetIsChainFromCaster(bool fromCaster) { Set(_chainFromCaster, fromCaster); }

private:
    template <class T>
    void Set(T& member, T value) {
        if (std::exchange(member, value) != value) RefreshShadow();
    }
    void RefreshShadow();

    std::int32_t _frameInterval = 0;
    bool _chained = false, _chainFromCaster = false;
};

// One place of a target, as it was when it was asked for.
class VirtualTargetPart final : public IVirtualTarget {
public:
    VirtualTargetPart(IVirtualTarget& target, std::string_view partName);

    Vector3 OriginalPosition() override { return _originalPosition; }
    Transform* GetPartTransformByName(std::string_view) override { return _body.Get(); }
    Vector3 GetPartPositionByName(std::string_view) override;
    Vector3 GetPartOriginalPositionByName(std::string_view) override { return _originalPosition; }
    Transform* Body() override { return _body.Get(); }
    Transform* OriginalBody() override { return _body.Get(); }

private:
    Ref<Transform> _body;
    Vector3 _originalPosition;
};

// Nobody.
class EmptyVirtualTarget final : public IVirtualTarget {
public:
    Vector3 OriginalPosition() override { return {}; }
    Transform* GetPartTransformByName(std::string_view partName) override;
    Vector3 GetPartPositionByName(std::string_view partName) override;
    Vector3 GetPartOriginalPositionByName(std::string_view partName) override;
    Transform* Body() override { return nullptr; }
    Transform* OriginalBody() override { return nullptr; }
};

}  // namespace Kyrra
