#pragma once

#include <algorithm>
#include <vector>

#include "async/monads/Monad.h"
#include "engine/core/Signal.h"

// What long lists are made of that show one page at a time: guilds, members, applicants.
namespace Tavrin::Omber::GUI::Guild {

struct GuildElementListNumberInfo {
    int Count = 0;    // in the whole list
    int Maximum = 0;  // that there is room for
};

struct GuildElementListPageInfo {
    int Count = 0;
    int Maximum = 0;
    int CurrentPage = 0;  // from 0 on
    int TotalPages = 1;
};

namespace PageUtility {

constexpr int ComputeTotalPages(int count, int pagesize) { return std::max(1, (count + pagesize - 1) / pagesize); }
constexpr int DetermineCurrentPage(int pagenum, int totalpages) { return std::min(pagenum, totalpages - 1); }

}  // namespace PageUtility

// Where a list comes from. Its elements have an `Id()`, and are equal when they stand for the same.
template <class T>
class IGuildElementListContentProvider {
public:
    virtual ~IGuildElementListContentProvider() = default;
    virtual Tessel::MonadPtr<GuildElementListNumberInfo> GetNumberInfo() = 0;
    virtual Tessel::MonadPtr<std::vector<T>> GetElements(int pagenum, int pagesize) = 0;
};

enum class ArrowType { Left, Right };

// The number of the page, with the ways to the next ones.
class IGuildChangePageView {
public:
    virtual ~IGuildChangePageView() = default;
    virtual void SetCurrentPageNum(int number) = 0;  // from 1 on
    virtual void SetTotalPageNum(int number) = 0;
    virtual void EnableArrowButton(ArrowType type) = 0;
    virtual void DisableArrowButton(ArrowType type) = 0;
    // In the middle of the list.
    virtual void ShowLoadingIconMid() = 0;
    virtual void HideLoadingIconMid() = 0;

    Engine::Signal<> OnEnterNextPage, OnEnterPreviousPage;
};

// The rows of the page. Each routine plays a change of them.
template <class T>
class IGuildElementListPageView {
public:
    virtual ~IGuildElementListPageView() = default;
    virtual IGuildChangePageView& Pages() = 0;
    virtual Tessel::Routine AddElement(T data) = 0;
    virtual Tessel::Routine RemoveElement(int index) = 0;
    virtual Tessel::Routine ClearElements() = 0;
};

}  // namespace Tavrin::Omber::GUI::Guild
