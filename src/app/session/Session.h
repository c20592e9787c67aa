#pragma once

#include <map>
#include <memory>
#include <string>
#include <vector>

#include "app/intro/IntroPresenter.h"
#include "app/session/Device.h"
#include "assets/bundles/IAssetSession.h"
#include "assets/bundles/IBundleCache.h"
#include "data/design/GameData.h"
#include "data/player/GashaponSelectInfo.h"
#include "data/player/LevelSelectInfo.h"
#include "data/player/PointEventInfo.h"
#include "metagame/heroes/HeroSelectInfo.h"
#include "net/WendleClient.h"
#include "net/chat/GroupChatClient.h"
#include "net/http/Config.h"
#include "ui/shell/PageServices.h"

namespace Engine {
class LocalizationSource;
class SceneLoad;
}  // namespace Engine

namespace Tavrin::Omber::GUI {
class BrenvalePurchaser;
}

namespace Tavrin::Omber {

// All that one login stands on, from the configuration on: what the scenes are made with. It is filled on the way to
// the first of them, and ends when the player leaves.
struct Session {
    explicit Session(Omber::Device& device) : Device(device) {}
    Session(const Session&) = delete;
    Session& operator=(const Session&) = delete;
    ~Session();

    Omber::Device& Device;

    std::unique_ptr<const Omber::Config> Config;
    std::unique_ptr<Backend::IBackendClient> BackendClient;
    std::shared_ptr<Nimbra::INimbraClient> NimbraClient;
    std::unique_ptr<const Wendle::WendleClient> WendleClient;

    std::shared_ptr<const Omber::GameData> GameData;
    std::shared_ptr<Dunmore::ICachedBundleSource> BundleSource;
    std::shared_ptr<Dunmore::IDownloader> Downloader;
    bool HasBundles = false;  // otherwise the assets lie in loose files, as their authors have them

    // What the player chooses in one scene for another.
    std::unique_ptr<LevelSelectInfo> Levels;
    std::unique_ptr<GUI::HeroSelectInfo> Heroes;
    GashaponSelectInfo Gashapon;
    PointEventInfo PointEvents;

    IntroResult Login;
    Backend::IBackendUser& User() const { return *Login.BackendUser; }
    std::shared_ptr<Chat::GroupChatClient> GroupChat;
    std::shared_ptr<GUI::BrenvalePurchaser> Purchaser;  // goes on with what was paid when the session has ended

    std::shared_ptr<Dunmore::IAssetLoader> AssetLoader;
    std::shared_ptr<Dunmore::IAssetSession> Assets;  // the parent of each scene's
    std::vector<Engine::AssetRef<Engine::LocalizationSource>> Texts;
    std::map<std::string, std::shared_ptr<Engine::SceneLoad>> ScenesAhead;  // read before they are asked for

    // For the pages of a scene, whose own assets these are.
    GUI::PageServices ServicesFor(Dunmore::IAssetSession& assets, Engine::Ref<GUI::CommonDialogs> dialogs = {});
};

}  // namespace Tavrin::Omber
