#include "app/metagame/RefreshTips.h"

#include "app/session/Session.h"
#include "engine/core/Log.h"
#include "engine/text/Localization.h"
#include "net/http/LanguageName.h"
#include "ui/shell/TipStatusInfo.h"

namespace Tavrin::Omber {

Job RefreshTips(Session& session) {
    LocalStorage& storage = session.Device.LocalStorage;
    const std::string_view language = LanguageName::ToCode(session.Device.App.Part<Engine::Localization>().Language());
    // The gem store has no products yet.
    return GUI::TipStatusInfo::RefreshStatus(session.User(), std::string(language), Tessel::Monad::Of(false),
                                             std::make_shared<GUI::TipStatusInfo>(storage, storage, storage))
        ->Catch([](const Engine::ErrorPtr& error) {
            Engine::Log::Warning("some red dots stay as they were: " + error->Text());
            return Tessel::Monad::NoneMonad();
        });
}

}  // namespace Tavrin::Omber
