#pragma once

#include <memory>

#include "app/metagame/Menu.h"
#include "metagame/home/HomeSubPages.h"

// The pages that open from the home page, each composed in a file of its own. The menu and the model outlive them.
namespace Tavrin::Omber {

std::unique_ptr<GUI::IMailboxPresenter> MakeMailbox(const Menu& menu, GUI::MainPageModel& model);
std::unique_ptr<GUI::IMissionPresenter> MakeMissions(const Menu& menu, GUI::MainPageModel& model);
std::unique_ptr<GUI::IAnnouncementPresenter> MakeNews(const Menu& menu, GUI::MainPageModel& model);
std::unique_ptr<GUI::IBannerPagePresenter> MakeBanners(const Menu& menu);
// What a chapter gives for the things that are found in it. Opens from the page of its quests.
std::unique_ptr<GUI::IPointEventPresenter> MakePointEvents(const Menu& menu);

}  // namespace Tavrin::Omber
