#include "guild/common/GuildAnimateChangePageView.h"

#include "async/executors/Defer.h"
#include "async/executors/Executor.h"
#include "engine/ui/Canvas.h"
#include "guild/common/TextResizer.h"
#include "guild/common/Utils.h"

namespace Tavrin::Omber::GUI::Guild {

using Engine::SceneObject;
using Tessel::Routine;

void GuildListElementView::Fields(Engine::FieldVisitor& v) { v("_content", _content); }
void GuildListElementView::Show() { _content->SetAlpha(SHOW_ALPHA_VALUE); }
void GuildListElementView::Hide() { _content->SetAlpha(HIDE_ALPHA_VALUE); }

Routine GuildListElementView::Fade(float from, float to, float duration) {
    return Utils::PlayEasingFunction(from, to, duration, Easing::EaseLinear, [content = _content](float alpha) {
        if (content) content->SetAlpha(alpha);
    });
}

void GuildAnimateChangePageView::Fields(Engine::FieldVisitor& v) {
    ScrollListView::Fields(v);
    v("_row", _row);
    v("_loadingIcon", _loadingIcon);
    v("_leftArrow", _leftArrow);
    v("_rightArrow", _rightArrow);
    v("_currentPageNumTxt", _currentPageNumTxt);
    v("_totalPageNumTxt", _totalPageNumTxt);
}

void GuildAnimateChangePageView::OnCreate() {
    Changed.Connect(Owned(), [this](Engine::Vector2) { _enabledOptimize = true; });
}

void GuildAnimateChangePageView::OnInterfacePass() {
    if (!_enabledOptimize || _isEntryAnimPlaying) return;
    _enabledOptimize = false;
    OptimizeEntriesLayout();
}

// ---- Rows ----------------------------------------------------------------------------------------------------------

Routine GuildAnimateChangePageView::AddRow(std::function<void(SceneObject&)> fill) {
    if (!IsInitialized()) Initialize(*_row, 0);  // the page may still wait for its pictures
    SceneObject& row = Add();
    auto& entry = *row.Get<GuildListElementView>();
    entry.Hide();
    fill(row);
    Settle();
    co_yield Play(entry.Enter(ENTER_DURATION_SEC));
}

Routine GuildAnimateChangePageView::RemoveEntry(int index) {
    if (index < 0 || index >= static_cast<int>(Count())) co_return;
    const Engine::Ref row = Rows()[static_cast<std::size_t>(index)];
    co_yield Play(row->Get<GuildListElementView>()->Leave(LEAVE_DURATION_SEC));
    if (!IsPresent()) co_return;
    Remove(*row);
    Settle();
}

Routine GuildAnimateChangePageView::ClearEntry() {
    if (Count() == 0) co_return;
    Tessel::Executor all;
    for (const auto& row : Rows()) all.Add(row->Get<GuildListElementView>()->Leave(LEAVE_DURATION_SEC));
    co_yield Play(all.Join());
    if (!IsPresent()) co_return;
    Clear();
    Settle();
}

Routine GuildAnimateChangePageView::Play(Routine animation) {
    const Tessel::Defer end([list = Engine::Ref(this)] {
        if (!list) return;
        list->_isEntryAnimPlaying = false;
        list->SetVertical(true);
    });
    _isEntryAnimPlaying = true;
    SetVertical(false);
    co_yield std::move(animation);
}

void GuildAnimateChangePageView::Settle() {
    _enabledOptimize = true;
    const bool isLong = Count() >= DRAG_DISABLE_ELEMENT_MIN_COUNT;
    if (!isLong) SetVerticalPosition(1);
    SetInteractable(isLong);
}

// ---- The number of the page ----------------------------------------------------------------------------------------

void GuildAnimateChangePageView::SetCurrentPageNum(int number) {
    _currentPageNum = number;
    _currentPageNumTxt->SetText(std::to_string(number));
}
void GuildAnimateChangePageView::SetTotalPageNum(int number) {
    _totalPageNum = number;
    _totalPageNumTxt->SetText(std::to_string(number));
}
void GuildAnimateChangePageView::EnableArrowButton(ArrowType type) { ArrowOf(type)->Enable(); }
void GuildAnimateChangePageView::DisableArrowButton(ArrowType type) { ArrowOf(type)->Disable(); }

const Engine::Ref<ArrowController>& GuildAnimateChangePageView::ArrowOf(ArrowType type) const {
    return type == ArrowType::Left ? _leftArrow : _rightArrow;
}

}  // namespace Tavrin::Omber::GUI::Guild
