#include "app/session/Session.h"

#include "assets/AssetFactory.h"
#include "assets/SingletonIsBad.h"
#include "engine/text/Localization.h"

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

}  // namespace Tavrin::Omber
