#include "ui/shell/TipStatusInfo.h"

#include <algorithm>

#include "async/monads/ConcurrentMonad.h"
#include "data/backend/GuildCalls.h"
#include "data/backend/StoreCalls.h"
#include "data/backend/SummonCalls.h"
#include "data/player/LocalStorage.h"
#include "net/backend/IBackendUser.h"

namespace Tavrin::Omber::GUI {

using Tessel::MonadPtr;
using Tessel::None;

namespace {

constexpr Engine::Ticks kStockTime = 12 * 3600 * Engine::kTicksPerSecond;  // for which the item store keeps its stock

}  // namespace

MonadPtr<None> TipStatusInfo::RefreshStatus(Backend::IBackendUser& user, std::string language, LimitedOffer gemStore,
                                            std::shared_ptr<TipStatusInfo> status) {
    return Tessel::Monad::WhenAll(
               user.GetStore("item")->Then([status, &user](const auto& answer) {
                   status->RefreshStoreTipStatus(answer.Data, user.ServerUtcNow());
               }),
               user.GetGuildStatus(language)->Then(
                   [status](const auto& answer) { status->RefreshGuildTipStatus(answer.Data); }),
               gemStore->Then([status](bool hasLimitedOffer) { status->CheckGemStoreTip(hasLimitedOffer); }))
        ->Then([](const auto&) {});
}

void TipStatusInfo::RefreshSummonTipStatus(const Backend::GetGashaponPacksResult& result) {
    const Engine::Ticks seen = _summonStorage.StoreLastSeenSummonDate();
    if (std::ranges::any_of(result.GashaponPacks, [&](const auto& pack) { return pack.BeginTime > seen; })) {
        _summonStorage.SetHasReadSummonPage(false);
    }
}

void TipStatusInfo::RefreshStoreTipStatus(const Backend::GetStoreData& result, Engine::Ticks serverUtcNow) {
    const Engine::Ticks lastLogin = _storeLocalStorage.StoreLastLoginDate();
    _storeLocalStorage.SetStoreLastLoginDate(serverUtcNow);
    if (result.Store.ExpiredAt - kStockTime < lastLogin) return;
    _storeLocalStorage.SetHasReadItemStore(false);
    _storeLocalStorage.SetHasReadMysteryStore(false);
}

void TipStatusInfo::RefreshGuildTipStatus(const Backend::GuildStatusResult& result) {
    _guildStorage.SetHasReadGuild(!result.HasNews());
}

void TipStatusInfo::CheckGemStoreTip(bool hasLimitedOffer) {
    if (hasLimitedOffer && _storeLocalStorage.HasReadGemStore()) _storeLocalStorage.SetHasReadGemStore(false);
}

}  // namespace Tavrin::Omber::GUI
