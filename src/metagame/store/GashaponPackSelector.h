#pragma once

#include <vector>

#include "engine/scene/Component.h"
#include "engine/ui/PointerEvents.h"
#include "ui/common/Chase.h"

namespace Tavrin::Omber::GUI {

class GashaponPackView;

// The packs one above the other. The one in the middle is chosen; others come there when they are dragged or touched.
class GashaponPackSelector final : public Engine::Component,
                                   public Engine::IPointerDownHandler,
                                   public Engine::IDragHandler,
                                   public Engine::IPointerUpHandler {
public:
    static constexpr float CHASING_RATIO = 18, MAX_SPEED = 18, ITEM_EXTENTS_Y = 115;

    void OnUpdate() override;

    // The first and the last place are empty, so that every pack can come to the middle.
    void Initialize(std::vector<Engine::Ref<GashaponPackView>> items);
    void SelectPack(int index);

    void OnPointerDown(Engine::PointerEvent& event) override;
    void OnDrag(Engine::PointerEvent& event) override;
    void OnPointerUp(Engine::PointerEvent& event) override;

private:
    bool HasPacks() const { return _items.size() > 2; }
    // Within these, some pack is always nearest to the middle.
    float Limited(float index) const;
    void Place();
    void Choose();
    float HeightOf(const Engine::PointerEvent& event) const;

    std::vector<Engine::Ref<GashaponPackView>> _items;
    float _currentIndex = 1, _targetIndex = 1;  // the place in the middle, and the one that is to come there
    int _lastSelectedIndex = -1;

    bool _isDragging = false, _hasMoved = false;
    float _dragStartIndex = 0, _dragStartPos = 0, _lastDragPos = 0;
};

}  // namespace Tavrin::Omber::GUI
