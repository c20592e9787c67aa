#include "metagame/home/CircularScrollingPanel.h"

#include <algorithm>
#include <cmath>

#include "engine/core/Clock.h"
#include "engine/render/Screen.h"
#include "engine/ui/Button.h"
#include "metagame/home/QuestButton.h"
#include "ui/shell/ItemInfo.h"

namespace Tavrin::Omber::GUI {

void CircularScrollingPanel::Fields(Engine::FieldVisitor& v) {
    v("chasingRatio", _chase.ratio);
    v("maxSpeed", _chase.maxSpeed);
    v("questButtons", _questButtons);
    v("sample", _sample);
    v("button_y_of_index", button_y_of_index);
    v("button_x_of_y", button_x_of_y);
    v("button_expand_of_index", button_expand_of_index);
    v("alpha_of_index", alpha_of_index);
    v("darken_of_index", darken_of_index);
}

void CircularScrollingPanel::Initialize(ItemInfo& itemInfo) {
    _itemInfo = &itemInfo;
    _parentPanel = GetInParents<IQuestPanelCallBack>();
}

void CircularScrollingPanel::ClearQuestList() {
    EndDrag(0);
    for (const auto& button : _questList) {
        if (button) Engine::Destroy(&button->Object());
    }
    _questList.clear();
    _lastSelectedIndex = -1;
}

void CircularScrollingPanel::RefreshQuestList(const std::vector<QuestListElementViewData>& quests,
                                              Dunmore::IAssetSession& assets) {
    constexpr float kFarAway = 7;
    ClearQuestList();
    for (const QuestListElementViewData& quest : quests) {
        QuestButton& button = *Engine::Instantiate(&*_sample, {.parent = &_questButtons->Object(), .inactive = true});
        button.Initialize(*_itemInfo, assets);
        button.Display(quest);
        button.Button().Clicked.Connect([this, idx = Count()] { Press(idx); });
        _questList.emplace_back(&button);
    }
    _currentIndex = kFarAway;
}

void CircularScrollingPanel::SelectQuest(int idx) {
    _targetIndex = static_cast<float>(idx);
    Place();
}

void CircularScrollingPanel::OnUpdate() {
    const float seconds = Clock().Delta();
    for (const auto& button : _questList) button->Step(seconds);
    if (_questList.empty() || _currentIndex == _targetIndex) return;
    _currentIndex =
        std::clamp(_chase.Next(_currentIndex, _targetIndex, seconds), kFirstPlace, static_cast<float>(Count()) - 0.6f);
    Place();
}

void CircularScrollingPanel::Place() {
    if (_questList.empty()) return;
    const Engine::Rect area = _questButtons->Rect();
    for (int i = 0; i < Count(); ++i) {
        QuestButton& button = *_questList[static_cast<std::size_t>(i)];
        const float place = static_cast<float>(i) - _currentIndex;
        const bool isSeen = place >= kFirstPlace && place < kLastPlace;
        button.Object().SetActive(isSeen);
        if (!isSeen) continue;
        const float y = button_y_of_index.Evaluate(place), x = button_x_of_y.Evaluate(y);
        button.Transform().SetLocalPosition(
            {area.Centre().x + x * area.width / 2, area.Centre().y + y * area.height / 2, 0});
        button.TransparentQuestButton(alpha_of_index.Evaluate(place));
        button.DarkenQuestButton(darken_of_index.Evaluate(place));
        button.ExpandQuestButton(button_expand_of_index.Evaluate(place));
    }
    Choose();
}

// The chosen sign lies over the others, and those above it over one another.
void CircularScrollingPanel::Choose() {
    const int selected = std::clamp(static_cast<int>(_targetIndex + 0.3f), 0, Count() - 1);
    if (selected == _lastSelectedIndex) return;
    _lastSelectedIndex = selected;
    for (int i = 0; i < Count(); ++i) {
        QuestButton& button = *_questList[static_cast<std::size_t>(i)];
        button.SetSelected(i == selected);
        i <= selected ? button.Object().SetAsLastSibling() : button.Object().SetAsFirstSibling();
    }
    if (_parentPanel) _parentPanel->OnSelectedQuestChanged(selected);
}

void CircularScrollingPanel::Press(int idx) {
    if (idx != _lastSelectedIndex) {
        _targetIndex = static_cast<float>(idx);
    } else if (_parentPanel) {
        _parentPanel->OnEnterQuest();
    }
}

void CircularScrollingPanel::SetAllButtonInteractable(bool isInteractable) {
    for (const auto& button : _questList) button->Button().SetInteractable(isInteractable);
}

void CircularScrollingPanel::SetButtonInteractable(int idx, bool isInteractable) {
    if (idx < 0 || idx >= Count()) return;
    _questList[static_cast<std::size_t>(idx)]->Button().SetInteractable(isInteractable);
}

// ---- By hand -------------------------------------------------------------------------------------------------------

void CircularScrollingPanel::SetIsBlockingDrag(bool isBlocking) {
    _isBlockingDrag = isBlocking;
    if (isBlocking) EndDrag(0);
}

float CircularScrollingPanel::HeightOf(const Engine::PointerEvent& event) const {
    const Engine::Rect area = _questButtons->Rect();
    const float y = _questButtons->PointToLocal({event.position.x, event.position.y, 0}).y;
    return (y - area.Centre().y) / (area.height / 2);
}

float CircularScrollingPanel::PlaceAt(float height) const {
    constexpr int kRounds = 10;
    float first = kFirstPlace, last = kLastPlace, middle = 0;
    if (height >= button_y_of_index.Evaluate(first)) return first;
    if (height <= button_y_of_index.Evaluate(last)) return last;
    for (int i = 0; i < kRounds; ++i) {
        middle = (first + last) / 2;
        (height <= button_y_of_index.Evaluate(middle) ? first : last) = middle;
    }
    return middle;
}

void CircularScrollingPanel::OnBeginDrag(Engine::PointerEvent& event) {
    if (_isBlockingDrag || _questList.empty()) return;
    _isDragging = true;
    _targetIndex = _dragStartIndex = _currentIndex;
    _dragOriginY = HeightOf(event);
    _dragOriginPlace = PlaceAt(_dragOriginY);
    _moved = 0;
}

void CircularScrollingPanel::OnDrag(Engine::PointerEvent& event) {
    constexpr float kLong = 0.3f;  // it is no touch any more
    if (!_isDragging) return;
    const float y = HeightOf(event);
    _targetIndex =
        std::clamp(_dragStartIndex - (PlaceAt(y) - _dragOriginPlace), -0.4f, static_cast<float>(Count()) - 0.6f);
    if (std::abs(y - _dragOriginY) > kLong) {
        SetAllButtonInteractable(false);
        if (_itemInfo) _itemInfo->Lock();
    }
    const std::int64_t frame = Clock().FrameNumber();
    if (std::exchange(_movedAt, frame) != frame) _moved = 0;
    _moved += event.movement.y / static_cast<float>(Part<Engine::Screen>().Height());
}

// A finger that rests before it lets go throws nothing.
void CircularScrollingPanel::OnEndDrag(Engine::PointerEvent&) {
    EndDrag(Clock().FrameNumber() - _movedAt <= 1 ? _moved : 0);
}

void CircularScrollingPanel::EndDrag(float fling) {
    constexpr float kPlacesPerScreen = 30;
    if (!std::exchange(_isDragging, false)) return;
    const float target = std::trunc(_targetIndex + fling * kPlacesPerScreen + 0.5f);
    _targetIndex = std::clamp(target, 0.0f, static_cast<float>(Count() - 1));
    SetAllButtonInteractable(true);
    if (_itemInfo) _itemInfo->Unlock();
}

}  // namespace Tavrin::Omber::GUI
