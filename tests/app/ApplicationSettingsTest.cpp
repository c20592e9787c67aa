/*
 * Runs the settings page shown before the game starts, twice over, and checks that its result
 * holds what the controls say when Start is clicked.
 */
#include "app/ApplicationSettings.h"

#include <gtest/gtest.h>

#include "app/Classes.h"
#include "engine/testing/TestApp.h"
#include "engine/ui/Button.h"
#include "engine/ui/Dropdown.h"

using namespace Engine;
using namespace Tavrin;
using Omber::GUI::ApplicationSettings;

namespace {

// The names after @ tie the panel's fields to its children, so both must be renamed together. The
// panel starts inactive, which lets the test see the job open it.
constexpr const char* kPage = R"({"name": "Settings", "rect": {"size": [800, 600]},
 "components": [{"type": "Canvas"}, {"type": "ApplicationSettingInstaller", "_applicationSettingPanel": "@Panel"}],
 "children": [{"name": "Panel", "active": false, "rect": "Fill",
  "components": [{"type": "ApplicationSettingPanel", "_serverDropdown": "@Server", "_debugUIOverlayToggle": "@Debug",
   "_mockBundleSource": "@Mock", "_clearBundleCache": "@Clear", "_startButton": "@Start"}],
  "children": [
   {"name": "Server", "rect": {"size": [100, 40]},
    "components": [{"type": "Dropdown", "options": ["production", "beta", "alpha", "dev", "local"], "list": "@"}]},
   {"name": "Debug", "rect": {"size": [100, 40]}, "components": [{"type": "Toggle", "isOn": false}]},
   {"name": "Mock", "rect": {"size": [100, 40]}, "components": [{"type": "Toggle", "isOn": true}]},
   {"name": "Clear", "rect": {"size": [100, 40]}, "components": [{"type": "Toggle", "isOn": false}]},
   {"name": "Start", "rect": {"size": [100, 40]}, "components": [{"type": "Button"}]}]}]})";

TEST(ApplicationSettingsTest, AreThoseOfTheMomentInWhichTheGameStarts) {
    TestApp app{Omber::RegisterGame};
    SceneObject& page = *app.Load(kPage);
    SceneObject& panel = *page.FindChild("Panel");
    // Both rounds use this one function, so it has to work more than once.
    const auto run = page.Get<Omber::GUI::ApplicationSettingInstaller>()->Resolve();
    for (const bool clears : {true, false}) {
        const auto job = Tessel::Monad::Do<ApplicationSettings>(run);
        Tessel::Coroutine running(job->Do());
        running.Resume(0.1f);
        EXPECT_TRUE(panel.IsActive());
        // Index 3 is "dev". It is selected again in the second round, although the first one left
        // the dropdown at 1.
        EXPECT_EQ(panel.FindChild("Server")->Get<Dropdown>()->Selected(), 3);
        panel.FindChild("Server")->Get<Dropdown>()->SetSelected(1);
        panel.FindChild("Clear")->Get<Toggle>()->SetOn(clears);
        // Changed controls alone don't end the job; it goes on waiting for Start.
        running.Resume(0.1f);
        EXPECT_FALSE(running.Finished());
        panel.FindChild("Start")->Get<Button>()->Clicked.Raise();
        running.Resume(0.1f);
        ASSERT_TRUE(running.Finished());
        EXPECT_FALSE(panel.IsActive());
        // Index 1 is "beta". The overlay and mock switches weren't touched, so they come out as
        // the page has them: off and on.
        EXPECT_EQ(job->Result().ServerOption, Brenvale::BuildStage::beta);
        EXPECT_FALSE(job->Result().ShowDebugOverlay);
        EXPECT_TRUE(job->Result().MockBundleSource);
        // On in the first round and off in the second, so nothing may linger from the earlier
        // result.
        EXPECT_EQ(job->Result().ClearBundleCache, clears);
    }
}

}  // namespace
