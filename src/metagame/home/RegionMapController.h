#pragma once

#include <map>
#include <string>
#include <vector>

#include "metagame/home/MapScrollingPanel.h"

namespace Engine {
class LocalizedText;
class SimpleAnimation;
}  // namespace Engine

namespace Tavrin::Omber::GUI {

// A place on the map, below an object that is called like it.
class RegionMapPOI final : public Engine::Component {
public:
    void Fields(Engine::FieldVisitor& v) override;

    void SetSelected(bool isSelected);

private:
    Engine::Ref<Engine::SceneObject> _normalMapPoint, _selectedMapPoint;  // the second has its name and light
    Engine::Ref<Engine::SimpleAnimation> _pin;
    Engine::Ref<Engine::LocalizedText> _pointNameLocalize;
    Engine::Ref<Engine::RectTransform> _pointNameShadowRect;
};

// The map of all regions, which moves until the chosen place stands left of the middle.
class RegionMapController final : public Engine::Component, public IDraggedMap {
public:
    void Fields(Engine::FieldVisitor& v) override;
    void OnCreate() override;
    void OnUpdate() override;
    void OnDestroy() override { _leftAt = currentPosition; }

    // Shows these places and no others. Those that the map doesn't know are left out.
    void UpdatePOI(const std::vector<std::string>& locations);
    void SelectLocation(const std::string& loc);

    // By hand it follows at once, and glides on after a swipe.
    void DragDirection(Engine::Vector2 way) override;
    void SwipeDirection(Engine::Vector2 way, float speed) override;

private:
    RegionMapPOI* PointAt(const std::string& location);
    void Place();
    Engine::Vector2 OnMap(Engine::Vector2 way) const;
    Engine::Vector2 Within(Engine::Vector2 position) const;

    Engine::Ref<Engine::SceneObject> _POIcontainer;  // with an object for each place
    Engine::Ref<RegionMapPOI> _sample;
    float chasingRatio = 3;

    std::map<std::string, Engine::Ref<RegionMapPOI>, std::less<>> _poiMap;  // those that were shown once
    Engine::Ref<RegionMapPOI> _currentPoi;
    Engine::Vector2 targetPosition, currentPosition;    // on the map
    static inline Engine::Vector2 _leftAt{-1260, -80};  // the next map begins there; the first one in Suppermead
};

}  // namespace Tavrin::Omber::GUI
