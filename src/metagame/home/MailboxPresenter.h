#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "metagame/home/HomeSubPages.h"
#include "metagame/home/MailboxPanel.h"
#include "ui/shell/PageQueue.h"

namespace Tavrin::Omber::Backend {
struct Mail;
}

namespace Tavrin::Omber::GUI {

// The player's letters. One that is opened for the first time gives what is in it.
class MailboxPresenter final : public IMailboxPresenter {
public:
    // Each visit has a page of its own, which goes with the last that holds it.
    using OpenView = std::function<std::shared_ptr<IMailboxView>()>;

    // The services and the model outlive it.
    MailboxPresenter(OpenView openView, const PageServices& services, MainPageModel& mainPageModel);

    Tessel::Routine Run(Tessel::IReturn<Tessel::None>& ret) override;
    Tessel::Routine RefreshMailStatus(Tessel::IReturn<Tessel::None>& retError) override;

private:
    Tessel::Routine PopulateMails();
    Tessel::Routine ReadMail(std::string mailId);
    MailElementViewData ViewDataOf(const Backend::Mail& mail, bool isUnread) const;

    const OpenView _openView;
    const PageServices& _services;
    MainPageModel& _mainPageModel;
    std::shared_ptr<IMailboxView> _view;  // during a visit
    std::vector<MailElementViewData> _mails;
    PageQueue _queue;
    Engine::ErrorPtr _error;
};

}  // namespace Tavrin::Omber::GUI
