#pragma once

#include <functional>
#include <string>

#include "async/monads/Monad.h"
#include "engine/core/Signal.h"

// What the home page knows of the pages that open from it.
namespace Tavrin::Omber::GUI {

// What waits behind the buttons of the home page, which then have a red dot. Each page keeps its own up to date.
struct MainPageModel {
    bool HasNewMails = false;
    bool HasNewAnnouncements = false;
    bool HasCompletedMissions = false;
};

class IMailboxPresenter {
public:
    virtual ~IMailboxPresenter() = default;
    // A whole visit.
    virtual Tessel::Routine Run(Tessel::IReturn<Tessel::None>& ret) = 0;
    // Asks the server, without the page.
    virtual Tessel::Routine RefreshMailStatus(Tessel::IReturn<Tessel::None>& ret) = 0;
};

class IMissionPresenter {
public:
    virtual ~IMissionPresenter() = default;
    virtual Tessel::Routine Run(Tessel::IReturn<Tessel::None>& ret) = 0;
    virtual Tessel::Routine RefreshMissionStatus(Tessel::IReturn<Tessel::None>& ret) = 0;
};

class IAnnouncementPresenter {
public:
    virtual ~IAnnouncementPresenter() = default;
    virtual Tessel::Routine Run() = 0;
    virtual Tessel::Routine RefreshAnnouncementStatus(Tessel::IReturn<Tessel::None>& ret) = 0;
};

class IBannerPagePresenter {
public:
    virtual ~IBannerPagePresenter() = default;
    virtual Tessel::Routine Run() = 0;
    // Asks the server, without the page.
    virtual Tessel::Routine RefreshBanners() = 0;
    // The address of the first banner's picture; none when nothing is on, or no answer has come.
    virtual std::string FirstPicture() const = 0;

    // Where the player wants to go; the page is leaving by then.
    Engine::Signal<int> OnSwitchToStore;
    Engine::Signal<const std::string&> OnSwitchToGashapon, OnSwitchToChapter;
};

class IPointEventPresenter {
public:
    virtual ~IPointEventPresenter() = default;
    // Calls `disableTip` once nothing is left to be claimed.
    virtual Tessel::Routine Run(std::string rewardGroupId, std::function<void()> disableTip) = 0;
};

}  // namespace Tavrin::Omber::GUI
