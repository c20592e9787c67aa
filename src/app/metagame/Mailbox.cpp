#include "app/metagame/HomePages.h"

namespace Tavrin::Omber {
namespace {

// Closed for now.
struct Mailbox final : GUI::IMailboxPresenter {
    Tessel::Routine Run(Tessel::IReturn<Tessel::None>&) override { return {}; }
    Tessel::Routine RefreshMailStatus(Tessel::IReturn<Tessel::None>&) override { return {}; }
};

}  // namespace

std::unique_ptr<GUI::IMailboxPresenter> MakeMailbox(const Menu&, GUI::MainPageModel&) {
    return std::make_unique<Mailbox>();
}

}  // namespace Tavrin::Omber
