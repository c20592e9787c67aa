#pragma once

#include "battle/view/stage/ICameraViewBound.h"
#include "engine/scene/Component.h"
#include "sequencer/stage/Bodies.h"

namespace Engine {
class BoxCollider;
}

namespace Tavrin::Omber::QuestRoad {

// Measures of a view: its width, and shares of it that stay free around the groups.
struct CameraViewBoundProperty {
    static constexpr float SCREEN_ASPECT = 80.0f / 29;

    float BoundWidth = 10;
    float BackMargin = 0.055f;  // behind the team
    float FrontMargin = 0.1f;   // before the enemies, and between both
    float BottomMargin = 0.1f;  // shares of the height
    float TopMargin = 0.05f;

    float BoundHeight() const { return BoundWidth / SCREEN_ASPECT; }
};

// Where the two groups of a battle stand.
class IBattleGroupBound {
public:
    virtual Engine::Box3 Bounds() const = 0;
    virtual Engine::Box3 GetTeamBounds() const = 0;
    virtual Engine::Box3 GetEnemyBounds() const = 0;
    // From the middle of the view to the line behind each group.
    virtual float CenterToTeamBackLength() const = 0;
    virtual float CenterToEnemyBackLength() const = 0;

protected:
    ~IBattleGroupBound() = default;
};

// The part of a level that its camera shows, as a box that the walk moves along: the team in its left half, enemies in
// the right one.
class CameraViewBound : public Engine::Component,
                        public ICameraViewBound,
                        public IBattleGroupBound,
                        public IAnchoredTransform {
public:
    Engine::Box3 Bounds() const override;
    void UpdateBounds(const Engine::Box3& currentBounds) override;
    void UpdateBoundSize(const Engine::Box3& newBounds) override;

    Engine::Box3 GetTeamBounds() const override;
    Engine::Box3 GetEnemyBounds() const override;
    float CenterToTeamBackLength() const override { return _prop.BoundWidth * (1 - _prop.BackMargin) * 0.5f; }
    float CenterToEnemyBackLength() const override {
        return EnemyBoundWidth() + _prop.BoundWidth * _prop.FrontMargin * 0.5f;
    }
    float BattleOffset() const { return _prop.BoundWidth * _prop.FrontMargin; }
    float TeamBoundWidth() const { return _prop.BoundWidth * (1 - _prop.FrontMargin - _prop.BackMargin) * 0.5f; }
    float EnemyBoundWidth() const;
    float GroupBoundHeight() const;
    // Seconds in which the camera comes to rest when a walk ends in a battle.
    float AlignDurationBeforeBattle() const { return _alignDurationBeforeBattle; }
    const CameraViewBoundProperty& GetProperty() const { return _prop; }

    // Timelines move the box by this; it stands at the origin otherwise.
    Engine::Transform* GetActingTransform() const override;
    void ResetActingTransform();

    void Fields(Engine::FieldVisitor& v) override;

private:
    Engine::BoxCollider* Box() const;

    CameraViewBoundProperty _prop;
    float _alignDurationBeforeBattle = 0.3f;
    mutable Engine::Ref<Engine::BoxCollider> _boxCollider;
};

// Where the view should stand for a box around the walkers.
class IViewBoundResolver {
public:
    virtual ~IViewBoundResolver() = default;
    virtual Engine::Box3 CalculateViewBounds(const Engine::Box3& focusBounds) const = 0;
};

// Walking to the right: the walkers are in the left part.
class ForwardViewBoundResolver final : public IViewBoundResolver {
public:
    explicit ForwardViewBoundResolver(const CameraViewBoundProperty& prop) : _prop(prop) {}
    Engine::Box3 CalculateViewBounds(const Engine::Box3& focusBounds) const override;

private:
    CameraViewBoundProperty _prop;
};

// Walking to the left.
class BackwardViewBoundResolver final : public IViewBoundResolver {
public:
    explicit BackwardViewBoundResolver(const CameraViewBoundProperty& prop) : _prop(prop) {}
    Engine::Box3 CalculateViewBounds(const Engine::Box3& focusBounds) const override;

private:
    CameraViewBoundProperty _prop;
};

}  // namespace Tavrin::Omber::QuestRoad
