#include "metagame/store/GashaponPackSelector.h"

#include <algorithm>
#include <cmath>

#include "engine/core/Clock.h"
#include "engine/scene/Transform.h"
#include "metagame/store/GashaponPackView.h"

namespace Tavrin::Omber::GUI {

namespace {

constexpr float kHeight = 2 * GashaponPackSelector::ITEM_EXTENTS_Y;  // of a place
constexpr Common::Chase kChase{GashaponPackSelector::CHASING_RATIO, GashaponPackSelector::MAX_SPEED};

}  // namespace

void GashaponPackSelector::Initialize(std::vector<Engine::Ref<GashaponPackView>> items) {
    _lastSelectedIndex = -1;
    _isDragging = false;
    _items = std::move(items);
}

void GashaponPackSelector::SelectPack(int index) {
    _currentIndex = _targetIndex = static_cast<float>(index + 1);
    if (HasPacks()) Place();
}

float GashaponPackSelector::Limited(float index) const {
    return std::clamp(index, 0.6f, static_cast<float>(_items.size()) - 1.6f);
}

void GashaponPackSelector::OnUpdate() {
    constexpr float kNear = 0.2f;
    if (!HasPacks()) return;
    _targetIndex = Limited(_targetIndex);
    const float distance = std::abs(_targetIndex - _currentIndex);
    if (distance != 0) {
        _currentIndex = Limited(kChase.Next(_currentIndex, _targetIndex, Clock().Delta()));
        Place();
    }
    if (distance < kNear && !_isDragging) _targetIndex = std::floor(_targetIndex + 0.5f);
}

void GashaponPackSelector::Place() {
    constexpr float kSeen = 1.5f;
    for (std::size_t i = 0; i < _items.size(); ++i) {
        GashaponPackView& item = *_items[i];
        const float place = static_cast<float>(i) - _currentIndex;
        item.Transform().SetLocalPosition({0, -place * kHeight, 0});
        item.Object().SetActive(std::abs(place) <= kSeen);
        item.ScaleByRatio(std::max(1 - std::abs(place), 0.0f));
    }
    Choose();
}

// The chosen one lies over the others.
void GashaponPackSelector::Choose() {
    const int selected = std::max(static_cast<int>(_targetIndex + 0.3f), 1);
    if (selected == _lastSelectedIndex) return;
    _lastSelectedIndex = selected;
    for (int i = 0; i < static_cast<int>(_items.size()); ++i) {
        Engine::SceneObject& item = _items[static_cast<std::size_t>(i)]->Object();
        i <= selected ? item.SetAsLastSibling() : item.SetAsFirstSibling();
    }
    _items.at(static_cast<std::size_t>(selected))->Select();
}

// ---- By hand -------------------------------------------------------------------------------------------------------

float GashaponPackSelector::HeightOf(const Engine::PointerEvent& event) const {
    return Transform().PointToLocal({event.position.x, event.position.y, 0}).y;
}

void GashaponPackSelector::OnPointerDown(Engine::PointerEvent& event) {
    if (!HasPacks()) return;
    _isDragging = true;
    _hasMoved = false;
    _dragStartPos = _lastDragPos = HeightOf(event);
    _targetIndex = _dragStartIndex = _currentIndex;
}

void GashaponPackSelector::OnDrag(Engine::PointerEvent& event) {
    if (!_isDragging) return;
    _hasMoved = true;
    _lastDragPos = HeightOf(event);
    _targetIndex = _dragStartIndex + (_lastDragPos - _dragStartPos) / kHeight;
}

void GashaponPackSelector::OnPointerUp(Engine::PointerEvent& event) {
    constexpr float kFling = 0.001f;
    if (!std::exchange(_isDragging, false)) return;
    const float y = HeightOf(event), seconds = Clock().Delta();
    if (!_hasMoved) {
        _targetIndex = std::round(_currentIndex - y / kHeight);
    } else if (seconds > 0) {
        _targetIndex += (y - _lastDragPos) / seconds * kFling;
    }
}

}  // namespace Tavrin::Omber::GUI
