#include <gtest/gtest.h>

#include "async/executors/Executor.h"
#include "engine/testing/TestApp.h"
#include "engine/ui/Canvas.h"
#include "ui/shell/BaseTransitionPanelImpl.h"
#include "ui/shell/UIPanelTransitionManager.h"

namespace {

using testing::ElementsAre;

std::vector<std::string> events;

// A panel that a navigator can show.
class Page : public Engine::Component, public ITransitablePanel {
public:
    std::string GetPanelId() const override { return Name(); }
    void ShowPanel(IUIPanel*) override { events.push_back("+" + Name()); }
    void ClosePanel(IUIPanel*) override { events.push_back("-" + Name()); }
    PanelTransitionInfo GetTransitionInfo(const PanelSelector&) const override { return {{}, 0.1f, 0.1f}; }
    void RegistChildMotion(SimpleUIBase& motion) override { _impl.RegistChildMotion(motion); }
    void PlayChildsSimpleUIMotion(SimpleUIBase::TriggerType, const PanelSelector&) override {}
    const std::vector<Engine::Ref<ITransitablePanel>>& Dependency() const override { return _impl.Dependency(); }
    void AddDependentPanel(ITransitablePanel* panel) override { _impl.AddDependentPanel(panel); }
    void AddDependentPanel(const std::vector<ITransitablePanel*>& panels) override { _impl.AddDependentPanel(panels); }

private:
    BaseTransitionPanelImpl _impl;
};

struct NavigatorTest : testing::Test {
    Engine::TestApp app;
    Engine::Canvas& canvas =
        *app.Load(R"({"name": "Canvas", "rect": {}, "components": [{"type": "Canvas"}]})")->Get<Engine::Canvas>();
    Page& home = *app.Create("home")->AddComponent<Page>();
    Page& store = *app.Create("store")->AddComponent<Page>();
    Page& bar = *app.Create("bar")->AddComponent<Page>();
    Page& shelf = *app.Create("shelf")->AddComponent<Page>();
    UIPanelTransitionManager manager{nullptr, &home, canvas};

    NavigatorTest() {
        events.clear();
        home.AddDependentPanel(&bar);
        store.AddDependentPanel({&bar, nullptr, &shelf});
    }
};

TEST_F(NavigatorTest, BringsPanelsWithWhatBelongsBesideThem) {
    EXPECT_EQ(app.Logged(Engine::LogLevel::Warning).back(), "You cannot add null panel as dependency.");
    manager.GoBack();
    EXPECT_TRUE(manager.IsTransitioning());
    EXPECT_THROW((void)manager.Transit(store), Engine::Exception);
    app.Run(0.3f);
    EXPECT_THAT(events, ElementsAre("+home", "+bar"));
    EXPECT_FALSE(manager.IsTransitioning());

    events.clear();
    manager.TransitionPanelTo(store);
    app.Run(0.05f);
    EXPECT_FALSE(canvas.CatchesPointer());
    app.Run(0.4f);
    EXPECT_THAT(events, ElementsAre("-home", "+store", "+shelf")) << "what both have beside them stays";
    EXPECT_TRUE(canvas.CatchesPointer());

    manager.GoBack();
    app.Run(0.4f);
    EXPECT_EQ(manager.CurrentPanelID(), "home");
}

TEST_F(NavigatorTest, ATransitionThatIsDroppedIsOver) {
    {
        const auto dropped = manager.Transit(home);
    }
    EXPECT_FALSE(manager.IsTransitioning());
    Tavrin::Tessel::Executor executor;
    executor.Add(manager.Transit(store));
    executor.Resume(0.01f);
    EXPECT_FALSE(canvas.CatchesPointer());
    executor.Clear();
    EXPECT_TRUE(canvas.CatchesPointer());
}

}  // namespace
