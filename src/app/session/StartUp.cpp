#include "app/session/StartUp.h"

#include <algorithm>

#include "app/Launch.h"
#include "app/StorePage.h"
#include "app/intro/IntroMainInstaller.h"
#include "app/session/Job.h"
#include "app/session/SceneSwitch.h"
#include "app/session/SessionLoop.h"
#include "assets/LooseAssetLoader.h"
#include "assets/SingletonIsBad.h"
#include "assets/bundles/BundleAssetLoader.h"
#include "assets/bundles/NetworkBundleSource.h"
#include "async/util/GameObjectPool.h"
#include "battle/model/buffs/BuffManager.h"
#include "data/design/DataSets.h"
#include "data/design/GameDataLoader.h"
#include "data/vexil/VexilTools.h"
#include "engine/Project.h"
#include "engine/assets/Assets.h"
#include "engine/core/Desktop.h"
#include "engine/core/Log.h"
#include "engine/crypto/Encoding.h"
#include "engine/data/Json.h"
#include "engine/io/Files.h"
#include "engine/scene/Scenes.h"
#include "engine/scene/Templates.h"
#include "engine/text/Localization.h"
#include "net/http/Brenvale.h"
#include "net/http/LanguageName.h"
#include "net/nimbra/NimbraContext.h"
#include "quest/level/LevelInfo.h"

namespace Tavrin::Omber {

using namespace Engine;
using namespace Tessel;

namespace {

constexpr const char* kManifest = "Manifest";
constexpr const char* kTexts = "localization";

// What the servers share with their clients.
struct Keys {
    std::string battleRecord;  // Base64
    void Fields(FieldVisitor& v) { v(Key("battleRecord").Required(), battleRecord); }
};

Crypto::KeyHolderPtr ReadBattleKey(const std::string& file) {
    if (!Files::Exists(file)) throw Exception("The servers' keys are missing: " + file + ". Start the servers first.");
    const auto keys = ReadJson<Keys>(Files::Read(file), {.file = file});
    return std::make_shared<const Crypto::KeyHolder>(FromBase64(keys.battleRecord));
}

using ConfigRevision = Vexil::RevisionData<ConfigData>;

MonadPtr<ConfigRevision> FetchConfig(const Vexil::VexilClient& client) {
    const Vexil::DataSet settings = client.WithDataSet("settings");
    return Vexil::VexilTools::Fetch<ConfigData>(settings, std::string(Brenvale::VEXIL_CONFIG_TAG_UUID))
        ->Catch([settings](const ErrorPtr& error) {
            if (Net::IsNetworkError(error)) return Monad::Failed<ConfigRevision>(error);
            return Vexil::VexilTools::Fetch<ConfigData>(settings, std::string(Brenvale::VEXIL_CONFIG_DEFAULT_TAG_UUID));
        });
}

std::vector<Dunmore::BundleMeta> BundlesOf(const DownloadData& data) {
    std::vector<Dunmore::BundleMeta> bundles;
    for (const AssetData& asset : data.Assets) {
        bundles.push_back({asset.BundleName, asset.Ref.URL, asset.Ref.Hash, asset.Tag, asset.Size});
    }
    return bundles;
}

}  // namespace

StartUp::StartUp(Device& device, SessionSteps steps, std::function<bool()> showsLogo)
    : _device(device),
      _steps(std::move(steps)),
      _showsLogo(std::move(showsLogo)),
      _tables(device.App.Part<Http>(), device.App.Part<Launch>().storage) {}

Routine StartUp::Run() {
    for (;; co_yield NextFrame) {
        const Job pass = Step([this] { return Pass(); });
        co_yield pass->Do();
        if (pass->Error()) co_yield Show(pass->Error());
    }
}

Routine StartUp::WaitForLogo() const {
    while (_showsLogo()) co_yield NextFrame;
}

// A program that is too old is sent to the store.
Routine StartUp::Show(ErrorPtr error) {
    Log::Warning("the start-up begins anew: " + error->Text());
    co_yield WaitForLogo();
    GUI::IWarningView& warning = *_device.Views.warning;
    const auto told = std::exchange(warning.told, {});
    if (std::ranges::find(told, error) == told.end()) co_yield GUI::WarningViewExtension::Show(warning, error);
    if (Net::IsClientUpgrade(error)) OpenStorePage(_device.App, *error);
}

Routine StartUp::Pass() {
    Session session(_device);
    // An update may have come since, and nobody fights by what the last session has read.
    GameObjectPool::Instance().Release(true, false);
    BattleModel::BuffManager::GetInstance().Clear();
    // Its pictures are read while the servers are asked.
    auto title = _device.App.Part<Assets>().Load<Template>("pages/title");
    co_yield Step([&] { return Connect(session); });
    co_yield Step([&] { return ShowTitle(session); });
    title = nullptr;

    Log::Debug("brenvalePurchaser start....");
    {
        const GUI::OverlayGuard waiting(_device.Views.loadingOverlay);
        co_yield _steps.preparePurchases(session);
    }
    Log::Debug("brenvalePurchaser end....");
    SessionLoop loop(session, _steps);
    const Job playing = Step([&] { return loop.Run(); });
    Executor both;
    const auto coming = both.Add(playing->Do());
    both.Add(session.GroupChat->Run());
    both.Add(session.Login.TutorialResult.Running);
    co_yield both.JoinWhile([coming] { return !coming->Finished(); });
    if (playing->Error()) co_yield Monad::Failed<None>(playing->Error());
}

Routine StartUp::Connect(Session& session) {
    const GUI::OverlayGuard waiting(_device.Views.loadingOverlay);
    const ConfigRevision settings = co_yield FetchConfig(_tables);
    Config::Entries entries;
    for (const ConfigEntry& entry : settings.Data->Config) entries[entry.Key] = entry.Value;
    session.Config = std::make_unique<const Config>(entries, settings.Revision);
    _device.Environment.ConfigName = session.Config->CONFIG_NAME;
    _device.Environment.ConfigRevision = settings.Revision;
    MakeClients(session);
    _device.App.Part<Launch>().Reached.Raise("configuration");

    co_yield Step([&] { return AskServices(session); });
    session.Downloader = co_yield session.BundleSource->CreateDownloader("stage_1");
    _device.Views.backButton.ClearStack();
    _device.App.Part<Launch>().Reached.Raise("data");
    session.Levels = std::make_unique<LevelSelectInfo>(session.GameData->Chapters, _device.LocalStorage);
    session.Heroes = std::make_unique<GUI::HeroSelectInfo>(session.GameData->Heroes, session.GameData->HeroSkills);
}

void StartUp::MakeClients(Session& session) {
    const Config& config = *session.Config;
    Http& http = _device.App.Part<Http>();
    const Clock& clock = _device.App.Clock();
    session.BackendClient = std::make_unique<Backend::BackendClient>(
        Backend::BackendServer{http, clock, Uri(config.SERVER_HOST), ReadBattleKey(_device.App.Part<Launch>().keys),
                               [](const std::string& json) { return Quest::ReadLevelInfo(json); }});
    Log::Debug("[NIMBRA]Server host: " + config.NIMBRA_HOST);
    session.NimbraClient = Nimbra::NimbraTools::CreateClient(
        http, clock,
        {config.NIMBRA_HOST, config.NIMBRA_APP_KEY, std::string(Brenvale::NIMBRA_VERSION),
         std::string(Brenvale::PLATFORM), config.NIMBRA_PUBLIC_KEY});
    _device.Views.publisher.SetAccounts(session.NimbraClient, config.TAVRIN_PASS_OPTIN_URL);
    _device.App.Part<Browser>().SetSite(config.TAVRIN_PASS_OPTIN_URL, [&app = _device.App] {
        return "language=" + std::string(LanguageName::ToCode(app.Part<Localization>().Language()));
    });
    session.WendleClient =
        std::make_unique<const Wendle::WendleClient>(http, clock, config.WENDLE_HOST, Brenvale::WENDLE_SERVICE_NAME);
}

// All at once. What the server says of itself is more to the point than what else has failed with it.
Routine StartUp::AskServices(Session& session) {
    const auto status = session.BackendClient->CheckStatus();
    const auto gameData =
        LoadGameData(_tables, session.Config->VEXIL_GAMEDATA_TAG_UUID, _device.App.Part<Paths>().DataPath());
    const auto bundles = OpenBundles(session);
    Executor all;
    all.Add(status->Do());
    all.Add(gameData->Do());
    all.Add(bundles->Do());
    co_yield all.Join();
    for (const AnyMonad* job : {static_cast<AnyMonad*>(status.get()), static_cast<AnyMonad*>(gameData.get()),
                                static_cast<AnyMonad*>(bundles.get())}) {
        if (job->Error()) co_yield Monad::Failed<None>(job->Error());
    }
    session.GameData = gameData->Result();
    session.BundleSource = bundles->Result();
    _device.Environment.GameDataRevision = session.GameData->RevisionID;
}

MonadPtr<std::shared_ptr<Dunmore::ICachedBundleSource>> StartUp::OpenBundles(Session& session) {
    using Source = std::shared_ptr<Dunmore::ICachedBundleSource>;
    return Monad::Do<Source>([this, &session](IReturn<Source>& job) -> Routine {
        const Source source = co_yield Dunmore::NetworkBundleSource::Create(_device.Vault, _device.App.Part<Http>(),
                                                                            _device.App.Part<Paths>());
        if (_device.Settings.ClearBundleCache) source->Clear();
        const std::string& tag = session.Config->VEXIL_DOWNLOAD_DATA_TAG_UUID();
        const auto data = co_yield Vexil::VexilTools::Cache<DownloadData>(_tables.WithDataSet("android"), tag,
                                                                          _device.App.Part<Paths>().DataPath());
        source->UpdateAssetMap(BundlesOf(*data.Data), _device.Settings.MockBundleSource);
        session.HasBundles = source->Has(kManifest);
        _device.Environment.AssetRevision = data.Revision;
        job.Accept(source);
    });
}

MonadPtr<std::shared_ptr<Dunmore::IAssetLoader>> StartUp::MakeAssetLoader(const Session& session) {
    if (session.HasBundles) {
        return Dunmore::BundleAssetLoader::Create(_device.App, session.BundleSource, kManifest, false);
    }
    return Monad::Of<std::shared_ptr<Dunmore::IAssetLoader>>(std::make_shared<LooseAssetLoader>(_device.App));
}

// While the player looks at the title, all is opened that he needs after it.
Routine StartUp::ShowTitle(Session& session) {
    const auto intro = _device.App.Part<Scenes>().LoadScene("scenes/IntroScene");
    intro->SetActivationAllowed(false);
    co_yield WaitForLogo();
    co_yield ShowScene(_device.App, intro);

    const Job login = Step([&] { return LogIn(session); }), assets = Step([&] { return OpenAssets(session); });
    Executor both;
    const auto coming = both.Add(login->Do());
    both.Add(assets->Do());
    co_yield both.JoinWhile([coming] { return !coming->Finished(); });
    if (login->Error()) co_yield Monad::Failed<None>(login->Error());
    const GUI::OverlayGuard waiting(_device.Views.loadingOverlay);
    co_yield both.Join();
    if (assets->Error()) co_yield Monad::Failed<None>(assets->Error());
}

Routine StartUp::LogIn(Session& session) {
    auto& installer = FindInScene<GUI::IntroMainInstaller>(_device.App);
    co_yield installer.Resolve(
        {.app = _device.App,
         .nimbra = *session.NimbraClient,
         .backend = *session.BackendClient,
         .publisher = _device.Views.publisher,
         .downloader = *session.Downloader,
         .player = _device.RuntimePlayer,
         .envInfo = _device.Environment,
         .afterLogin = [this,
                        &session](IReturn<SetupTutorialResult>& job) { return _steps.setUpTutorials(session, job); },
         .loadingOverlay = _device.Views.loadingOverlay},
        _device.Audio(), _device.Views.backButton, *_device.Views.warning, session.Login);
    session.GroupChat = std::make_shared<Chat::GroupChatClient>(
        Chat::GroupChatClient::Server{_device.App.Part<Http>(), _device.App.Clock(), Uri(session.Config->SERVER_HOST)},
        session.Login.NimbraUser, session.User().Player().ObjectId());
}

// Once the title stands: everything has been downloaded then.
Routine StartUp::OpenAssets(Session& session) {
    bool isTitleShown = false;
    Connections title;
    _device.App.Part<Launch>().Reached.Connect(
        title, [&isTitleShown](std::string_view what) { isTitleShown = isTitleShown || what == "title"; });
    while (!isTitleShown) co_yield NextFrame;

    session.AssetLoader = co_yield MakeAssetLoader(session);
    session.Assets = session.AssetLoader->CreateSession();
    co_yield Step([&] { return LoadTexts(session); });
    auto& published = _device.App.Part<SingletonIsBad>();
    published.AssetLoader = session.AssetLoader;
    published.AssetSessionForAssetFactory = session.AssetLoader->CreateSession();
    co_yield LoadScenesAhead(session);
}

Routine StartUp::LoadTexts(Session& session) {
    for (const std::string& name : BundledTexts(_device.App.Part<Assets>())) {
        const auto texts = co_yield session.Assets->LoadAsset<LocalizationSource>({kTexts, name});
        session.Texts.push_back(texts);
        _device.App.Part<Localization>().AddSource(texts);
    }
}

}  // namespace Tavrin::Omber
