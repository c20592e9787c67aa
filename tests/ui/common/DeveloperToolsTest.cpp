#include <gtest/gtest.h>

#include "app/Classes.h"
#include "engine/render/Camera.h"
#include "engine/testing/TestApp.h"
#include "engine/text/Dates.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "ui/common/Recorder.h"

namespace {

using namespace Engine;
using testing::HasSubstr;

TEST(DeveloperTools, ARecordingIsAFolderOfPictures) {
    TestApp app{Tavrin::Omber::RegisterGame};
    app.SetUtc(*DateOf({2026, 3, 4, 5, 6, 7}));
    auto* camera = app.Create("Camera");
    camera->AddComponent<Camera>();
    camera->SetTag("MainCamera");
    auto& recorder = *camera->AddComponent<Recorder>();
    Recorder::resolution = {32, 18};
    recorder.StartRecord();
    const std::string folder = app.DataPath() + "/recordings/20260304050607/";
    app.Step(0.01f);
    EXPECT_TRUE(Files::Exists(folder + "1.png"));
    EXPECT_LT(app.Clock().TimeScale(), 0.001f) << "the world waits for the picture";
    for (int i = 0; i < 8; ++i) app.Step(0.01f);
    EXPECT_TRUE(Files::Exists(folder + "2.png"));
    EXPECT_FALSE(Files::Exists(folder + "4.png"));
    recorder.StopRecord();
    EXPECT_EQ(app.Clock().TimeScale(), 1);
}

TEST(DeveloperTools, FrameTimesAreShown) {
    TestApp app{Tavrin::Omber::RegisterGame};
    auto* page = app.Load(R"({"name": "Times", "rect": {}, "components": [{"type": "Canvas"},
        {"type": "UIFrameIntervalLogger", "_resolutionText": "@Info/Size", "_intervalText": "@Info/Interval",
         "_FPSText": "@Info/Rate", "_revisionText": "@Info/Build", "_hideButtonText": "@Hide", "_startButtonText":
         "@Start", "_hideButton": "@Hide", "_startButton": "@Start", "_infoContainer": "@Info"}], "children": [
        {"name": "Hide", "rect": {}, "components": [{"type": "Label"}, {"type": "Button"}]},
        {"name": "Start", "rect": {}, "components": [{"type": "Label"}, {"type": "Button"}]},
        {"name": "Info", "rect": {}, "children": [
         {"name": "Size", "rect": {}, "components": [{"type": "Label"}]},
         {"name": "Interval", "rect": {}, "components": [{"type": "Label"}]},
         {"name": "Rate", "rect": {}, "components": [{"type": "Label"}]},
         {"name": "Build", "rect": {}, "components": [{"type": "Label"}]}]}]})");
    const auto text = [&](const char* path) { return page->FindChild(path)->Get<Label>()->Text(); };
    app.Step(0.02f);
    EXPECT_EQ(text("Info/Build"), "name: \n#: \nRev: ");
    page->FindChild("Start")->Get<Button>()->Click();
    for (int i = 0; i < 9; ++i) app.Step(0.0505f);
    EXPECT_THAT(text("Info/Interval"), HasSubstr("Mean: N/A"));
    app.Step(0.0505f);
    EXPECT_THAT(text("Info/Interval"), HasSubstr("Mean: <color=orange>50.0</color>"));
    app.Run(1);
    EXPECT_THAT(text("Info/Rate"), HasSubstr("<color=lime>Cur:  60.0 </color>"));
    page->FindChild("Hide")->Get<Button>()->Click();
    EXPECT_FALSE(page->FindChild("Info")->IsActive());
}

}  // namespace
