#pragma once

#include <functional>
#include <memory>
#include <vector>

#include "metagame/home/AnnouncementModel.h"
#include "metagame/home/AnnouncementPanel.h"
#include "net/WendleClient.h"
#include "ui/shell/PageQueue.h"

namespace Tavrin::Omber::GUI {

// The news of the game, in the player's language. One is read as soon as it is opened.
class AnnouncementPresenter final {
public:
    // Each visit has a page of its own, which goes with the last that holds it.
    using OpenView = std::function<std::shared_ptr<IAnnouncementView>()>;

    // All but the function outlive it.
    AnnouncementPresenter(OpenView openView, const PageServices& services, const Wendle::WendleClient& client);

    // A whole visit. Without an answer the player sees the news of the last time.
    Tessel::Routine Run();
    // Asks the server, without the page.
    Tessel::Routine RefreshAnnouncementStatus(Tessel::IReturn<Tessel::None>& retError);
    bool HasNewAnnouncements() const;
    void Interrupt() { _queue.Interrupt(); }

private:
    void Read(const std::string& id);

    const OpenView _openView;
    const PageServices& _services;
    const Wendle::WendleClient& _client;
    AnnouncementModel _model;
    std::vector<Wendle::NewsItem> _news;
    std::shared_ptr<IAnnouncementView> _view;  // during a visit
    PageQueue _queue;
};

}  // namespace Tavrin::Omber::GUI
