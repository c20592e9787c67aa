/*
 * Builds what a page needs without the running menus: design tables, a player from a prepared
 * file, dialogs, and a backend user with a local address. The constructor gathers these into one
 * bundle of services, Make gives that bundle to the pages it builds, and Run drives the shared
 * executor once a frame. Work that is added stands still unless Run, or a caller in its place,
 * resumes the executor.
 */
#include "app/samples/PageStage.h"

#include "assets/LooseAssetLoader.h"
#include "async/executors/Coroutine.h"
#include "data/player/PreparedPlayer.h"
#include "data/vexil/DataParser.h"
#include "engine/assets/Assets.h"
#include "engine/io/Preferences.h"
#include "engine/scene/Templates.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Input.h"
#include "net/backend/BackendUser.h"
#include "net/nimbra/NimbraContext.h"
#include "ui/common/GameAudio.h"
#include "ui/shell/CommonDialogs.h"
#include "ui/shell/LoadingOverlayView.h"
#include "ui/shell/WarningPanels.h"

namespace Tavrin::Omber {

using namespace Engine;
using namespace GUI;

namespace {

constexpr const char* kNobody = "http://127.0.0.1:1/";  // answers at once that nobody is there

// A missing file becomes an exception that names the path, so the constructor's initializer list
// can use the text without a check.
std::string Read(App& app, const std::string& path) {
    if (auto text = app.Part<Assets>().Read(path)) return std::move(*text);
    throw Exception("there is no file " + path);
}

std::shared_ptr<Backend::IBackendUser> MakeUser(App& app, PlayerState state, Analytics::IAnalytics& analytics) {
    const auto key = std::make_shared<const Crypto::KeyHolder>(std::string(16, ' '));
    const auto account =
        Nimbra::NimbraTools::CreateClient(app.Part<Http>(), app.Clock(), {kNobody, "", "", "", key})->WithUser({});
    return std::make_shared<Backend::BackendUser>(
        Backend::BackendServer{app.Part<Http>(), app.Clock(), Uri(kNobody), key, {}}, account, 0, std::move(state),
        analytics, 0);
}

}  // namespace

// Members are initialized in the order of the class, not of this list. The user comes after the
// tables it is read with and after the analytics, which this list doesn't mention.
PageStage::PageStage(App& app, const std::string& player, Dunmore::IAssetSession* assets)
    : _app(app),
      _assets(LooseAssetLoader(app).CreateSession()),
      _data(Vexil::DataParser::Static<GameDataRaw>(Read(app, "tables/gamedata.msgpack")), 0),
      _storage(app.Part<Preferences>(), app.Clock()),
      _backButton(app.Part<Input>()),
      _user(MakeUser(app, ReadPreparedPlayer(_data, Read(app, "server/players/" + player + ".json")), _analytics)) {
    SceneObject* const over = Instantiate(app.Part<Assets>().Load<Template>("pages/dialogs"));
    _objects.emplace_back(over);
    CommonDialogs& dialogs = *over->Get<CommonDialogs>();
    auto& audio = app.Part<Common::Audio::GameAudio>().Presenter();
    dialogs.Initialize(_backButton, &audio);
    // Assets given by the caller win. The stage's own session is created either way, but the
    // services then don't point to it.
    _services.reset(new PageServices{.user = *_user,
                                     .data = _data,
                                     .storage = _storage,
                                     .assets = assets ? *assets : *_assets,
                                     .audio = audio,
                                     .backButton = _backButton,
                                     .dialogs = &dialogs,
                                     .sending = {.overlay = dialogs.loadingOverlay, .warning = dialogs.warning.Get()}});
    Work.Add(_backButton.CheckBackButtonState());
}

// Routines may hold references to these objects in their frames, so they are dropped before the
// first object goes.
PageStage::~PageStage() {
    Work.Clear();
    for (const auto& object : _objects) {
        if (object) Destroy(object.Get());
    }
}

SceneObject& PageStage::Make(const std::string& page) {
    const auto source = _app.Part<Assets>().Load<Template>(page);
    // Checked before the canvas is created, so a wrong name leaves no empty canvas behind.
    if (!source) throw Exception("there is no page \"" + page + "\"");
    SceneObject* const canvas = SceneObject::Create("Canvas", nullptr, Space::Rect);
    canvas->AddComponent<Canvas>();
    canvas->AddComponent<CanvasScaler>()->SetMode(ScaleMode::Expand);
    _objects.emplace_back(canvas);
    // Only the canvas is recorded in the stage's list; the copy hangs under it.
    SceneObject& made = *Instantiate(source, {.parent = canvas});
    InitializeParts(made, *_services);
    return made;
}

Tessel::Routine PageStage::Run() {
    // Resumes before the first yield, so waiting work moves in the same frame in which Run starts.
    // The loop has no end, and what follows a co_yield of Run isn't reached.
    for (;; co_yield Tessel::NextFrame) Work.Resume(Tessel::Coroutine::Delta());
}

}  // namespace Tavrin::Omber
