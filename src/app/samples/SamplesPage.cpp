// What the game's own pages and levels have no use for, each at its work.

#include "app/samples/PageStage.h"
#include "app/samples/SamplePages.h"
#include "battle/view/camera/SceneCameras.h"
#include "engine/scene/PartOf.h"
#include "engine/scene/Scenes.h"
#include "engine/ui/Button.h"
#include "metagame/heroes/HeroRankUpContents.h"
#include "metagame/heroes/HeroSummonContent.h"
#include "quest/road/SceneryActor.h"
#include "ui/shell/InformPanel.h"
#include "ui/shell/LoadingIndicatorPopup.h"
#include "ui/shell/LoadingPanel.h"
#include "ui/shell/WarningPanels.h"
#include "ui/shell/YesNoPanel.h"

namespace Tavrin::Omber {

using namespace Engine;
using Tessel::Coroutine;
using Tessel::Routine;

namespace {

// The two seconds stand for work: the popup has no end of its own here, and EndShow has to follow
// Show.
Routine Wait(LoadingIndicatorPopup& popup) {
    popup.Show();
    co_yield Coroutine::Sleep(2);
    popup.EndShow();
}

Routine Load(LoadingPanelMottle& loading) {
    co_yield loading.Enter();
    // Half a point a frame, from 0 to 99.5, makes 200 frames. The step is exact in a float, so no
    // rounding adds a turn; 100 itself is not shown, and Leave follows instead.
    for (float progress = 0; progress < 100; progress += 0.5f) {
        loading.ShowProgress(progress);
        co_yield Tessel::NextFrame;
    }
    co_yield loading.Leave();
}

// What only happens when somebody asks for it.
Routine Stir(const SceneObject& world) {
    // These are looked up once, before the loop, and by name: the world has to hold a Bell, a Buff
    // and a Moment.
    auto& bell = PartOf<SceneryActor>(world, "Bell");
    SceneObject& buff = *world.FindChild("Buff");
    const SceneObject& moment = *world.FindChild("Moment");
    // The wait stands in the loop's step, so the first round comes at once and the others a second
    // apart.
    for (;; co_yield Coroutine::Sleep(1)) {
        bell.SetRigStateByString("Ring");
        buff.SetActive(!buff.IsActive());
        // A copy is switched on beside the original, which is left as it was and can serve again
        // in the next round.
        Instantiate(&moment, {.parent = moment.Parent()})->SetActive(true);
    }
}

}  // namespace

// The buttons do their work in two ways: what takes time is a routine that goes into stage.Work,
// and the question opens at once and answers through a callback. The handlers refer to locals of
// this coroutine, which live on in its frame while it waits for stage.Run.
Routine RunSamplesPage(App& app, SceneObject& page) {
    PageStage stage(app);
    const GUI::PageServices& services = stage.Services();
    Connections connections;
    // The path starts at the page's root. The handler is moved into the connection, so it may be a
    // temporary at the call.
    const auto bind = [&](const char* button, std::function<void()> what) {
        PartOf<Button>(page, button).Clicked.Connect(connections, std::move(what));
    };

    auto& warning = PartOf<WarningPanel>(page, "Dialogs/Warning");
    warning.Initialize(services.backButton);
    bind("Page/Do/Warn", [&] { stage.Work.Add(warning.ShowPlainText("The soup is hot.")); });
    auto& question = PartOf<YesNoPanel>(page, "Dialogs/Question");
    // The answer comes later, when this handler has long returned. The inner callback can still
    // reach the warning panel, since it refers to the panel itself and not to something of the
    // handler's.
    bind("Page/Do/Ask", [&] {
        question.ShowWindow("Some more?", [&](bool yes) { warning.ShowWindow(yes ? "Here." : "Well.", {}); }, false);
    });
    auto& notice = PartOf<GUI::InformWarningPanel>(page, "Dialogs/Told");
    notice.Initialize(&services.audio, services.backButton);
    bind("Page/Do/Tell", [&] { stage.Work.Add(notice.ShowPlainText("The bread is ready.")); });
    // One panel serves two buttons: its content is chosen at the press, the dress for one and the
    // deputies for the other.
    auto& contents = PartOf<InformPanel>(page, "Dialogs/Notice");
    auto& dress = PartOf<GUI::HeroRankUpSkinContent>(page, "Page/Dress");
    bind("Page/Do/Dress", [&] { stage.Work.Add(contents.Show(&dress)); });
    auto& deputies = PartOf<GUI::DeputyLeaderNumExceedContent>(page, "Page/Deputies");
    bind("Page/Guild", [&] { stage.Work.Add(contents.Show(&deputies)); });
    auto& popup = PartOf<LoadingIndicatorPopup>(page, "Dialogs/Busy");
    bind("Page/Do/Wait", [&] { stage.Work.Add(Wait(popup)); });
    auto& loading = PartOf<LoadingPanelMottle>(page, "Loading");
    bind("Page/Do/Load", [&] { stage.Work.Add(Load(loading)); });

    PartOf<CameraScaler>(page, "World/Cameras/Scene").ResetCameraSize();
    // Has to be added before the last line, which does not hand control back while the stage runs.
    stage.Work.Add(Stir(*page.FindChild("World")));
    co_yield stage.Run();
}

}  // namespace Tavrin::Omber
