#pragma once

#include <string>

#include "engine/math/Vector.h"
#include "sequencer/model/Enums.h"

// A place on the road, as the distance from its beginning.
struct RoadDistance {
    std::int32_t popupIndex = 0;  // of an author's list
    float Value = 0;

    void Fields(Engine::FieldVisitor& v) {
        v({"popupIndex", 1}, popupIndex);
        v({"Value", 2}, Value);
    }
    friend bool operator==(const RoadDistance&, const RoadDistance&) = default;
};

namespace Kyrra {

using namespace Engine;

class VirtualTarget;

// How the body of a timeline's slot is found or made. Kinds share properties, so that a slot that changes its kind
// keeps what both know; each kind keeps some of them in members of its own.
class AbstractOwner {
public:
    virtual ~AbstractOwner() = default;
    virtual void Fields(FieldVisitor&) {}

    virtual std::string& PrefabName() { return _prefabName; }
    virtual Vector3& Position() { return _position; }
    virtual std::int32_t& TargetIdentifierIndex() { return _targetIdentifierIndex; }
    virtual std::int32_t& SkillTargetIndex() { return _skillTargetIndex; }
    virtual bool& ChainFromCaster() { return _chainFromCaster; }
    virtual std::string& TagName() { return _tagName; }
    virtual float& Rate() { return _rate; }

    // The shared properties of another kind; nothing of none.
    virtual void CopyFrom(AbstractOwner* source);
    // Of the kinds that make a place by themselves.
    virtual Vector3 GetOwnerPosition(VirtualTarget& slot);

    // Throws for a number that stands for nothing.
    static Box<AbstractOwner> Create(AbstractOwnerType type, AbstractOwner* original);

protected:
    AbstractOwner() = default;
    AbstractOwner(const AbstractOwner&) = default;
    AbstractOwner& operator=(const AbstractOwner&) = default;

private:
    std::string _prefabName, _tagName;
    Vector3 _position;
    std::int32_t _targetIdentifierIndex = 0, _skillTargetIndex = 0;
    bool _chainFromCaster = false;
    float _rate = 0;
};
const KindTable& KindsOf(const AbstractOwner*);

// The casting battler; with several acting bodies, the one of that name.
class AbstractOwnerAsSkillPerformer final : public AbstractOwner {
public:
    std::string skeletonName = "skeleton";

    void Fields(FieldVisitor& v) override { v({"skeletonName", 1}, skeletonName); }
    std::string& TagName() override { return skeletonName; }
};

// One of the skill's targets, by list and place.
class AbstractOwnerAsSkillTarget final : public AbstractOwner {
public:
    std::int32_t skillEffectIndex = 0, skillTargetIndex = 0;

    void Fields(FieldVisitor& v) override {
        v({"skillEffectIndex", 1}, skillEffectIndex);
        v({"skillTargetIndex", 2}, skillTargetIndex);
    }
    std::int32_t& TargetIdentifierIndex() override { return skillEffectIndex; }
    std::int32_t& SkillTargetIndex() override { return skillTargetIndex; }
};

// An effect, by the key of its template.
class AbstractOwnerAsGeneratedObject final : public AbstractOwner {
public:
    std::string prefabName;

    void Fields(FieldVisitor& v) override { v({"prefabName", 1, Unless(0)}, prefabName); }
    std::string& PrefabName() override { return prefabName; }
};

// A point of the world or of the screen.
class AbstractOwnerAsWorldPoint final : public AbstractOwner {
public:
    std::string name;
    Vector3 position;

    void Fields(FieldVisitor& v) override {
        v({"name", 1}, name);
        v({"position", 2}, position);
    }
    std::string& PrefabName() override { return name; }
    Vector3& Position() override { return position; }
};

class AbstractOwnerAsCutsceneActor final : public AbstractOwner {
public:
    std::string tagName;

    void Fields(FieldVisitor& v) override { v({"tagName", 1, Unless(0)}, tagName); }
    std::string& TagName() override { return tagName; }
};

class AbstractOwnerAsViewport final : public AbstractOwner {};

// Above a team: in its middle, at its left edge (rate -1) or at its right one (1).
class AbstractOwnerAsGroupArea final : public AbstractOwner {
public:
    float rate = 0;
    std::int32_t targetGroup = 0;  // even: the caster's own side
    bool useCollider = false;      // as large as their bodies

    void Fields(FieldVisitor& v) override {
        v({"rate", 1}, rate);
        v({"targetGroup", 2}, targetGroup);
        v({"useCollider", 3}, useCollider);
    }
    float& Rate() override { return rate; }
    std::int32_t& SkillTargetIndex() override { return targetGroup; }
    bool& ChainFromCaster() override { return useCollider; }
    Vector3 GetOwnerPosition(VirtualTarget& slot) override;
};

// Where somebody stands while the team is at a place of the road: 0 the road itself, 1 to 3 a friend, 4 the camera.
class AbstractOwnerAsSlotOnDistance final : public AbstractOwner {
public:
    RoadDistance Distance;
    std::int32_t SlotIndex = 0;

    void Fields(FieldVisitor& v) override {
        v({"Distance", 1}, Distance);
        v({"SlotIndex", 2}, SlotIndex);
    }
    void CopyFrom(AbstractOwner* source) override;
    Vector3 GetOwnerPosition(VirtualTarget& slot) override;
};

}  // namespace Kyrra
