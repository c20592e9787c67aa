#pragma once

#include "guild/common/GuildElementList.h"
#include "guild/common/ScrollListView.h"
#include "ui/shell/ILoadingOverlayView.h"

namespace Engine {
class CanvasGroup;
class Label;
}  // namespace Engine

namespace Tavrin::Omber::GUI::Guild {

class ArrowController;

// Base of the rows of such a list. They fade in and out.
class GuildListElementView : public Engine::Component, public IVisualizeObject {
public:
    static constexpr float SHOW_ALPHA_VALUE = 1, HIDE_ALPHA_VALUE = 0;

    void Fields(Engine::FieldVisitor& v) override;
    Tessel::Routine Enter(float duration) { return Fade(HIDE_ALPHA_VALUE, SHOW_ALPHA_VALUE, duration); }
    Tessel::Routine Leave(float duration) { return Fade(SHOW_ALPHA_VALUE, HIDE_ALPHA_VALUE, duration); }
    void Show() override;
    void Hide() override;

private:
    Tessel::Routine Fade(float from, float to, float duration);

    Engine::Ref<Engine::CanvasGroup> _content;
};

// A page of a long list: rows that come and go one after another, and the number of the page. It stands on the scroll
// view, whose content has a VerticalLayout, a SizeFitter and an inactive row, of which the others are copies. While a
// row moves, the list can't be dragged; neither can one that is too short for it.
class GuildAnimateChangePageView : public ScrollListView, public IGuildChangePageView {
public:
    static constexpr float ENTER_DURATION_SEC = 0.1f, LEAVE_DURATION_SEC = 0.1f;
    static constexpr std::size_t DRAG_DISABLE_ELEMENT_MIN_COUNT = 4;

    void Fields(Engine::FieldVisitor& v) override;
    static void Methods(Engine::MethodList& m) {
        m("EnterNextPage", &GuildAnimateChangePageView::EnterNextPage);
        m("EnterPreviousPage", &GuildAnimateChangePageView::EnterPreviousPage);
    }
    void OnCreate() override;
    void OnInterfacePass() override;

    // For its buttons.
    void EnterNextPage() { OnEnterNextPage.Raise(); }
    void EnterPreviousPage() { OnEnterPreviousPage.Raise(); }

    // `fill(row)` is called before the row can be seen.
    template <class Row, class Fill>
    Tessel::Routine AddEntry(Fill fill) {
        return AddRow([fill](Engine::SceneObject& row) { fill(*row.Get<Row>()); });
    }
    Tessel::Routine RemoveEntry(int index);
    // All at once.
    Tessel::Routine ClearEntry();
    bool IsEntryPlaying() const { return _isEntryAnimPlaying; }

    void SetCurrentPageNum(int number) override;
    void SetTotalPageNum(int number) override;
    int GetCurrentPageNum() const { return _currentPageNum; }
    int GetTotalPageNum() const { return _totalPageNum; }
    void EnableArrowButton(ArrowType type) override;
    void DisableArrowButton(ArrowType type) override;
    void ShowLoadingIconMid() override { _loadingIcon->Show(); }
    void HideLoadingIconMid() override { _loadingIcon->Hide(); }

private:
    Tessel::Routine AddRow(std::function<void(Engine::SceneObject&)> fill);
    Tessel::Routine Play(Tessel::Routine animation);
    void Settle();
    const Engine::Ref<ArrowController>& ArrowOf(ArrowType type) const;

    Engine::Ref<Engine::SceneObject> _row;
    Engine::Ref<ILoadingOverlayView> _loadingIcon;
    Engine::Ref<ArrowController> _leftArrow, _rightArrow;
    Engine::Ref<Engine::Label> _currentPageNumTxt, _totalPageNumTxt;
    int _currentPageNum = 0, _totalPageNum = 0;
    bool _isEntryAnimPlaying = false;
    bool _enabledOptimize = false;  // rows may have come into view, or left it
};

}  // namespace Tavrin::Omber::GUI::Guild
