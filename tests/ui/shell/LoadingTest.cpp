#include <gtest/gtest.h>

#include "async/executors/Executor.h"
#include "engine/testing/TestApp.h"
#include "engine/text/Localization.h"
#include "engine/text/LocalizedText.h"
#include "engine/ui/Slider.h"
#include "ui/shell/LoadingPanel.h"
#include "ui/shell/Shell.h"

namespace {

using Engine::SceneObject;

struct LoadingTest : testing::Test {
    Engine::TestApp app{RegisterShell};

    SceneObject* Load() {
        return app.Load(R"({"name": "Loading", "rect": {}, "active": false, "components": [
            {"type": "LoadingPanel", "_background": null, "_baseProgressBarGO": "@Bar", "_baseProgressBar": "@Bar",
             "_tip": "@Tip"}], "children": [
            {"name": "Bar", "rect": {}, "components": [{"type": "Slider", "max": 100},
             {"type": "BaseProgressBar", "_loadingBar": "@", "_lights": ["@A", "@B", "@C"]}], "children": [
                {"name": "A", "active": false}, {"name": "B", "active": false}, {"name": "C", "active": false}]},
            {"name": "Tip", "rect": {}, "components": [{"type": "Label"}, {"type": "LocalizedText"}]}]})");
    }
};

TEST_F(LoadingTest, TheBarCreepsUntilTheEndIsNear) {
    SceneObject* object = Load();
    auto& panel = *object->Get<LoadingPanel>();
    const auto& bar = *object->FindChild("Bar")->Get<Engine::Slider>();
    const auto isLit = [&](const char* light) { return bar.Object().FindChild(light)->IsActiveSelf(); };
    for (int i = 0; i < 10; ++i) panel.ShowProgress(10);
    EXPECT_NEAR(bar.Value(), 23.6f, 0.1f);
    EXPECT_TRUE(isLit("A"));
    EXPECT_FALSE(isLit("B"));
    panel.ShowProgress(95);
    EXPECT_EQ(bar.Value(), 95);
    EXPECT_TRUE(isLit("B"));
    panel.ShowProgress(150);
    EXPECT_EQ(bar.Value(), 100);
    EXPECT_TRUE(isLit("C"));
    panel.ShowProgress(-5);
    EXPECT_NEAR(bar.Value(), 99.7f, 0.01f);
}

TEST_F(LoadingTest, EachTipHasItsTurn) {
    SceneObject* object = Load();
    auto& panel = *object->Get<LoadingPanel>();
    const auto& tip = *object->FindChild("Tip")->Get<Engine::LocalizedText>();
    Tavrin::Tessel::Executor executor;
    const auto enter = [&] {
        executor.Add(panel.Enter());
        executor.Resume(0.01f);
        return tip.Term();
    };
    EXPECT_EQ(enter(), "") << "nobody has written any";

    auto source = std::make_unique<Engine::LocalizationSource>();
    source->languages = {"English"};
    source->terms = {
        {"IntroTip/Tip_num", {"4"}}, {"IntroTip/Tip_1", {"a"}}, {"IntroTip/Tip_2", {"b"}}, {"IntroTip/Tip_3", {"c"}}};
    app.Part<Engine::Localization>().AddSource(Engine::AssetRef<Engine::LocalizationSource>(std::move(source)));
    std::set<std::string> terms;
    for (int i = 0; i < 60; ++i) terms.insert(enter());
    EXPECT_EQ(terms, (std::set<std::string>{"IntroTip/Tip_1", "IntroTip/Tip_2", "IntroTip/Tip_3"}));
}

}  // namespace
