#include "app/metagame/HomePages.h"

namespace Tavrin::Omber {
namespace {

// Closed for now.
struct Missions final : GUI::IMissionPresenter {
    Tessel::Routine Run(Tessel::IReturn<Tessel::None>&) override { return {}; }
    Tessel::Routine RefreshMissionStatus(Tessel::IReturn<Tessel::None>&) override { return {}; }
};

}  // namespace

std::unique_ptr<GUI::IMissionPresenter> MakeMissions(const Menu&, GUI::MainPageModel&) {
    return std::make_unique<Missions>();
}

}  // namespace Tavrin::Omber
