#include "app/metagame/HomePages.h"

namespace Tavrin::Omber {
namespace {

// Closed for now.
struct PointEvents final : GUI::IPointEventPresenter {
    Tessel::Routine Run(std::string, std::function<void()>) override { return {}; }
};

}  // namespace

std::unique_ptr<GUI::IPointEventPresenter> MakePointEvents(const Menu&) { return std::make_unique<PointEvents>(); }

}  // namespace Tavrin::Omber
