#include "account/SidPanelPresenter.h"

#include "account/SidPanel.h"
#include "net/nimbra/INimbraUser.h"

namespace Tavrin::Omber::GUI {

Tessel::Routine SidPanelPresenter::Run() {
    const auto session = SendWithRetry([this] { return _nimbraUser.Session(); }, _sending);
    co_yield session->Do();
    if (session->Error() || session->Result().SocialID.empty()) co_return;
    co_yield _view.Show(session->Result().SocialID);
}

}  // namespace Tavrin::Omber::GUI
