#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <vector>

#include "data/backend/EventData.h"
#include "metagame/home/BannerPagePanel.h"
#include "ui/shell/PageQueue.h"

namespace Engine {
class Browser;
}

namespace Tavrin::Omber::GUI {

// What the game server has to offer just now. Each offer leads somewhere; without an answer there are none.
class BannerPagePresenter final {
public:
    // Each visit has a page of its own, which goes with the last that holds it.
    using OpenView = std::function<std::shared_ptr<IBannerPageView>()>;

    // All but the function outlive it.
    BannerPagePresenter(OpenView openView, Backend::IBackendUser& user, Engine::Browser& browser);

    // A whole visit.
    Tessel::Routine Run();

    // Where the player wants to go; the page is leaving by then.
    Engine::Signal<int> OnSwitchToStore;
    Engine::Signal<const std::string&> OnSwitchToGashapon, OnSwitchToChapter;

private:
    Tessel::Routine LoadBanners();
    void SelectBanner(int index);
    void FollowBanner();
    template <class... Args, class Target>
    void LeaveTo(const Engine::Signal<Args...>& page, const Target& target);

    const OpenView _openView;
    Backend::IBackendUser& _user;
    Engine::Browser& _browser;
    std::shared_ptr<IBannerPageView> _view;     // during a visit
    std::vector<Backend::BannerData> _banners;  // in their order
    std::optional<Backend::BannerData> _selected;
    PageQueue _queue;
};

}  // namespace Tavrin::Omber::GUI
