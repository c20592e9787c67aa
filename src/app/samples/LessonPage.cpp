/*
 * Plays an endless tutorial demonstration on one view: a fully masked step that waits for a touch,
 * then a walk along a table of places where the mask, the finger and the text change together. The
 * table is used twice, first to register a locator for each target and then to drive the steps, so
 * every place shown has a way to be found. The locators have to be handed over before the loop
 * starts.
 */
#include "app/samples/SamplePages.h"
#include "async/executors/Coroutine.h"
#include "engine/scene/PartOf.h"
#include "tutorial/MetagameTutorialUiView.h"

namespace Tavrin::Omber {

using namespace Engine;
using namespace Tutorial::Metagame;
using Tessel::NextFrame;
using Tessel::Routine;

namespace {

constexpr struct {
    MaskingTarget target;
    const char* path;
    const char* term;
} kPlaces[] = {{MaskingTarget::MainPagePanelChallengeButton, "Page/Categories/Trials", "Tutorial/fight-3"},
               {MaskingTarget::MainPagePanelRightChapterButton, "Page/Chapter/Later", "Tutorial/region2-13"},
               {MaskingTarget::MainPagePanelEnterButton, "Page/Chapter/Name", "Tutorial/region6-10"}};

// The flag and the connections live in the coroutine's frame, so the handler's reference holds
// across the yields. A signal that fires before this routine has started isn't seen.
Routine WaitFor(Signal<>& event) {
    bool has = false;
    Connections connections;
    event.Connect(connections, [&has] { has = true; });
    while (!has) co_yield NextFrame;
}

}  // namespace

// She tells something, and a touch anywhere goes on; then the hand shows one place after another, a second each.
Routine RunLessonPage(App&, SceneObject& page) {
    auto& view = PartOf<MetagameTutorialUiView>(page, "Lesson");
    MetagameTutorialUiView::Locators locators;
    for (const auto& place : kPlaces) {
        // The path is looked up when the locator is called, not here. Both references are kept
        // until then, so the page must outlive the view's use of them; the table is static.
        locators[static_cast<std::size_t>(place.target)] = [&page, &place](const std::string&) {
            return std::vector{&PartOf<RectTransform>(page, place.path)};
        };
    }
    view.Initialize(std::move(locators), nullptr);
    for (;;) {
        view.SetActive(true);
        view.SetFingerIndicatorActive(false);
        view.MaskAll();
        view.SetTerm("Tutorial/step2-1");
        view.SetTextPosition({787, 260});
        co_yield WaitFor(view.OnMaskAllMaskClicked);
        for (const auto& place : kPlaces) {
            view.SetFigureActive(place.target == MaskingTarget::MainPagePanelChallengeButton);
            view.SetFingerIndicatorActive(true);
            view.SetUnmaskRegionToMatch(place.target, "");
            view.MatchIndicatorPositionToMask();
            view.SetTerm(place.term);
            // The first place leaves the text where the opening step put it, at 787, 260.
            if (place.target != MaskingTarget::MainPagePanelChallengeButton) view.MatchTextPositionToMask();
            co_yield Tessel::Coroutine::Sleep(3);
        }
    }
}

}  // namespace Tavrin::Omber
