#include "guild/store/GuildTreasureOpenListPopupPanel.h"

#include <algorithm>

#include "data/design/AssetNameRule.h"
#include "engine/anim/Tween.h"
#include "engine/text/LocalizedText.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "guild/common/MessageBubbleSizeUpdater.h"
#include "ui/common/SimpleUIBase.h"

namespace Tavrin::Omber::GUI::Guild {

using Engine::Vector2;
using Tessel::Routine;

namespace {

constexpr std::size_t kComeOut = 6;

}  // namespace

// ---- One thing -----------------------------------------------------------------------------------------------------

void GuildTreasureBoxItemView::Fields(Engine::FieldVisitor& v) {
    v("_content", _content);
    v("_itemName", _itemName);
    v("_count", _count);
    v("_itemImage", _itemImage.image);
}

void GuildTreasureBoxItemView::SetData(Dunmore::IAssetSession* assetSession, const GuildTreasureItemViewData& data) {
    _count->SetText("x" + std::to_string(data.Count));
    _itemName->SetTerm(data.ItemNameKey);
    if (!assetSession) return _itemImage.Clear();
    _itemImage.Show(*assetSession, BrenvaleAssetType::ItemIconMid,
                    AssetNameRule::ItemIconKeyToMidIconKey(data.IconKey));
}

void GuildTreasureBoxItemView::Conceal() { _content->Transform().SetLocalScale({0, 0, 0}); }

void GuildTreasureBoxItemView::Appear() {
    constexpr float kSeconds = 0.35f;
    static const Engine::Curve kSpring{{0, 0, 4, 4}, {0.55f, 1.08f, 0, 0}, {1, 1, 0, 0}};
    Part<Engine::Tweens>().Start(_content->Transform(), Engine::TweenProperty::UniformScale, 1, kSeconds,
                                 Engine::EaseBy(kSpring));
    for (SimpleUIBase* const effect : Object().GetAllInChildren<SimpleUIBase>()) {
        effect->DoAction(SimpleUIBase::TriggerType::OnTriggerByOther);
    }
}

// ---- All of them ---------------------------------------------------------------------------------------------------

void GuildTreasureOpenListPopupPanel::Fields(Engine::FieldVisitor& v) {
    PopupPanel::Fields(v);
    v("_scrollListView", _scrollListView);
    v("_confirmButton", _confirmButton);
    v("_sizeUpdater", _sizeUpdater);
    v("_itemPrefab", _itemPrefab);
    v("_slideHint", _slideHint);
}

void GuildTreasureOpenListPopupPanel::OnEnable() {
    UpdateToValidSize(Object().Rect()->Size());
    _confirmButton->Clicked.Connect(_whileEnabled, [this] { OnConfirmClicked.Raise(); });
    _scrollListView->Changed.Connect(_whileEnabled, [this](Vector2) {
        ShowArrowIfNeeds();
        _scrollListView->OptimizeEntriesLayout();
    });
    _sizeUpdater->OnSizeChanged.Connect(_whileEnabled, [this](Vector2 size) { UpdateToValidSize(size); });
}

void GuildTreasureOpenListPopupPanel::OnDisable() {
    _whileEnabled.Disconnect();
    _executor.Clear();
}

void GuildTreasureOpenListPopupPanel::Initialize(Dunmore::IAssetSession* assetSession) {
    _scrollListView->Initialize(_itemPrefab->Object());
    _assetSession = assetSession;
}

void GuildTreasureOpenListPopupPanel::SetData(const std::vector<GuildTreasureItemViewData>& items) {
    Clear();
    for (const GuildTreasureItemViewData& item : items) {
        Engine::SceneObject& row = _scrollListView->Add();
        row.Transform().SetLocalScale({1, 1, 1});
        row.Transform().SetLocalPosition({0, 0, 0});
        auto* const view = row.Get<GuildTreasureBoxItemView>();
        if (!view) continue;
        view->SetData(_assetSession, item);
        if (_scrollListView->Count() <= kComeOut) view->Conceal();
    }
    _executor.Add(Unpack());
}

void GuildTreasureOpenListPopupPanel::Clear() {
    _executor.Clear();
    _scrollListView->Clear();
}

// The first ones come out one after the other; the rest is there when the player scrolls to it.
Routine GuildTreasureOpenListPopupPanel::Unpack() {
    constexpr float kBefore = 0.2f, kBetween = 0.2f;
    co_yield Tessel::Coroutine::Sleep(kBefore);
    for (std::size_t i = 0; i < std::min(_scrollListView->Count(), kComeOut); ++i) {
        co_yield Tessel::Coroutine::Sleep(kBetween);
        if (auto* const view = _scrollListView->Rows()[i]->Get<GuildTreasureBoxItemView>()) view->Appear();
    }
}

void GuildTreasureOpenListPopupPanel::UpdateToValidSize(Vector2 targetSize) {
    if (_scrollListView->Content()->Size() == Vector2()) targetSize = {MAX_WIDTH, MIN_HEIGHT};
    Engine::RectTransform& own = *Object().Rect();
    own.SetSize(0, std::min(targetSize.x, MAX_WIDTH));
    own.SetSize(1, std::min(targetSize.y, MAX_HEIGHT));
    ShowArrowIfNeeds();
}

void GuildTreasureOpenListPopupPanel::ShowArrowIfNeeds() {
    const bool isMoreBelow = _scrollListView->VerticalPosition() > SCROLL_VIEW_POS_BOTTOM_THRESHOLD &&
                             _scrollListView->Content()->Height() > _scrollListView->Viewport()->Height();
    Engine::Color color = _slideHint->Color();
    color.a = isMoreBelow ? 1 : 0;
    _slideHint->SetColor(color);
}

}  // namespace Tavrin::Omber::GUI::Guild
