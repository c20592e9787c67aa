#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "metagame/home/MailboxPanel.h"
#include "ui/shell/PageQueue.h"

namespace Tavrin::Omber::Backend {
struct Mail;
}

namespace Tavrin::Omber::GUI {

// The player's letters. One that is opened for the first time gives what is in it.
class MailboxPresenter final {
public:
    // Each visit has a page of its own, which goes with the last that holds it.
    using OpenView = std::function<std::shared_ptr<IMailboxView>()>;

    // The services outlive it.
    MailboxPresenter(OpenView openView, const PageServices& services);

    // A whole visit.
    Tessel::Routine Run(Tessel::IReturn<Tessel::None>& ret);
    // Asks the server, without the page.
    Tessel::Routine RefreshMailStatus(Tessel::IReturn<Tessel::None>& retError);
    bool HasNewMails() const;

private:
    Tessel::Routine PopulateMails();
    Tessel::Routine ReadMail(std::string mailId);
    MailElementViewData ViewDataOf(const Backend::Mail& mail, bool isUnread) const;

    const OpenView _openView;
    const PageServices& _services;
    std::shared_ptr<IMailboxView> _view;  // during a visit
    std::vector<MailElementViewData> _mails;
    PageQueue _queue;
    Engine::ErrorPtr _error;
};

}  // namespace Tavrin::Omber::GUI
