#pragma once

#include <span>
#include <vector>

#include "engine/math/Vector.h"
#include "quest/road/CameraViewBound.h"

class CameraRuler;
namespace Engine {
class Spline;
}

namespace Tavrin::Omber::QuestRoad {

// Where everybody stands on the road when a battle begins: side by side as they look on the screen, and closer together
// when the group wouldn't fit.
class CharacterArrangeCaculator {
public:
    // From the road towards the camera and away from it, by place in the line.
    static constexpr float ACTOR_Z_OFFSET[] = {0.5f, -1.5f, 0.8f, -1.5f, 0.5f};

    using Transforms = std::span<Engine::Transform* const>;

    // All outlive it. The ruler must have seen the bound.
    CharacterArrangeCaculator(IBattleGroupBound& viewBound, const Engine::Spline& roadSpline, const CameraRuler& ruler)
        : _viewBound(viewBound), _roadSpline(roadSpline), _ruler(ruler) {}

    // How far each stands before the one behind it, and the last one before the line behind the group.
    std::vector<float> GetTeamOffsetInBounds(Transforms characters) const;
    // The first stands in front. The camera looks at the middle of the view.
    std::vector<Engine::Vector3> GetFriendSlots(Transforms characters, const Engine::Vector3& viewCenter) const;
    // Authored shifts along the road and across it, for as many as there are.
    std::vector<Engine::Vector3> GetEnemySlots(Transforms characters, const Engine::Vector3& viewCenter,
                                               std::span<const float> adjustX = {},
                                               std::span<const float> adjustZ = {}) const;
    // Out of sight.
    Engine::Vector3 GetAssistantsSlots(const Engine::Vector3& viewCenter) const;

private:
    std::vector<float> GetGroupOffsetInBounds(Transforms characters, const Engine::Box3& group) const;
    Engine::Vector3 SlotAt(std::size_t index, float x, float shiftX, float shiftZ) const;

    IBattleGroupBound& _viewBound;
    const Engine::Spline& _roadSpline;
    const CameraRuler& _ruler;
};

}  // namespace Tavrin::Omber::QuestRoad
