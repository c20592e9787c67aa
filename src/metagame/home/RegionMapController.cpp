#include "metagame/home/RegionMapController.h"

#include <algorithm>

#include "engine/anim/Animator.h"
#include "engine/core/Clock.h"
#include "engine/text/LocalizedText.h"
#include "engine/ui/Label.h"

namespace Tavrin::Omber::GUI {

using Engine::Vector2;

// ---- A place -------------------------------------------------------------------------------------------------------

void RegionMapPOI::Fields(Engine::FieldVisitor& v) {
    v("normalMapPoint", _normalMapPoint);
    v("selectedMapPoint", _selectedMapPoint);
    v("_pin", _pin);
    v("_pointNameLocalize", _pointNameLocalize);
    v("_pointNameShadowRect", _pointNameShadowRect);
}

void RegionMapPOI::SetSelected(bool isSelected) {
    if (isSelected) {
        _pointNameLocalize->SetTerm("POI Name/" + Object().Parent()->Name());
        _pointNameShadowRect->SetSize(0, 2 * _pointNameLocalize->Get<Engine::Label>()->PreferredWidth());
    }
    _normalMapPoint->SetActive(!isSelected);
    _selectedMapPoint->SetActive(isSelected);
    if (isSelected) _pin->Play("Lands");
}

// ---- The map -------------------------------------------------------------------------------------------------------

void RegionMapController::Fields(Engine::FieldVisitor& v) {
    v("_POIcontainer", _POIcontainer);
    v("_sample", _sample);
    v("chasingRatio", chasingRatio);
}

void RegionMapController::OnCreate() {
    currentPosition = _leftAt;
    if (!_currentPoi) targetPosition = currentPosition;
    Place();
}

// A point is made when its place is first shown: a chapter has few of them.
RegionMapPOI* RegionMapController::PointAt(const std::string& location) {
    Engine::Ref<RegionMapPOI>& point = _poiMap[location];
    if (point) return point.Get();
    Engine::SceneObject* const place = _POIcontainer->FindChild(location);
    if (place) point = Engine::Instantiate(&*_sample, {.parent = place, .inactive = true});
    return point.Get();
}

void RegionMapController::UpdatePOI(const std::vector<std::string>& locations) {
    for (const auto& [location, point] : _poiMap) {
        if (point) point->Object().SetActive(false);
    }
    for (const std::string& location : locations) {
        RegionMapPOI* const point = PointAt(location);
        if (!point) continue;
        point->SetSelected(false);
        point->Object().SetActive(true);
    }
}

void RegionMapController::SelectLocation(const std::string& loc) {
    if (_currentPoi) _currentPoi->SetSelected(false);
    _currentPoi = PointAt(loc);
    if (!_currentPoi) return;
    _currentPoi->SetSelected(true);
    const Engine::Vector3 place = Transform().PointToLocal(_currentPoi->Transform().Position());
    targetPosition = {place.x, place.y};
}

// A way in the world.
Vector2 RegionMapController::OnMap(Vector2 way) const {
    const Engine::Vector3 own = Transform().VectorToLocal({way.x, way.y, 0});
    return {own.x, own.y};
}

Vector2 RegionMapController::Within(Vector2 position) const {
    const Engine::Rect map = Object().Rect()->Rect();
    return {std::clamp(position.x, map.x, map.x + map.width), std::clamp(position.y, map.y, map.y + map.height)};
}

void RegionMapController::DragDirection(Vector2 way) {
    targetPosition = currentPosition = Within(currentPosition - OnMap(way));
    Place();
}

void RegionMapController::SwipeDirection(Vector2 way, float speed) {
    constexpr float kSlow = 100;  // at this speed it goes the same way again
    const float length = way.Length();
    if (length == 0) return;
    const Vector2 own = OnMap(way);
    targetPosition = Within(currentPosition - own * (speed * own.Length() / length / kSlow));
}

void RegionMapController::OnUpdate() {
    constexpr float kThere = 0.0000001f, kNear = 0.0001f;
    const Vector2 way = targetPosition - currentPosition;
    const auto squared = [](Vector2 v) { return v.x * v.x + v.y * v.y; };
    if (squared(way) <= kThere) return;
    const Vector2 step = way * (chasingRatio * Clock().Delta());
    currentPosition = currentPosition + (squared(step) < kNear ? way : step);
    Place();
}

// The right half of the page belongs to the quests.
void RegionMapController::Place() {
    constexpr float kLeft = -350;
    Transform().SetLocalPosition({kLeft - currentPosition.x, -currentPosition.y, Transform().LocalPosition().z});
}

}  // namespace Tavrin::Omber::GUI
