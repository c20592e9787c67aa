#pragma once

#include <memory>
#include <string>

#include "async/monads/Monad.h"
#include "engine/core/Clock.h"

namespace Tavrin::Omber {
class IGuildStorage;
class IStoreLocalStorage;
class ISummonStorage;
}  // namespace Tavrin::Omber
namespace Tavrin::Omber::Backend {
class IBackendUser;
struct GetGashaponPacksResult;
struct GetStoreData;
struct GuildStatusResult;
}  // namespace Tavrin::Omber::Backend

namespace Tavrin::Omber::GUI {

// Finds out what is new on the server since the player has looked, and marks it on the device as unread.
class TipStatusInfo {
public:
    // All outlive it.
    TipStatusInfo(IStoreLocalStorage& store, ISummonStorage& summon, IGuildStorage& guild)
        : _storeLocalStorage(store), _summonStorage(summon), _guildStorage(guild) {}

    // Whether the gem store has an offer that ends soon.
    using LimitedOffer = Tessel::MonadPtr<bool>;
    // Asks for what the session doesn't know yet, all at the same time. What has come counts, also when something else
    // fails. The language is the code of the player's own.
    static Tessel::MonadPtr<Tessel::None> RefreshStatus(Backend::IBackendUser& user, std::string language,
                                                        LimitedOffer gemStore, std::shared_ptr<TipStatusInfo> status);

    void RefreshSummonTipStatus(const Backend::GetGashaponPacksResult& result);
    void RefreshStoreTipStatus(const Backend::GetStoreData& result, Engine::Ticks serverUtcNow);
    void RefreshGuildTipStatus(const Backend::GuildStatusResult& result);
    void CheckGemStoreTip(bool hasLimitedOffer);

private:
    IStoreLocalStorage& _storeLocalStorage;
    ISummonStorage& _summonStorage;
    IGuildStorage& _guildStorage;
};

}  // namespace Tavrin::Omber::GUI
