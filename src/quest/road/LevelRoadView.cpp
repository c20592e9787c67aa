/*
 * Moves the team along the spline of a level and answers questions about the points on it.
 * InitLevelRoad has to come first, as it hands over the walkers and the spacing that UpdateWalkers
 * uses. Places are given as distances along the road, but the team's rear is found by world x, so
 * UpdateWalkers converts from one to the other and back.
 */
#include "quest/road/LevelRoadView.h"

#include <algorithm>
#include <cmath>

#include "engine/anim/Spline.h"
#include "engine/core/Error.h"
#include "engine/text/Format.h"
#include "quest/road/CharacterArrangeCaculator.h"
#include "sequencer/stage/RoadSpline.h"

namespace Tavrin::Omber::QuestRoad {

using namespace Engine;

void LevelRoadView::InitLevelRoad(Views walkers, std::vector<float> friendXOffsets, float viewCenterToTeamBackLength) {
    RoadSpline().Refresh();
    _walkers = std::move(walkers);
    // Needs at least one offset per walker, since UpdateWalkers reads them by the walker's index.
    _friendXOffsets = std::move(friendXOffsets);
    _viewCenterToTeamBackLength = viewCenterToTeamBackLength;
}

Spline& LevelRoadView::RoadSpline() const {
    Spline* const spline = Get<Spline>();
    if (!spline) throw Exception("the road " + Name() + " has no spline");
    return *spline;
}

float LevelRoadView::RoadLength() const { return RoadSpline().Length(); }

float LevelRoadView::GetRoadPointDistance(int index) const {
    // The signed comparison also catches the -1 that GetCrossedRoadPointIndex returns for no
    // point.
    if (index < 0 || index >= std::ssize(RoadPoints)) {
        throw Exception(Format("[LevelRoadView] Road point index [{0}] out of range.", index));
    }
    return RoadPoints[static_cast<std::size_t>(index)].Distance();
}

Vector3 LevelRoadView::GetRoadPointPosition(int index) const {
    return RoadSpline().PositionByDistance(GetRoadPointDistance(index));
}

void LevelRoadView::StartWalkingForward() {
    for (auto* const walker : _walkers) walker->FaceRight();
    for (auto* const walker : _walkers) walker->SetIsRunning(true);
}

void LevelRoadView::StartWalkingBackward() {
    for (auto* const walker : _walkers) walker->FaceLeft();
    for (auto* const walker : _walkers) walker->SetIsRunning(true);
}

void LevelRoadView::StopWalking() {
    for (auto* const walker : _walkers) walker->SetIsRunning(false);
}

void LevelRoadView::UpdateWalkers(float currentDistance) {
    const Spline& road = RoadSpline();
    const float rear = road.PositionByDistance(currentDistance).x - _viewCenterToTeamBackLength;
    float distance = RoadSplineExtensionMethod::CalculateDistance(road, rear);
    for (std::size_t i = _walkers.size(); i-- > 0;) {
        // The clamped value is carried on to the next walker, so at an end of the road they gather
        // there. From a rear at 3 with offsets 1.2, 1 and 0.8 they come to 6, 4.8 and 3.8; on a
        // road of length 5 the first stops at 5.
        distance = std::clamp(distance + _friendXOffsets[i], 0.0f, road.Length());
        Vector3 place = road.PositionByDistance(distance);
        // The same table as for the battle slots, so nobody changes his depth offset between walk
        // and battle.
        place.z += CharacterArrangeCaculator::ACTOR_Z_OFFSET[i % std::size(CharacterArrangeCaculator::ACTOR_Z_OFFSET)];
        _walkers[i]->Body().SetPosition(place);
    }
}

Box3 LevelRoadView::GetWalkerBounds() const {
    if (_walkers.empty()) return {};
    // Begins as a point at the first walker and holds positions only, not the size of the bodies.
    Box3 bounds = Box3::FromSize(_walkers.front()->Body().Position(), {});
    for (auto* const walker : _walkers) bounds.Grow(walker->Body().Position());
    return bounds;
}

int LevelRoadView::GetCrossedRoadPointIndex(float previousDistance, float currentDistance) const {
    const auto crossed = std::ranges::find_if(RoadPoints, [&](const LevelRoadPoint& point) {
        const float distance = point.Distance();
        // A step that ends on a point counts in both directions; passing one counts only towards
        // larger distances, as from 4.98 to 5.02 for a point at 5. If a step meets several, the
        // first in the list wins.
        return std::abs(currentDistance - distance) < 0.00001f ||
               (previousDistance < distance && currentDistance > distance);
    });
    return crossed == RoadPoints.end() ? -1 : static_cast<int>(crossed - RoadPoints.begin());
}

}  // namespace Tavrin::Omber::QuestRoad
