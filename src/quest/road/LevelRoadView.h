#pragma once

#include <vector>

#include "battle/view/stage/BattleActors.h"
#include "engine/scene/Component.h"
#include "sequencer/targets/AbstractOwner.h"

namespace Engine {
class Spline;
}

namespace Tavrin::Omber::QuestRoad {

// Where something can happen.
struct LevelRoadPoint {
    RoadDistance roadDistance;

    float Distance() const { return roadDistance.Value; }
    void Fields(Engine::FieldVisitor& v) { v("roadDistance", roadDistance); }
};

// The road of a level, with the team that walks on it. On the object of its spline.
class LevelRoadView : public Engine::Component {
public:
    using Views = GamePlay::BattleActors::Views;

    std::vector<LevelRoadPoint> RoadPoints;  // in the order of the road, farther apart than a frame's step

    void Fields(Engine::FieldVisitor& v) override { v("RoadPoints", RoadPoints); }

    // The first walks in front; each has a distance to the one behind him, and the last one to the team's rear.
    void InitLevelRoad(Views walkers, std::vector<float> friendXOffsets, float viewCenterToTeamBackLength);

    Engine::Spline& RoadSpline() const;
    float RoadLength() const;
    // Both throw for a point that isn't there.
    float GetRoadPointDistance(int index) const;
    Engine::Vector3 GetRoadPointPosition(int index) const;

    void StartWalkingForward();
    void StartWalkingBackward();
    void StopWalking();
    // Puts the team where it is when the middle of the view has come so far.
    void UpdateWalkers(float currentDistance);
    Engine::Box3 GetWalkerBounds() const;
    // Of the first point that such a step reaches or passes; -1 without one.
    int GetCrossedRoadPointIndex(float previousDistance, float currentDistance) const;

private:
    Views _walkers;
    std::vector<float> _friendXOffsets;
    float _viewCenterToTeamBackLength = 0;
};

}  // namespace Tavrin::Omber::QuestRoad
