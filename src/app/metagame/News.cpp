#include "app/metagame/HomePages.h"

namespace Tavrin::Omber {
namespace {

// Closed for now.
struct News final : GUI::IAnnouncementPresenter {
    Tessel::Routine Run() override { return {}; }
    Tessel::Routine RefreshAnnouncementStatus(Tessel::IReturn<Tessel::None>&) override { return {}; }
};

}  // namespace

std::unique_ptr<GUI::IAnnouncementPresenter> MakeNews(const Menu&, GUI::MainPageModel&) {
    return std::make_unique<News>();
}

}  // namespace Tavrin::Omber
