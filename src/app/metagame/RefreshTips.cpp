#include "app/metagame/RefreshTips.h"

#include <algorithm>

#include "app/session/Session.h"
#include "data/backend/SummonCalls.h"
#include "engine/core/Log.h"
#include "engine/text/Localization.h"
#include "metagame/store/BrenvalePurchaser.h"
#include "net/http/LanguageName.h"
#include "ui/shell/TipStatusInfo.h"

namespace Tavrin::Omber {

Job RefreshTips(Session& session) {
    LocalStorage& storage = session.Device.LocalStorage;
    const std::string_view language = LanguageName::ToCode(session.Device.App.Part<Engine::Localization>().Language());
    const auto hasOffer = session.Purchaser->GetGemStoreProducts()->Map(
        [](const auto& items) { return std::ranges::any_of(items, &GUI::GemStoreItemViewData::LimitedOfferFlag); });
    const auto status = std::make_shared<GUI::TipStatusInfo>(storage, storage, storage);
    status->RefreshSummonTipStatus({session.Gashapon.Packs()});
    return GUI::TipStatusInfo::RefreshStatus(session.User(), std::string(language), hasOffer, status)
        ->Catch([](const Engine::ErrorPtr& error) {
            Engine::Log::Warning("some red dots stay as they were: " + error->Text());
            return Tessel::Monad::NoneMonad();
        });
}

}  // namespace Tavrin::Omber
