#include "metagame/home/BannerPagePresenter.h"

#include <algorithm>

#include "async/executors/Defer.h"
#include "engine/core/Desktop.h"
#include "engine/core/Log.h"
#include "engine/text/Localization.h"
#include "net/backend/IBackendUser.h"
#include "net/http/LanguageName.h"
#include "ui/shell/TopMenuPages.h"

namespace Tavrin::Omber::GUI {

using Backend::BannerAction;
using Backend::BannerData;
using Tessel::Routine;

namespace {

// In the player's language, or else in the first that there is.
std::string AddressOf(const BannerData& banner, std::string Backend::BannerURL::* picture) {
    const auto& byLanguage = banner.bannerURLs;
    const auto* const own = byLanguage.Find(LanguageName::ToCode(Engine::Localization::Current().Language()));
    if (own) return own->*picture;
    return byLanguage.empty() ? std::string() : byLanguage.begin()->second.*picture;
}

}  // namespace

BannerPagePresenter::BannerPagePresenter(OpenView openView, Backend::IBackendUser& user, Engine::Browser& browser)
    : _openView(std::move(openView)), _user(user), _browser(browser) {}

Routine BannerPagePresenter::Run() {
    const Tessel::Defer close([this] { _view.reset(); });
    _view = _openView();
    _queue.Open();
    _selected.reset();
    Engine::Connections whileOpen;
    _view->OnLeave.Connect(whileOpen, [this] { _queue.Interrupt(); });
    _view->OnClickBanner.Connect(whileOpen, [this](int index) { SelectBanner(index); });
    _view->OnClickCover.Connect(whileOpen, [this] { FollowBanner(); });

    Tessel::Executor beside;
    beside.Add(LoadBanners());
    const auto visit = beside.Add(_queue.Serve());
    const auto entrance = beside.Add(_view->Enter());
    co_yield beside.JoinWhile([=] { return !visit->Finished() || !entrance->Finished(); });
    co_yield _view->Leave();
}

Routine BannerPagePresenter::LoadBanners() {
    _banners.clear();
    const auto request = _user.GetBannerList();
    co_yield request->Do();
    if (request->Error()) {
        Engine::Log::Warning("there are no banners: " + request->Error()->Text());
        co_return _view->DisplayNoAnswer();
    }
    _banners = request->Result().Data.BannerList;
    std::ranges::stable_sort(_banners, {}, &BannerData::order);
    std::vector<std::string> addresses;
    for (const BannerData& banner : _banners) addresses.push_back(AddressOf(banner, &Backend::BannerURL::banner));
    _view->LoadBanners(addresses);
}

void BannerPagePresenter::SelectBanner(int index) {
    if (index < 0 || index >= static_cast<int>(_banners.size())) return;
    _selected = _banners[static_cast<std::size_t>(index)];
    _view->LoadCover(AddressOf(*_selected, &Backend::BannerURL::cover));
}

void BannerPagePresenter::FollowBanner() {
    if (!_selected) return;
    switch (_selected->action) {
        case BannerAction::Chapter: return LeaveTo(OnSwitchToChapter, _selected->actionValue);
        case BannerAction::Gashapon: return LeaveTo(OnSwitchToGashapon, _selected->actionValue);
        case BannerAction::GemStore: return LeaveTo(OnSwitchToStore, IStorePresenter::GemStore);
        case BannerAction::Store: return LeaveTo(OnSwitchToStore, IStorePresenter::EventStore);
        case BannerAction::WWW: return _browser.OpenUrl(_selected->actionValue);
        case BannerAction::Display: return;
    }
}

template <class... Args, class Target>
void BannerPagePresenter::LeaveTo(const Engine::Signal<Args...>& page, const Target& target) {
    if (!page.HasHandlers() || _queue.IsInterrupted()) return;
    _queue.Interrupt();
    page.Raise(target);
}

}  // namespace Tavrin::Omber::GUI
