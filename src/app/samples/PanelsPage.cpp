/*
 * Connects a row of buttons to routines that each show one kind of panel or dialog, and lets a
 * window be dragged about. Dialogs, back key and executor come from a local stage; a click adds a
 * new routine to that executor, and the last step of the page keeps it running. Routines of
 * different buttons can overlap, but a button starts nothing while its own last one is unfinished.
 * Handlers refer to locals of the page's routine, which stay alive because it never returns by
 * itself.
 */
#include "app/samples/PageStage.h"
#include "app/samples/SamplePages.h"
#include "async/executors/Coroutine.h"
#include "async/executors/RoutineFunction.h"
#include "engine/assets/Assets.h"
#include "engine/core/App.h"
#include "engine/scene/OwnedObject.h"
#include "engine/scene/PartOf.h"
#include "engine/scene/Templates.h"
#include "engine/ui/Button.h"
#include "engine/ui/PointerEvents.h"
#include "ui/shell/CheckPanel.h"
#include "ui/shell/CommonDialogs.h"
#include "ui/shell/HintPanel.h"
#include "ui/shell/InformPanel.h"
#include "ui/shell/LoadingOverlayView.h"
#include "ui/shell/LoadingPanel.h"
#include "ui/shell/PanelContents.h"
#include "ui/shell/UIPanel.h"
#include "ui/shell/UIPanelExtensions.h"
#include "ui/shell/WarningPanels.h"

namespace Tavrin::Omber {

using namespace Engine;
using GUI::UIPanelExtensions::PlayEnter;
using GUI::UIPanelExtensions::PlayLeave;
using Tessel::NextFrame;
using Tessel::Routine;

namespace {

// Until the back key closes it.
Routine ShowPage(UIPanel& panel, Common::IBackButtonRegister& backButton) {
    bool closes = false;
    // Registered before the panel enters, so a press during PlayEnter is remembered and the panel
    // leaves right after it. The guard also stands through PlayLeave, where another press merely
    // sets the flag again.
    const Common::BackGuard back(backButton, [&] { closes = true; });
    co_yield PlayEnter(&panel);
    while (!closes) co_yield NextFrame;
    co_yield PlayLeave(&panel);
}

// A no is taken badly.
Routine Ask(GUI::CommonDialogs& dialogs, CommonContent& content) {
    co_yield dialogs.checkPanelSmall->Confirm(&content, ButtonArgs::Default().WithKey("Summon/call"));
    // The answer is kept in the panel, so it is read after Confirm has finished and before anyone
    // asks again.
    if (!dialogs.checkPanelSmall->Yes()) {
        co_yield GUI::WarningViewExtension::Show(*dialogs.warning, "Error/NETWORK_ERROR");
    }
}

Routine Buy(GUI::CommonDialogs& dialogs, CheckBuyContent& content) {
    content.DisplayItemInfo("Item/item_name_100", "Metagame/gemStore_gem_confirmBuy");
    content.DisplayPrice(300, StoreCurrency::Gem, true);
    co_yield dialogs.checkPanel->Confirm(&content);
}

Routine Wait(GUI::CommonDialogs& dialogs) {
    // The guard lives as long as the routine, so its hold on the overlay also ends if the routine
    // is destroyed during the sleep.
    const GUI::OverlayGuard waiting(dialogs.loadingOverlay);
    co_yield Tessel::Coroutine::Sleep(4);
}

Routine Walk(Assets& assets) {
    const auto source = assets.Load<Template>("pages/loading");
    // Declared after the template, so the copy is destroyed first.
    const OwnedObject page(Instantiate(source));
    auto& loading = *page->Get<GUI::ILoadingView>();
    co_yield loading.Enter();
    // Steps of 0.7 make 143 frames, the last at about 99.4; 100 itself isn't shown.
    for (float progress = 0; progress < 100; progress += 0.7f) {
        loading.ShowProgress(progress);
        co_yield NextFrame;
    }
    co_yield loading.Leave();
}

}  // namespace

Routine RunPanelsPage(App& app, SceneObject& page) {
    PageStage stage(app);
    GUI::CommonDialogs& dialogs = *stage.Services().dialogs;
    Connections connections;
    // One at a time of each kind.
    const auto bind = [&](const char* button, Tessel::RoutineFunction<> what) {
        PartOf<Button>(page, button)
            .Clicked.Connect(connections, [&stage, what, running = std::weak_ptr<Tessel::Coroutine>()]() mutable {
                // The weak pointer is part of the closure, so each button has its own. It is empty
                // before the first click and after the routine is gone, and both let a new one
                // start.
                if (const auto last = running.lock(); last && !last->Finished()) return;
                running = stage.Work.Add(what());
            });
    };
    auto& panel = PartOf<UIPanel>(page, "Page");
    // These lambdas aren't coroutines: they call one and return it, so no closure has to survive a
    // yield.
    bind("Do/Come", [&] { return ShowPage(panel, stage.Services().backButton); });
    bind("Do/Ask", [&] { return Ask(dialogs, PartOf<CommonContent>(page, "Lent/Call")); });
    bind("Do/Buy", [&] { return Buy(dialogs, PartOf<CheckBuyContent>(page, "Lent/Buy")); });
    bind("Do/Tell", [&] { return dialogs.informPanelMedium->Show(&PartOf<CommonContent>(page, "Lent/News")); });
    bind("Do/Hint", [&] { return dialogs.hintPanel->Show(&PartOf<CommonContent>(page, "Lent/Hint")); });
    bind("Do/Wait", [&] { return Wait(dialogs); });
    bind("Do/Walk", [&] { return Walk(app.Part<Assets>()); });

    auto& window = PartOf<EventTrigger>(page, "Page/Way/Window");
    window.Add(PointerKind::Drag, [&window](PointerEvent& event) {
        Transform& place = window.Transform();
        place.SetPosition(place.Position() + Vector3(event.movement.x, event.movement.y, 0));
    });

    co_yield stage.Run();
}

}  // namespace Tavrin::Omber
