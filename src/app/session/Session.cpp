#include "app/session/Session.h"

#include "assets/AssetFactory.h"
#include "assets/SingletonIsBad.h"
#include "engine/text/Localization.h"
#include "ui/shell/CommonDialogs.h"

namespace Tavrin::Omber {

Session::~Session() {
    if (!AssetLoader) return;
    for (const auto& texts : Texts) Device.App.Part<Engine::Localization>().RemoveSource(*texts);
    Device.App.Part<AssetFactory>().ReleaseAll();
    auto& published = Device.App.Part<SingletonIsBad>();
    published.AssetSessionForAssetFactory.reset();
    published.AssetLoader.reset();
    AssetLoader->Dispose();
    Assets->Release();
}

GUI::PageServices Session::ServicesFor(Dunmore::IAssetSession& assets, Engine::Ref<GUI::CommonDialogs> dialogs) {
    return {.user = User(),
            .data = *GameData,
            .storage = Device.LocalStorage,
            .assets = assets,
            .audio = Device.Audio(),
            .backButton = Device.Views.backButton,
            .dialogs = std::move(dialogs),
            .sending = Device.Views.Sending()};
}

}  // namespace Tavrin::Omber
