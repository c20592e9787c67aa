#pragma once

#include <utility>

#include "async/monads/ConcurrentMonad.h"
#include "guild/common/GuildElementList.h"
#include "guild/common/MonadCommandQueue.h"

namespace Tavrin::Omber::GUI::Guild {

// Leads through a long list, page by page. The next page is asked for while the rows of the last one still move, and
// rows move one after another.
//
//     GuildElementListPagePresenter<GuildViewData> pages(10, view, guilds);
//     pages.UpdatePage();
//     co_yield pages.Run();      // until Interrupt(); fails when a page can't be had
template <class T>
class GuildElementListPagePresenter {
public:
    // Both outlive it.
    GuildElementListPagePresenter(int pageSize, IGuildElementListPageView<T>& view,
                                  IGuildElementListContentProvider<T>& provider)
        : _pageSize(pageSize), _view(view), _provider(provider) {}

    // Once.
    Tessel::MonadPtr<Tessel::None> Run() {
        return Tessel::Monad::Do<Tessel::None>([this](Tessel::IReturn<Tessel::None>& ret) -> Tessel::Routine {
            Engine::Connections events;
            NotifyPageInfo({});
            _view.Pages().OnEnterNextPage.Connect(events, [this] { Turn(1); });
            _view.Pages().OnEnterPreviousPage.Connect(events, [this] { Turn(-1); });
            const auto both = Tessel::Monad::WhenAll(_cmdQueue.Start(), _viewQueue.Start());
            if (!_isInterrupted) co_yield both->Do();
            _view.Pages().HideLoadingIconMid();
            co_yield _view.ClearElements();
            _cmdQueue.Clear();
            _viewQueue.Clear();
            if (both->Error()) ret.Fail(both->Error());
        });
    }
    // It ends after what is being done.
    void Interrupt() {
        _isInterrupted = true;
        _cmdQueue.Stop();
        _viewQueue.Stop();
    }

    // To the first page.
    void ResetPage() {
        if (!_updating || _currentListPage != 0) UpdatePage(0);
    }
    // The current page anew.
    void UpdatePage() {
        if (!_updating) UpdatePage(_currentListPage);
    }
    void ClearPage() {
        _updating = false;
        _cmdQueue.Submit([this]() -> Tessel::Routine {
            _viewQueue.Clear();
            _elements.clear();
            NotifyPageInfo({});
            _view.Pages().HideLoadingIconMid();  // what would have done so waits no longer
            Show([this] { return _view.ClearElements(); });
            _currentListPage = 0;
            co_return;
        });
    }
    // The row of one who has gone. The next page's first one moves up.
    void RemoveOne(std::string id) {
        _updating = false;
        _cmdQueue.Submit([this, id]() -> Tessel::Routine { co_yield RemoveElement(id); });
    }

private:
    using Job = Tessel::MonadPtr<Tessel::None>;

    void Show(Gyre::Block change) { _viewQueue.Submit(std::move(change)); }
    void Add(const T& element) {
        Show([this, element] { return _view.AddElement(element); });
    }

    void Turn(int pages) {
        if (!_cmdQueue.Empty()) return;
        _currentListPage += pages;
        UpdatePage();
    }

    void UpdatePage(int pagenum) {
        _updating = true;
        _currentListPage = pagenum;
        _cmdQueue.Submit([this, pagenum]() -> Tessel::Routine {
            _viewQueue.Clear();
            co_yield ShowPage(pagenum);
            _updating = false;
        });
    }

    Job ShowPage(int pagenum) {
        return Tessel::Step([this, pagenum]() -> Tessel::Routine {
            Show([this] { return _view.ClearElements(); });
            Show(Gyre::BlockTool::Make([this] { _view.Pages().ShowLoadingIconMid(); }));
            _currentPage = co_yield GetPageInfo(pagenum);
            NotifyPageInfo(_currentPage);
            _elements = co_yield _provider.GetElements(_currentPage.CurrentPage, _pageSize);
            Show(Gyre::BlockTool::Make([this] { _view.Pages().HideLoadingIconMid(); }));
            for (const T& element : _elements) Add(element);
            _currentListPage = _currentPage.CurrentPage;
        });
    }

    Job RemoveElement(const std::string& id) {
        return Tessel::Step([this, id]() -> Tessel::Routine {
            const auto gone = std::ranges::find_if(_elements, [&](const T& element) { return element.Id() == id; });
            if (gone == _elements.end()) {  // it was, until the page was turned
                co_yield ShowPage(_currentListPage);
                co_return;
            }
            const auto index = static_cast<int>(gone - _elements.begin());
            _elements.erase(gone);
            Show([this, index] { return _view.RemoveElement(index); });

            const GuildElementListPageInfo info = co_yield GetPageInfo(_currentListPage);
            const bool isPageGone =
                _currentPage.TotalPages == info.TotalPages + 1 && _currentListPage == info.TotalPages;
            std::vector<T> more;
            if (!isPageGone) {
                more = co_yield _provider.GetElements(info.CurrentPage, _pageSize);
                std::erase_if(more, [this](const T& element) {
                    return std::ranges::find(_elements, element) != _elements.end();
                });
            }
            if (isPageGone || more.size() > 1) {
                co_yield ShowPage(info.CurrentPage);
                co_return;
            }
            _currentPage = info;
            _currentListPage = info.CurrentPage;
            NotifyPageInfo(info);
            for (const T& element : more) {
                _elements.push_back(element);
                Add(element);
            }
        });
    }

    Tessel::MonadPtr<GuildElementListPageInfo> GetPageInfo(int pagenum) {
        return _provider.GetNumberInfo()->Map([this, pagenum](const GuildElementListNumberInfo& numbers) {
            const int pages = PageUtility::ComputeTotalPages(numbers.Count, _pageSize);
            return GuildElementListPageInfo{numbers.Count, numbers.Maximum,
                                            PageUtility::DetermineCurrentPage(pagenum, pages), pages};
        });
    }

    void NotifyPageInfo(const GuildElementListPageInfo& info) {
        IGuildChangePageView& pages = _view.Pages();
        pages.SetCurrentPageNum(info.CurrentPage + 1);
        pages.SetTotalPageNum(info.TotalPages);
        const auto enable = [&](ArrowType type, bool leadsOn) {
            leadsOn ? pages.EnableArrowButton(type) : pages.DisableArrowButton(type);
        };
        enable(ArrowType::Right, info.CurrentPage + 1 < info.TotalPages);
        enable(ArrowType::Left, info.CurrentPage > 0);
    }

    const int _pageSize;
    IGuildElementListPageView<T>& _view;
    IGuildElementListContentProvider<T>& _provider;
    MonadCommandQueue _cmdQueue, _viewQueue;  // asking, and what is seen of it
    std::vector<T> _elements;                 // of the page
    GuildElementListPageInfo _currentPage;    // the last one that came
    int _currentListPage = 0;                 // the last one that was asked for
    bool _updating = false;
    bool _isInterrupted = false;
};

}  // namespace Tavrin::Omber::GUI::Guild
