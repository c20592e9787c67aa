#include "quest/summary/ItemSummaryScrollingPanel.h"

#include <algorithm>
#include <cmath>

#include "async/util/DeltaTimer.h"
#include "data/design/AssetNameRule.h"
#include "engine/core/Log.h"
#include "engine/math/Vector.h"
#include "quest/summary/Glide.h"
#include "ui/common/IAudioManagerPresenter.h"
#include "ui/shell/ItemFigure.h"
#include "ui/shell/ItemInfo.h"

namespace Tavrin::Omber::QuestSummary {

using Engine::Vector3;
using Tessel::NextFrame;
using Tessel::Routine;

namespace {

constexpr float kElementWidth = 300;
constexpr std::size_t kRowLength = 5;
constexpr float kSeconds = 0.2f;  // for each item

float PassedPart(float time) { return std::min(time / kSeconds, 1.0f); }

}  // namespace

void ItemSummaryScrollingPanel::Fields(Engine::FieldVisitor& v) {
    v("_oddItem", _oddItem);
    v("_evenItem", _evenItem);
}

void ItemSummaryScrollingPanel::OnCreate() { _anchorX = _dest = X(); }

void ItemSummaryScrollingPanel::OnUpdate() {
    constexpr float kChasingRatio = 5;
    if (!_isDragging && _isItemEnd) SetX(Glide(X(), _dest, kChasingRatio, Clock().Delta()));
}

void ItemSummaryScrollingPanel::Initialize(GUI::ItemInfo& itemInfo, Dunmore::IAssetSession& assetSession,
                                           Common::Audio::IAudioManagerPresenter& audioPresenter,
                                           const ItemTable& itemTable) {
    _itemInfo = &itemInfo;
    _assetSession = &assetSession;
    _audioPresenter = &audioPresenter;
    _itemTable = &itemTable;
}

void ItemSummaryScrollingPanel::SetRewardItems(const std::vector<ItemEntity>& itemRewards) {
    for (const ItemEntity& reward : itemRewards) {
        if (const ItemData* const item = _itemTable->Find(reward.ItemId)) {
            AddItem(*item, reward.ItemCount);
        } else {
            Engine::Log::Error("there is no item \"" + reward.ItemId + "\"");
        }
    }
}

void ItemSummaryScrollingPanel::AddItem(const ItemData& item, int count) {
    const auto& sample = _items.size() % 2 == 0 ? _oddItem : _evenItem;
    GUI::ItemFigure& figure = *Engine::Instantiate(&*sample, {.parent = &Object(), .inactive = true});
    const Vector3 place = sample->Transform().LocalPosition();
    figure.Transform().SetLocalPosition(place + Vector3(kElementWidth * static_cast<float>(_items.size()), 0, 0));
    figure.Initialize(*_itemInfo);
    figure.SetItem(GUI::ItemFigureViewData(item), count, true, true);
    figure.Anchor().SetLocalScale({});
    figure.Object().SetActive(true);
    figure.ShowImage(*_assetSession, BrenvaleAssetType::ItemIconMid,
                     AssetNameRule::ItemIconKeyToMidIconKey(item.IconKey));
    _items.emplace_back(&figure);
}

Routine ItemSummaryScrollingPanel::RunItemShow() {
    for (std::size_t i = 0; i < _items.size(); ++i) {
        if (i >= kRowLength) co_yield MakeRoom();
        _audioPresenter->PlayGameAudio("summary_item");
        Engine::Transform& anchor = _items[i]->Anchor();
        for (float time = 0; time < kSeconds; time += DeltaTimer::Timer().DeltaTime()) {
            anchor.SetLocalScale(Vector3(1, 1, 1) * PassedPart(time));
            co_yield NextFrame;
        }
        anchor.SetLocalScale({1, 1, 1});
    }
    CenterMiddleElement(0);
    _isItemEnd = true;
}

// By one item to the left.
Routine ItemSummaryScrollingPanel::MakeRoom() {
    const float from = X();
    for (float time = 0; time < kSeconds; time += DeltaTimer::Timer().DeltaTime()) {
        SetX(from - kElementWidth * PassedPart(time));
        co_yield NextFrame;
    }
    SetX(from - kElementWidth);
}

bool ItemSummaryScrollingPanel::IsScrolling() const { return _items.size() > kRowLength; }

void ItemSummaryScrollingPanel::DragItem(float xVector) {
    constexpr float kHidesInfo = 70;
    if (!IsScrolling()) return;
    _isDragging = true;
    _draggingTotal += xVector;
    if (std::abs(_draggingTotal) > kHidesInfo) _itemInfo->Lock();
    SetX(X() + xVector);
}

void ItemSummaryScrollingPanel::SwipeItem(float xVector) {
    constexpr float kSwipeRatio = 0.3f;
    if (!IsScrolling()) return;
    _isDragging = false;
    _draggingTotal = 0;
    _itemInfo->Unlock();
    const float delta = Clock().Delta();
    CenterMiddleElement(delta > 0 ? xVector * kSwipeRatio / delta : 0);
}

// Five whole items are seen, from the first ones to the last ones; six have room in the middle.
void ItemSummaryScrollingPanel::CenterMiddleElement(float swipe) {
    const float last = IsScrolling() ? static_cast<float>(_items.size() - kRowLength) : 0;
    const float index = _items.size() == kRowLength + 1
                            ? 0.5f
                            : std::clamp(std::round((_anchorX - X() - swipe) / kElementWidth), 0.0f, last);
    _dest = _anchorX - index * kElementWidth;
}

float ItemSummaryScrollingPanel::X() const { return Transform().LocalPosition().x; }

void ItemSummaryScrollingPanel::SetX(float x) {
    const Vector3& place = Transform().LocalPosition();
    Transform().SetLocalPosition({x, place.y, place.z});
}

}  // namespace Tavrin::Omber::QuestSummary
