#include "app/metagame/HomePages.h"
#include "metagame/home/MailboxPresenter.h"

namespace Tavrin::Omber {

std::unique_ptr<GUI::IMailboxPresenter> MakeMailbox(const Menu& menu, GUI::MainPageModel& model) {
    return std::make_unique<GUI::MailboxPresenter>([&menu] { return menu.OpenView<GUI::MailboxPanel>("mailbox"); },
                                                   menu.services, model);
}

}  // namespace Tavrin::Omber
