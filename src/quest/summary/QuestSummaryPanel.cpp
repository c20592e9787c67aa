#include "quest/summary/QuestSummaryPanel.h"

#include "async/executors/Coroutine.h"
#include "engine/anim/Animator.h"
#include "engine/ui/Button.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Input.h"
#include "engine/ui/ScreenPoints.h"
#include "quest/summary/Glide.h"
#include "quest/summary/ItemSummaryScrollingPanel.h"
#include "quest/summary/SubQuestSummaryPanel.h"

namespace Tavrin::Omber::QuestSummary {

using Tessel::Coroutine;
using Tessel::NextFrame;
using Tessel::Routine;

namespace {

constexpr float kSecondPage = -1979;

}  // namespace

void QuestSummaryPanel::Fields(Engine::FieldVisitor& v) {
    v("_subPanel", _subPanel);
    v("_itemPanel", _itemPanel);
    v("_animator", _animator);
    v("_baseAnimator", _baseAnimator);
    v("_victoryAnimator", _victoryAnimator);
    v("_leaveButton", _leaveButton);
    v("_pageArea", _pageArea);
    v("_itemArea", _itemArea);
    v("_pages", _pages);
}

void QuestSummaryPanel::Initialize(GUI::ItemInfo& itemInfo, Dunmore::IAssetSession& assetSession,
                                   Common::Audio::IAudioManagerPresenter& audioPresenter,
                                   const Engine::OrderedMap<std::string, ItemData>& itemTable) {
    _leaveButton->Clicked.Connect(Owned(), [this] { OnLeaveButtonClicked.Raise(); });
    _leaveButton->Object().SetActive(false);
    _subPanel->Initialize(assetSession, audioPresenter);
    _itemPanel->Initialize(itemInfo, assetSession, audioPresenter, itemTable);
}

void QuestSummaryPanel::DisplayData(const PlayerSummaryViewData& playerData,
                                    const PlayerSummaryViewData::ExpTable& playerExpTable, const HeroRow& heroes,
                                    const QuestReward& reward) {
    _subPanel->DisplayHeros(heroes);
    _subPanel->SetPlayerViewData(playerData, playerExpTable, reward.Coin, reward.Soul);
    _itemPanel->SetRewardItems(reward.DropItems);
}

// The second page is for those who have found something.
Routine QuestSummaryPanel::Enter() {
    _baseAnimator->CrossFade("summaryani", 0);
    _victoryAnimator->CrossFade("victory_FX", 0);
    do {
        co_yield NextFrame;
        _subPanel->Step(Coroutine::Delta());
    } while (!_subPanel->IsFirstEnd());

    if (!_itemPanel->IsEmpty()) {
        _dest = kSecondPage;
        _animator->CrossFade("summary", 0);
        _baseAnimator->CrossFade("summaryani2", 0);
        do {
            co_yield NextFrame;
            _subPanel->Step(Coroutine::Delta());
        } while (!_subPanel->IsSecondEnd() || !_itemPanel->IsItemEnd());
    }
    _baseAnimator->SetEnabled(false);
    _animator->SetEnabled(false);
    _leaveButton->Object().SetActive(true);
}

Routine QuestSummaryPanel::Leave() { return {}; }

void QuestSummaryPanel::ScrollngUpdate() {
    constexpr float kChasingRatio = 13;
    if (_itemPanel->IsEmpty()) return;
    Follow(
        *_itemArea, _isDraggingItems, [this](float x) { _itemPanel->DragItem(x); },
        [this](float x) { _itemPanel->SwipeItem(x); });
    if (!_isDraggingItems) {
        Follow(*_pageArea, _isDragging, [this](float x) { SetX(X() + x); }, [this](float x) { SwipePage(x); });
    }
    if (!_isDragging) SetX(Glide(X(), _dest, kChasingRatio, Clock().Delta()));
}

void QuestSummaryPanel::Follow(const Engine::RectTransform& area, bool& isDragging, const Move& drag,
                               const Move& swipe) {
    const auto& input = Part<Engine::Input>();
    const Engine::Vector2 pointer = input.PointerPosition();
    const float x = pointer.x / GetInParents<Engine::Canvas>()->PixelsPerUnit();
    if (input.PointerWentDown()) {
        isDragging = Engine::IsRectAt(area, pointer, Engine::WorldToScreen(nullptr));
        _lastDragX = x;
    }
    if (!isDragging) return;
    const float moved = x - std::exchange(_lastDragX, x);
    if (input.IsPointerHeld()) {
        drag(moved);
    } else {
        swipe(moved);
        isDragging = false;
    }
}

void QuestSummaryPanel::SwipePage(float xVector) {
    constexpr float kSwipeRatio = 0.3f, kTurnsAt = -1080;
    const float delta = Clock().Delta();
    const float projected = X() + (delta > 0 ? kSwipeRatio * xVector / delta : 0);
    _dest = projected < kTurnsAt ? kSecondPage : 0;
}

float QuestSummaryPanel::X() const { return _pages.at(0)->LocalPosition().x; }

void QuestSummaryPanel::SetX(float x) {
    for (const auto& page : _pages) {
        const Engine::Vector3& place = page->LocalPosition();
        page->SetLocalPosition({x, place.y, place.z});
    }
}

}  // namespace Tavrin::Omber::QuestSummary
