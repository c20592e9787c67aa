#pragma once

#include <cstdint>
#include <vector>

#include "engine/math/Curve.h"
#include "engine/scene/Component.h"
#include "engine/ui/PointerEvents.h"
#include "metagame/home/QuestViewData.h"
#include "ui/common/Chase.h"

namespace Tavrin::Dunmore {
class IAssetSession;
}

namespace Tavrin::Omber::GUI {

class ItemInfo;
class QuestButton;

// The page around a wheel.
class IQuestPanelCallBack {
public:
    virtual ~IQuestPanelCallBack() = default;
    virtual void OnSelectedQuestChanged(int idx) = 0;
    virtual void OnEnterQuest() = 0;
};

// Quests on a wheel that is dragged up and down. The one in the middle is chosen: a touch enters it, while any other
// comes to the middle first.
class CircularScrollingPanel final : public Engine::Component,
                                     public Engine::IBeginDragHandler,
                                     public Engine::IDragHandler,
                                     public Engine::IEndDragHandler {
public:
    void Fields(Engine::FieldVisitor& v) override;
    void OnUpdate() override;

    void Initialize(ItemInfo& itemInfo);
    void ClearQuestList();
    // They come rolling in once one of them is selected.
    void RefreshQuestList(const std::vector<QuestListElementViewData>& quests, Dunmore::IAssetSession& assets);
    void SelectQuest(int idx);

    void SetAllButtonInteractable(bool isInteractable);
    void SetButtonInteractable(int idx, bool isInteractable);
    // Touches still count.
    void SetIsBlockingDrag(bool isBlocking);

    void OnBeginDrag(Engine::PointerEvent& event) override;
    void OnDrag(Engine::PointerEvent& event) override;
    void OnEndDrag(Engine::PointerEvent& event) override;

private:
    // Places are counted from the middle, in quests; these are seen.
    static constexpr float kFirstPlace = -2, kLastPlace = 3;

    int Count() const { return static_cast<int>(_questList.size()); }
    void Place();
    void Choose();
    void Press(int idx);
    void EndDrag(float fling);

    // The height of the pointer in half heights of the wheel, from its middle; and the place there.
    float HeightOf(const Engine::PointerEvent& event) const;
    float PlaceAt(float height) const;

    Common::Chase _chase;
    Engine::Ref<Engine::RectTransform> _questButtons;  // as large as the wheel
    Engine::Ref<QuestButton> _sample;
    // By the place: the height, which falls; from that the way to the side, in half widths; and how the sign looks.
    Engine::Curve button_y_of_index, button_x_of_y, button_expand_of_index, alpha_of_index, darken_of_index;

    Engine::Ref<IQuestPanelCallBack> _parentPanel;
    Engine::Ref<ItemInfo> _itemInfo;
    std::vector<Engine::Ref<QuestButton>> _questList;
    float _currentIndex = 0, _targetIndex = 0;  // in the middle, and what is to come there
    int _lastSelectedIndex = -1;

    bool _isBlockingDrag = false, _isDragging = false;
    float _dragOriginY = 0, _dragOriginPlace = 0, _dragStartIndex = 0;
    float _moved = 0;  // by the finger in the last frame in which it moved, in screens
    std::int64_t _movedAt = 0;
};

}  // namespace Tavrin::Omber::GUI
