/*
 * Turns a line of characters into places on the road for the start of a battle. The group is first
 * measured on the screen, where widths are compared with the room in the group's box, and the
 * result is turned back into world distances between neighbours. The slot methods then add up
 * these distances from the line behind the group, last character first, and SlotAt puts every sum
 * on the spline. Index 0 is the one in front, in the characters, offsets and slots alike.
 */
#include "quest/road/CharacterArrangeCaculator.h"

#include <algorithm>
#include <cmath>

#include "battle/view/camera/CameraRuler.h"
#include "engine/scene/Collider.h"
#include "engine/scene/Transform.h"
#include "sequencer/stage/RoadSpline.h"

namespace Tavrin::Omber::QuestRoad {

using namespace Engine;

namespace {

// Somebody as he is measured: also while he is switched off.
struct Figure {
    BoxCollider* box;
    float screenWidth = 0;
};

// Lists of shifts may be shorter than the line, or empty: whoever has no entry isn't shifted.
float ValueAt(std::span<const float> values, std::size_t index) { return index < values.size() ? values[index] : 0; }

// How far the screen position moves on after character i, so that the group fits: those in front make more room.
float StepAfter(std::span<const Figure> figures, std::size_t i, float total, float overlap) {
    const float width = figures[i].screenWidth;
    if (overlap <= 0) return width;
    // With three, the middle one's width is left out of the shares. Widths 100, 80 and 60 in a
    // room of 200 overlap by 40, and outer is 160: the steps are 100 - 25 = 75 and 80 - 15 = 65,
    // and with the last 60 they fill exactly 200.
    if (figures.size() == 3) {
        const float outer = total - figures[1].screenWidth;
        if (i == 0) return width - overlap * width / outer;
        return width - overlap * figures[2].screenWidth / outer;
    }
    // Everybody but the last gives way in proportion to his width. For 90 and 60 in a room of 120
    // the step is 90 - 30 = 60, and the last 60 fill the rest.
    return width - overlap * width / (total - figures.back().screenWidth);
}

}  // namespace

std::vector<float> CharacterArrangeCaculator::GetGroupOffsetInBounds(Transforms characters, const Box3& group) const {
    // Needed before the code below, which takes the last figure without asking.
    if (characters.empty()) return {};
    const auto onScreen = [&](const Vector3& point) { return _ruler.GameviewToScreenPoint(point); };
    const float groupWidth = onScreen(group.Max()).x - onScreen(group.Min()).x;

    std::vector<Figure> figures;
    float sum = 0, total = 0;
    for (Engine::Transform* character : characters) {
        SceneObject& object = character->Object();
        const bool wasActive = object.IsActiveSelf();
        // Switched on just for the measuring; the former state is put back below.
        object.SetActive(true);
        auto* box = object.Get<BoxCollider>();
        // A box added here stays on the character.
        if (!box) box = object.AddComponent<BoxCollider>();
        Box3 measured = box->Bounds();
        // All are measured at the middle of the group, so that perspective doesn't make one wider
        // than another because of where he stands now.
        measured.centre = group.centre;
        figures.push_back({box, onScreen(measured.Max()).x - onScreen(measured.Min()).x});
        object.SetActive(wasActive);
        sum += box->Size().x;
        total += figures.back().screenWidth;
    }

    // From right to left along the screen, then back into the world.
    const float depth = group.centre.z - _ruler.MainCameraPosition().z;
    std::vector<float> places;
    float head = 0;
    for (std::size_t i = 0; i < figures.size(); ++i) {
        const Vector3 middle(head - figures[i].screenWidth / 2, 0, depth);
        // The box may sit off the object's origin; taking its centre away gives the place of the
        // object itself.
        places.push_back(_ruler.ScreenToGameviewPoint(middle).x - figures[i].box->Centre().x);
        head -= StepAfter(figures, i, total, total - groupWidth);
    }

    std::vector<float> offsets;
    for (std::size_t i = 0; i + 1 < places.size(); ++i) offsets.push_back(std::abs(places[i] - places[i + 1]));
    const BoxCollider& last = *figures.back().box;
    // Room left over is split evenly before and behind the group. In a box 4 wide, three
    // characters of width 1 leave 0.5 behind them, so the last one, with a centred box, stands 1
    // from the line. A group that is too wide starts right at the line.
    offsets.push_back(std::max(0.0f, (group.Size().x - sum) / 2) + last.Size().x / 2 - last.Centre().x);
    return offsets;
}

std::vector<float> CharacterArrangeCaculator::GetTeamOffsetInBounds(Transforms characters) const {
    return GetGroupOffsetInBounds(characters, _viewBound.GetTeamBounds());
}

Vector3 CharacterArrangeCaculator::SlotAt(std::size_t index, float x, float shiftX, float shiftZ) const {
    // The shift along x goes in before the spline is asked, so a shifted character still stands on
    // the road; the one in z is added afterwards and leads off it.
    const Vector3 point = RoadSplineExtensionMethod::CalculatePosition(_roadSpline, x + shiftX);
    // Longer lines go on in the same rhythm.
    return point + Vector3(0, 0, ACTOR_Z_OFFSET[index % std::size(ACTOR_Z_OFFSET)] + shiftZ);
}

std::vector<Vector3> CharacterArrangeCaculator::GetFriendSlots(Transforms characters, const Vector3& viewCenter) const {
    const std::vector<float> offsets = GetTeamOffsetInBounds(characters);
    std::vector<Vector3> slots(characters.size());
    float x = viewCenter.x - _viewBound.CenterToTeamBackLength();
    // Each offset counts from the one behind, hence the way from last to first. With the line at
    // 15 and offsets 1.2, 1 and 0.8, the slots are at x 18, 16.8 and 15.8, in the order of the
    // indices.
    for (std::size_t i = slots.size(); i-- > 0;) slots[i] = SlotAt(i, x += offsets[i], 0, 0);
    return slots;
}

std::vector<Vector3> CharacterArrangeCaculator::GetEnemySlots(Transforms characters, const Vector3& viewCenter,
                                                              std::span<const float> adjustX,
                                                              std::span<const float> adjustZ) const {
    const std::vector<float> offsets = GetGroupOffsetInBounds(characters, _viewBound.GetEnemyBounds());
    std::vector<Vector3> slots(characters.size());
    float x = viewCenter.x + _viewBound.CenterToEnemyBackLength();
    for (std::size_t i = slots.size(); i-- > 0;) {
        // Mirrors the team: the line is on the right and the offsets lead left. A shift isn't
        // added to x, so it moves one enemy and not those in front of him.
        slots[i] = SlotAt(i, x -= offsets[i], ValueAt(adjustX, i), ValueAt(adjustZ, i));
    }
    return slots;
}

Vector3 CharacterArrangeCaculator::GetAssistantsSlots(const Vector3& viewCenter) const {
    constexpr float kOutOfSight = 10;
    // Measured from the line behind the team, so the distance grows with the width of the view.
    return {viewCenter.x - (_viewBound.CenterToTeamBackLength() + kOutOfSight), viewCenter.y,
            _viewBound.Bounds().centre.z};
}

}  // namespace Tavrin::Omber::QuestRoad
