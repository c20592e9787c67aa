#include "guild/tab/GuildPresenter.h"

#include "async/monads/ConcurrentMonad.h"
#include "async/monads/Job.h"
#include "data/player/LocalStorage.h"
#include "engine/text/Localization.h"
#include "guild/common/GuildErrorCodeString.h"
#include "guild/common/GuildUtility.h"
#include "guild/common/Sentinel.h"
#include "ui/shell/IFunctionalView.h"

namespace Tavrin::Omber::GUI::Guild {

using Gyre::Block;
using Gyre::IntentTool::AsIntent;
using Gyre::IntentTool::RunAll;
using Tessel::IReturn;
using Tessel::None;
using Tessel::Routine;

namespace {

enum JoinedPage { Home, Team, Prestige, Market };

bool IsAboutMembership(const Engine::ErrorPtr& error) {
    const std::string code = Net::NetErrorCode(*error);
    return code == GuildErrorCodeString::DO_NOT_HAVE_GUILD || code == GuildErrorCodeString::ALREADY_HAVE_GUILD;
}

}  // namespace

Routine GuildPresenter::Run(std::string, IReturn<Block>& ret) {
    _isInterrupted = false;
    Engine::Connections events;
    Listen(events);
    const auto visit =
        Sentinel::Run([this] { return Tessel::Monad::Do<None>([this](IReturn<None>& end) { return ShowPages(end); }); },
                      _parts.warningView, IsAboutMembership);
    co_yield visit->Do();
    if (visit->Error()) {
        ret.Fail(Net::ShownException::Unwrap(visit->Error()));
    } else {
        ret.Accept([this] { return _parts.view.Leave(); });
    }
}

void GuildPresenter::Interrupt(std::string tag) {
    _isInterrupted = true;
    if (_tabSwitcher) _tabSwitcher->Stop(std::move(tag));
}

Routine GuildPresenter::ShowPages(IReturn<None>& ret) {
    while (true) {
        const auto pages = Tessel::Step([this] { return ShowPagesOnce(); });
        co_yield pages->Do();
        const bool isOver = !_guildAlreadyChanged || _isInterrupted;
        if (!pages->Error() && isOver) co_return;
        co_yield _parts.view.Leave();
        if (pages->Error()) {
            ret.Fail(pages->Error());
            co_return;
        }
    }
}

Routine GuildPresenter::ShowPagesOnce() {
    {
        const OverlayGuard loading(&_parts.view.LoadingIcon());
        const auto status = GuildErrorHandlerUtility::GeneralRetryErrorHandler(
            [this] { return GuildUtility::GetGuildStatusData(_parts.model); }, _parts.warningView);
        const auto both = Tessel::Monad::WhenAll(status, Tessel::Step([this] { return _parts.view.PreEnter(); }));
        co_yield Tessel::DoUnless(both, _isInterrupted);
        if (_isInterrupted) co_return;
        if (both->Error()) co_yield Tessel::Monad::Failed<None>(both->Error());
        _news = status->Result().IsInGuild ? status->Result() : GuildStatusData();
    }
    _guildAlreadyChanged = false;  // the answer knows it
    ShowTips();

    ITabPresenter &home = _parts.home, &assistant = _parts.assistant;
    _tabSwitcher.emplace(_parts.view, _news.IsInGuild ? std::vector{&home, &_parts.team, &assistant,
                                                                    static_cast<ITabPresenter*>(&_parts.store)}
                                                      : std::vector{&home, &assistant});
    // The strip begins to come first.
    co_yield Tessel::Monad::WhenAll(RunAll(AsIntent(_tabSwitcher->Run({}))),
                                    Tessel::Step([this] { return _parts.view.Enter(_news.IsInGuild); }));
}

void GuildPresenter::Listen(Engine::Connections& events) {
    _parts.model->LocalPlayerData()->OnGuildChanged().Connect(events, [this](const std::optional<std::string>&) {
        _guildAlreadyChanged = true;
        if (_tabSwitcher) _tabSwitcher->Stop({});
    });
    // The server names guilds and neighbours in the player's language.
    Engine::Localization::Current().Changed.Connect(events, [this] {
        if (_tabSwitcher) _tabSwitcher->Renew();
    });
    _parts.guildDataChanged.Connect(events, [this](const GuildData& guild) {
        _news.CanLevelUp = guild.CanLevelUp;
        ShowTips();
    });
    _parts.guildEnteredChanged.Connect(events, [this](const GuildStatusData& status) {
        _news.FirstEnterGuild = status.FirstEnterGuild;
        ShowTips();
    });
    _parts.assistant.GuildAssistantSetChanged.Connect(events, [this](const GuildStatusData& status) {
        _news.FirstSetAssistant = status.FirstSetAssistant;
        ShowTips();
    });
    _parts.store.StoreItemStatusChanged.Connect(events, [this](const GuildItemData& item) {
        if (!GuildUtility::IsFreeItem(item)) return;
        _news.HaveFreeItem = GuildUtility::IsItemPurchasable(item);
        ShowTips();
    });
}

// The menu asks the storage when it comes back from elsewhere.
void GuildPresenter::ShowTips() {
    _parts.view.SetTabTipIconStatus(Home, _news.CanLevelUp);
    _parts.view.SetTabTipIconStatus(Prestige, _news.FirstSetAssistant);
    _parts.view.SetTabTipIconStatus(Market, _news.HaveFreeItem);
    _parts.storage.SetHasReadGuild(!_news.HasNews());
    _news.HasNews() ? _parts.functionalView.EnableGuildTip() : _parts.functionalView.DisableGuildTip();
}

}  // namespace Tavrin::Omber::GUI::Guild
