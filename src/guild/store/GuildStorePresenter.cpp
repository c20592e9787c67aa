#include "guild/store/GuildStorePresenter.h"

#include <algorithm>

#include "async/executors/Defer.h"
#include "async/monads/Job.h"
#include "data/design/GameData.h"
#include "engine/core/Log.h"
#include "guild/common/GuildErrorCodeString.h"
#include "guild/common/GuildUtility.h"
#include "guild/common/RunLoopState.h"
#include "guild/common/Sentinel.h"
#include "guild/common/Utils.h"
#include "net/backend/IBackendUser.h"
#include "ui/shell/Countdown.h"

namespace Tavrin::Omber::GUI::Guild {

using GuildErrorHandlerUtility::GeneralRetryErrorHandler;
using Gyre::Intent;
using Tessel::IReturn;
using Tessel::Routine;

namespace {

constexpr std::size_t COMMODITY_AMMOUNT = 6;
constexpr const char *NAME_KEY_PREFIX = "Item/item_name_", *DESC_KEY_PREFIX = "Item/item_description_";

// After these the player goes on shopping.
bool IsResolvable(const Engine::ErrorPtr& error) {
    static constexpr std::string_view kCodes[] = {
        GuildErrorCodeString::BUY_ITEM_EXPIRED, GuildErrorCodeString::INSUFFICIENT_MEDAL,
        GuildErrorCodeString::INSUFFICIENT_GUILD_LEVEL, GuildErrorCodeString::BUY_ITEM_OUT_OF_STOCK};
    return std::ranges::count(kCodes, Net::NetErrorCode(*error)) > 0;
}

}  // namespace

// One stay in the market.
struct GuildStorePresenter::Visit : AbstractStateContext {
    std::shared_ptr<IGuildStoreView> view;
    std::vector<GuildItemData> items;  // by their places
    ShelfClock clock;
};

GuildStorePresenter::GuildStorePresenter(OpenView openView, const PageServices& services, const GuildModelParams& guild,
                                         Engine::Ref<ILoadingOverlayView> loadingIconCorner)
    : GuildPageHost(guild.Model, *services.sending.warning, services.sending.overlay),
      _openView(std::move(openView)),
      _services(services),
      _guild(guild),
      _loadingIconCorner(loadingIconCorner) {}

GuildStorePresenter::~GuildStorePresenter() = default;

// ---- From the entrance to the end ----------------------------------------------------------------------------------

Tessel::MonadPtr<bool> GuildStorePresenter::Check() {
    return GuildUtility::CheckGuildStatus(true, _model, _warningView);
}

Routine GuildStorePresenter::RunPage(bool, IReturn<Gyre::Block>& ret) {
    const auto visit = _visit = std::make_shared<Visit>();
    const Tessel::Defer end([this] { _visit = nullptr; });
    visit->view = _openView();
    const auto states = Gyre::IntentTool::Run(UpdateDataState(visit, true));
    co_yield states->Do();
    if (states->Error()) {
        ret.Fail(states->Error());
    } else {
        ret.Accept([leave = states->Result()] { return Gyre::IntentTool::RunAll(leave)->Do(); });
    }
}

void GuildStorePresenter::InterruptPage() {
    if (_visit) _visit->Interrupt();
}

Intent GuildStorePresenter::LeaveState(VisitPtr visit, Engine::ErrorPtr exception) {
    return CommonLeaveState::CreateIntent([visit] { return visit->view->Leave(); }, std::move(exception));
}

// ---- The shelf -----------------------------------------------------------------------------------------------------

Intent GuildStorePresenter::UpdateDataState(VisitPtr visit, bool enterView) {
    return Intent([=, this](IReturn<Intent>& next) -> Routine {
        const auto load = Tessel::Step([=, this] { return LoadShelf(visit); });
        {
            const OverlayGuard waiting(_loadingIconCorner);
            if (enterView) {
                co_yield Tessel::DoUnless(load, visit->Interrupted());
            } else {
                co_yield load->Do();  // the page's red dot follows what was bought, wherever he wants to be
            }
        }
        if (load->Error()) {
            next.Fail(load->Error());
        } else if (enterView && visit->Interrupted()) {
            next.Accept(Gyre::IntentTool::End());  // nobody has seen it yet
        } else {
            if (enterView) co_yield visit->view->Enter();
            next.Accept(UserInteractionState(visit));
        }
    });
}

Routine GuildStorePresenter::LoadShelf(VisitPtr visit) {
    const auto player = co_yield GeneralRetryErrorHandler([this] { return _model->GetPlayerData(); }, _warningView);
    visit->view->SetGuildMedal(player->LocalData->Medal());
    ShowShelf(*visit, co_yield GeneralRetryErrorHandler([this] { return _model->GetGuildStore(); }, _warningView));
}

void GuildStorePresenter::ShowShelf(Visit& visit, const GuildStoreData& store) {
    visit.clock.Start(store.ExpiredAt, _services.user.ServerUtcNow());
    visit.items = store.Items;
    std::ranges::stable_sort(visit.items, {}, &GuildItemData::ShelfNo);
    visit.items.resize(std::min(visit.items.size(), COMMODITY_AMMOUNT));
    std::vector<GuildStoreItemViewData> shown;
    for (const GuildItemData& item : visit.items) {
        const ItemData* const data = _services.data.Items.Find(item.ItemId);
        if (!data) Engine::Log::Warning("the guild's market sells " + item.ItemId + ", which nobody knows");
        shown.push_back({.IconKey = data ? data->IconKey : "",
                         .Price = item.Price,
                         .Count = item.ItemCount,
                         .Rank = data ? data->Rank : 0,
                         .AvailableLevel = GuildUtility::GetItemAvailableLevel(item.ShelfNo),
                         .InStock = item.InStock,
                         .Available = item.IsAvailable});
    }
    visit.view->UpdateItemStore(shown);
    for (const GuildItemData& item : visit.items) StoreItemStatusChanged.Raise(item);
}

Intent GuildStorePresenter::UserInteractionState(VisitPtr visit) {
    return RunLoopState::CreateIntent(
        visit, {.registerUIEvents =
                    [this, visit](RunLoopState& state, Engine::Connections& events) {
                        visit->view->OnCommodityButtonClick.Connect(events, [=, this, &state](int place) {
                            const auto index = static_cast<std::size_t>(place);
                            if (index < visit->items.size() && visit->items[index].IsAvailable) {
                                state.SetNext(PurchaseState(visit, place));
                            }
                        });
                        WatchShelf(visit, state);
                    },
                .leaveState = [this, visit] { return LeaveState(visit); },
                .errorState = [this, visit](const Engine::ErrorPtr& error) { return LeaveState(visit, error); }});
}

// Counts its time, and asks for the next one.
void GuildStorePresenter::WatchShelf(const VisitPtr& visit, RunLoopState& state) {
    state.SubmitCommand([=, this, &state]() -> Routine {
        const Engine::Ticks now = _services.user.ServerUtcNow();
        visit->view->UpdateStoreSchedule(ClockText(visit->clock.SecondsLeft(now)));
        if (visit->clock.IsRenewalDue(now)) {
            state.SetNext(UpdateDataState(visit, false));
            co_return;
        }
        for (int frame = 0; frame < 3; ++frame) co_yield Tessel::NextFrame;
        WatchShelf(visit, state);
    });
}

// ---- Buying --------------------------------------------------------------------------------------------------------

Intent GuildStorePresenter::PurchaseState(VisitPtr visit, int place) {
    return Intent([=, this](IReturn<Intent>& next) -> Routine {
        const GuildItemData item = visit->items[static_cast<std::size_t>(place)];
        const auto purchase = Tessel::Step([&]() -> Routine {
            co_yield Utils::Waiting(_services.sending.overlay,
                                    GeneralRetryErrorHandler([this] { return _model->GetPlayerData(); }, _warningView));
            const bool isSure = co_yield Tessel::Monad::Do<bool>([&](IReturn<bool>& yes) {
                return visit->view->DisplayCheckBuyContent(place, item.Price, NAME_KEY_PREFIX + item.ItemId,
                                                           DESC_KEY_PREFIX + item.ItemId, yes);
            });
            if (isSure) co_yield Tessel::Step([&] { return Buy(item, *visit); });
        });
        co_yield purchase->Do();
        next.Accept(purchase->Error() ? LeaveState(visit, purchase->Error()) : UpdateDataState(visit, false));
    });
}

Routine GuildStorePresenter::Buy(const GuildItemData& item, const Visit& visit) {
    if (visit.clock.IsOver(_services.user.ServerUtcNow())) {
        co_yield WarningViewExtension::Show(_warningView, "Error/BUY_ITEM_EXPIRED");
        co_return;
    }
    if (_model->LocalPlayerData()->Medal() < item.Price) {
        co_yield WarningViewExtension::Show(_warningView, std::make_shared<const InsufficientMedalException>());
        co_return;
    }
    const auto buy = Sentinel::BypassError<std::optional<BuyItemData>>(
        GeneralRetryErrorHandler([&] { return _guild.BackendOperation->BuyGuildStoreItem(item.ShelfNo); }, _warningView)
            ->Map([](const BuyItemData& data) { return std::optional(data); }),
        _warningView, IsResolvable, [] { return std::nullopt; });
    const std::optional<BuyItemData> data = co_yield Utils::Waiting(_services.sending.overlay, buy);
    if (!data) co_return;
    co_yield data->IsTreasure ? visit.view->DisplayTreasureContent(data->BoughtItems)
                              : visit.view->DisplayBuyConfirmContent(NAME_KEY_PREFIX + item.ItemId);
}

}  // namespace Tavrin::Omber::GUI::Guild
