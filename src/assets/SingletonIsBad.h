#pragma once

#include "assets/bundles/IAssetSession.h"
#include "engine/core/App.h"

namespace Tavrin::Omber {

// The program's assets, for the screens that load bundles themselves: `Part<SingletonIsBad>()`. The start-up fills it.
class SingletonIsBad : public Engine::AppPart {
public:
    explicit SingletonIsBad(Engine::App&) {}

    std::shared_ptr<Dunmore::IAssetLoader> AssetLoader;
    // What the asset factory has loaded.
    std::shared_ptr<Dunmore::IAssetSession> AssetSessionForAssetFactory;
};

}  // namespace Tavrin::Omber
