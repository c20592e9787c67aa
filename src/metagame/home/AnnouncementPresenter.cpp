#include "metagame/home/AnnouncementPresenter.h"

#include <algorithm>

#include "async/executors/Defer.h"
#include "engine/core/Log.h"
#include "engine/text/Format.h"
#include "engine/text/Localization.h"
#include "net/http/LanguageName.h"

namespace Tavrin::Omber::GUI {

using Tessel::IReturn;
using Tessel::None;
using Tessel::Routine;
using Wendle::NewsItem;

AnnouncementPresenter::AnnouncementPresenter(OpenView openView, const PageServices& services,
                                             const Wendle::WendleClient& client)
    : _openView(std::move(openView)), _services(services), _client(client), _model(services.storage) {}

Routine AnnouncementPresenter::RefreshAnnouncementStatus(IReturn<None>& retError) {
    const std::string_view language = LanguageName::ToCode(Engine::Localization::Current().Language());
    const auto request = _client.ListNews(language);
    co_yield request->Do();
    if (const Engine::ErrorPtr& error = request->Error()) {
        Engine::Log::Warning(Engine::Format("{0}, {1}", Net::NetErrorCode(*error), error->Text()));
        retError.Fail(error);
        co_return;
    }
    _news = request->Result();
    // What has left the feed is forgotten, and new again if it comes back.
    _model.RemoveOutdatedEntries(
        [this](const std::string& id) { return std::ranges::find(_news, id, &NewsItem::Id) == _news.end(); });
}

bool AnnouncementPresenter::HasNewAnnouncements() const {
    return std::ranges::any_of(_news, [this](const NewsItem& item) { return !_model.ContainsInReadList(item.Id); });
}

Routine AnnouncementPresenter::Run() {
    const Tessel::Defer close([this] { _view.reset(); });
    _view = _openView();
    _queue.Open();
    Engine::Connections whileOpen;
    _view->OnReadingAnnouncement.Connect(whileOpen, [this](const std::string& id) { Read(id); });
    _view->OnLeave.Connect(whileOpen, [this] { _queue.Interrupt(); });

    // One attempt: the game goes on without this server, and so should the player.
    const auto refresh = _services.SendOnce([this] {
        return Tessel::Monad::Do<None>([this](IReturn<None>& ret) { return RefreshAnnouncementStatus(ret); });
    });
    co_yield refresh->Do();

    std::vector<AnnouncementViewData> rows;
    for (const NewsItem& item : _news) {
        rows.push_back({.id = item.Id,
                        .title = item.Title,
                        .content = item.Content,
                        .timestamp = item.Timestamp,
                        .isReadBefore = _model.ContainsInReadList(item.Id)});
    }
    co_yield _view->Enter(std::move(rows));
    co_yield _queue.Serve();
    co_yield _view->Leave();
}

void AnnouncementPresenter::Read(const std::string& id) {
    _model.AddToReadList(id);
    _queue.Enqueue([this, id] { return _view->ExpandAnnouncement(id); });
}

}  // namespace Tavrin::Omber::GUI
