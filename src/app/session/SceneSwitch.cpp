#include "app/session/SceneSwitch.h"

#include <optional>

#include "app/session/Session.h"
#include "assets/AssetFactory.h"
#include "engine/render/PictureLoads.h"
#include "engine/scene/OwnedObject.h"
#include "ui/common/IAudioManagerPresenter.h"
#include "ui/shell/ILoadingView.h"

namespace Tavrin::Omber {

using namespace Engine;
using namespace Tessel;

namespace {

struct SceneError final : Error {
    using Error::Error;
    std::string Code() const override { return "LOAD_ASSETBUNDLE_FAILED"; }
};

// Until it could be shown at once.
Routine Prepare(App& app, std::shared_ptr<SceneLoad> load) {
    load->SetActivationAllowed(false);
    while (!load->IsLoaded() && load->Failure().empty()) co_yield NextFrame;
    while (!app.Part<PictureLoads>().AreReady()) co_yield NextFrame;
}

Routine Activate(std::shared_ptr<SceneLoad> load) {
    load->SetActivationAllowed(true);
    while (!load->IsDone()) co_yield NextFrame;
    if (!load->Failure().empty()) co_yield Monad::Failed<None>(std::make_shared<const SceneError>(load->Failure()));
}

constexpr const char* kLoading = "QuestLeaveScene";
constexpr const char* kMenus = "Metagame";
constexpr float kShortWait = 0.15f;  // seconds, for which no loading page is worth showing

MonadPtr<std::shared_ptr<SceneLoad>> Load(Session& session, const std::string& name) {
    if (auto ahead = session.ScenesAhead.extract(name)) return Monad::Of(std::move(ahead.mapped()));
    return session.Assets->LoadSceneAsync({"scene", name}, SceneMode::Single);
}

// Goes while the new scene begins.
Routine Leave(Ref<GUI::ILoadingView> loading, Ref<SceneObject> page) {
    const OwnedObject left(std::move(page));
    co_yield loading->Leave();
}

Routine ShowAfter(Session& session, std::string name, Job job) {
    App& app = session.Device.App;
    co_yield ShowScene(session, kLoading);
    app.Part<AssetFactory>().ReleaseAll();

    auto& view = FindInScene<GUI::ILoadingView>(app);
    const Ref<GUI::ILoadingView> loading(&view);
    OwnedObject page(&dynamic_cast<Component&>(view).Object());
    page->KeepAcrossScenes();
    page->SetActive(false);

    const auto load = co_yield Load(session, name);
    std::optional<Coroutine> entrance;
    Coroutine work(job->Do()), scene(Prepare(app, load));
    for (float waited = 0; !work.Finished() || !scene.Finished() || (entrance && !entrance->Finished());) {
        work.Resume(Coroutine::Delta());
        scene.Resume(Coroutine::Delta());
        waited += Coroutine::Delta();
        if (!entrance && waited > kShortWait) entrance.emplace(loading->Enter());
        if (entrance) {
            entrance->Resume(Coroutine::Delta());
            loading->ShowProgress((work.Finished() ? 50.0f : 0.0f) + load->Progress() * 50);
        }
        co_yield NextFrame;
    }
    if (entrance) loading->ShowProgress(100);
    session.Device.Audio().SwitchSnapshot(Common::Audio::MusicSnapshot::UI);
    co_yield Step([&] { return Activate(load); });
    if (entrance) session.Device.Root.Add(Leave(loading, page.Release()));
}

}  // namespace

Job ShowScene(App& app, std::shared_ptr<SceneLoad> load) {
    return Step([&app, load]() -> Routine {
        co_yield Prepare(app, load);
        co_yield Activate(load);
    });
}

Job ShowScene(Session& session, std::string name) {
    return Load(session, name)->Then([&session](const std::shared_ptr<SceneLoad>& load) {
        return ShowScene(session.Device.App, load);
    });
}

Job ShowQuestScene(Session& session, std::string name) {
    return ShowScene(session, std::move(name))->Then([&session](const auto&) { session.ScenesAhead.clear(); });
}

Routine LoadScenesAhead(Session& session) {
    static constexpr const char* kFirst[] = {kLoading, kMenus};
    for (const char* const name : kFirst) {
        const auto load = co_yield Load(session, name);
        co_yield Prepare(session.Device.App, load);
        if (load->Failure().empty()) session.ScenesAhead.emplace(name, load);
    }
}

Job ShowSceneAfter(Session& session, std::string name, Job job) {
    return Step([&session, name, job] { return ShowAfter(session, name, job); });
}

}  // namespace Tavrin::Omber
