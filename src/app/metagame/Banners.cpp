#include "app/metagame/HomePages.h"

namespace Tavrin::Omber {
namespace {

// Closed for now.
struct Banners final : GUI::IBannerPagePresenter {
    Tessel::Routine Run() override { return {}; }
};

}  // namespace

std::unique_ptr<GUI::IBannerPagePresenter> MakeBanners(const Menu&) { return std::make_unique<Banners>(); }

}  // namespace Tavrin::Omber
