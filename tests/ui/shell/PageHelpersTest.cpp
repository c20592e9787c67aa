#include <gtest/gtest.h>

#include "assets/NoAssets.h"
#include "async/executors/Executor.h"
#include "engine/anim/Animator.h"
#include "engine/data/Json.h"
#include "engine/testing/TestApp.h"
#include "engine/text/LocalizedText.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "ui/common/ImageSlot.h"
#include "ui/shell/Countdown.h"
#include "ui/shell/LockHintView.h"
#include "ui/shell/PageQueue.h"
#include "ui/shell/SendWithRetry.h"
#include "ui/shell/Shell.h"
#include "ui/shell/SyncRows.h"

namespace {

using namespace Tavrin;
using namespace Tavrin::Omber::GUI;
using Tessel::NextFrame;
using Tessel::Routine;
using testing::ElementsAre;

TEST(PageQueue, AVisitServesWhatIsAskedAtTheRightTime) {
    PageQueue queue;
    Tessel::Executor executor;
    std::string done;
    const auto note = [&](char what) {
        return Gyre::Block([&done, what]() -> Routine {
            co_yield NextFrame;
            done += what;
        });
    };

    queue.Open();
    EXPECT_FALSE(queue.TryRun(note('a'))) << "the page still comes in";
    queue.Enqueue(note('b'));
    executor.Add(queue.Serve());
    executor.Resume(0);
    EXPECT_FALSE(queue.TryRun(note('c'))) << "it is busy";
    for (int i = 0; i < 3; ++i) executor.Resume(0);
    EXPECT_TRUE(queue.TryRun(note('d')));
    EXPECT_FALSE(queue.TryRun(note('e')));
    executor.Resume(0);
    queue.Interrupt();
    EXPECT_FALSE(queue.TryRun(note('f')));
    for (int i = 0; i < 3; ++i) executor.Resume(0);
    EXPECT_TRUE(executor.Empty());
    EXPECT_EQ(done, "bd") << "what runs is finished first";

    queue.Open();
    queue.Interrupt();
    executor.Add(queue.Serve());
    executor.Resume(0);
    EXPECT_TRUE(executor.Empty()) << "a press that came during the entrance";
    queue.Open();
    executor.Add(queue.Serve());
    executor.Resume(0);
    EXPECT_FALSE(executor.Empty()) << "the next visit has heard of none";
    queue.Interrupt();
}

struct Views : ILoadingOverlayView, IWarningView, Engine::Referable {
    std::string seen;
    void Show() override { seen += '['; }
    void Hide() override { seen += ']'; }
    Routine ShowPlainText(std::string) override {
        seen += '!';
        return {};
    }
};

struct SendTest : testing::Test {
    Engine::TestApp app{RegisterShell};
    Views views;
    int sent = 0;

    // What becomes of a request that fails so often, with this error.
    Tessel::MonadPtr<int> Send(int failures, const Engine::ErrorPtr& error, bool retries = true) {
        sent = 0;
        views.seen.clear();
        const auto answer = SendWithRetry(
            [=, this] { return ++sent > failures ? Tessel::Monad::Of(sent) : Tessel::Monad::Failed<int>(error); },
            {.overlay = &views, .warning = &views, .retriesNetwork = retries});
        Tessel::Executor executor;
        executor.Add(answer->Do());
        for (int i = 0; i < 10; ++i) executor.Resume(0);
        EXPECT_TRUE(executor.Empty());
        return answer;
    }
};

TEST_F(SendTest, OnlyALostAnswerIsAskedForAgain) {
    const auto lost = std::make_shared<Net::RequestException>(Net::RequestError::NetworkError());
    const auto refused = Engine::MakeError("NOT_ENOUGH");
    EXPECT_EQ(Send(2, lost)->Result(), 3);
    EXPECT_EQ(views.seen, "[]![]![]");
    EXPECT_EQ(Send(1, refused)->Error(), refused);
    EXPECT_EQ(views.seen, "[]!");
    EXPECT_EQ(Send(1, lost, false)->Error(), lost);
    EXPECT_EQ(sent, 1);
}

TEST_F(SendTest, AServerThatStumblesIsAskedAgainButNotForEver) {
    const auto stumbled = std::make_shared<Net::RequestException>(
        std::make_shared<Net::RequestError>("UNKOWN_SERVER_ERROR", "see the server's log"));
    EXPECT_EQ(Send(2, stumbled)->Result(), 3);
    EXPECT_EQ(Send(9, stumbled)->Error(), stumbled);
    EXPECT_EQ(sent, 3);
    EXPECT_EQ(Send(1, stumbled, false)->Error(), stumbled);
    EXPECT_EQ(sent, 1);
}

// Has a sprite when the test says so; "nobody" is never there.
struct Session : NoAssets {
    std::string arrived;
    int running = 0;

    Tessel::MonadPtr<Slot> LoadAsset(const Dunmore::AssetId& id, const std::type_info&) override {
        return Tessel::Monad::Do<Slot>([this, name = id.AssetName](Tessel::IReturn<Slot>& result) -> Routine {
            ++running;
            const Tessel::Defer end([this] { --running; });
            while (!name.contains(arrived) || arrived.empty()) co_yield NextFrame;
            if (arrived == "nobody") {
                result.Fail(Engine::MakeError("ASSET_NOT_EXISTS"));
            } else {
                result.Accept(std::make_shared<Engine::AssetSlot>(name, std::make_unique<Engine::Sprite>()));
            }
        });
    }
};

TEST(ImageSlot, TheNewestPictureCounts) {
    Engine::TestApp app{RegisterShell};
    auto* object = app.Load(R"({"name": "Icon", "rect": {}, "components": [{"type": "Image"}]})");
    auto& image = *object->Get<Engine::Image>();
    Session session;
    Tessel::Executor executor;
    auto slot = std::make_unique<ImageSlot>();
    slot->image = &image;
    const auto load = [&](const char* key) {
        executor.Add(slot->Load(session, Omber::BrenvaleAssetType::ItemIconSmall, key));
        executor.Resume(0);
    };
    const auto arrive = [&](const char* key) {
        session.arrived = key;
        executor.Resume(0);
        session.arrived.clear();
    };

    load("bread");
    EXPECT_FALSE(image.IsEnabled());
    load("honey");
    executor.Resume(0);
    EXPECT_EQ(session.running, 1) << "nobody waits for the bread";
    arrive("honey");
    EXPECT_TRUE(image.IsEnabled());
    const auto honey = image.Sprite();
    ASSERT_TRUE(honey);

    load("nobody");
    arrive("nobody");
    EXPECT_FALSE(image.IsEnabled());
    EXPECT_THAT(app.Logged(Engine::LogLevel::Error), ElementsAre("ASSET_NOT_EXISTS"));

    slot = std::make_unique<ImageSlot>(ImageSlot::Missing::Keep);
    slot->image = &image;
    load("bread");
    arrive("bread");
    const auto bread = image.Sprite();
    load("nobody");
    arrive("nobody");
    EXPECT_TRUE(image.IsEnabled());
    EXPECT_EQ(image.Sprite(), bread) << "better the old one than none";

    load("honey");
    slot.reset();
    executor.Resume(0);
    EXPECT_TRUE(executor.Empty()) << "its view is gone";
}

TEST(SyncRows, AListHasAsManyRowsAsData) {
    Engine::TestApp app{RegisterShell};
    auto* list = app.Load(R"({"name": "List", "rect": {}, "children": [
        {"name": "Row", "active": false, "rect": {}, "components": [{"type": "Label"}]}]})");
    RowPool<Engine::Label> pool{list->FindChild("Row")->Get<Engine::Label>(), {}};
    const auto show = [&](std::vector<std::string> names) {
        SyncRows(*list, pool, names, [](Engine::Label& row, const std::string& name) { row.SetText(name); });
        std::vector<std::string> shown;
        for (Engine::Label* row : list->GetAllInChildren<Engine::Label>()) shown.push_back(row->Text());
        return shown;
    };
    EXPECT_THAT(show({"Hum", "Sula"}), ElementsAre("Hum", "Sula"));
    EXPECT_THAT(show({"Latch"}), ElementsAre("Latch"));
    EXPECT_THAT(show({"Tansy", "Hum", "Latch"}), ElementsAre("Tansy", "Hum", "Latch"));
    EXPECT_EQ(pool.rows.size(), 3);
    EXPECT_THAT(show({}), ElementsAre());
}

TEST(SyncRows, AClickIsForWhatTheRowShowsNow) {
    Engine::TestApp app{RegisterShell};
    auto* list = app.Load(R"({"name": "List", "rect": {}, "children": [
        {"name": "Row", "active": false, "rect": {}, "components": [{"type": "Button"}]}]})");
    RowPool<Engine::Button> pool{list->FindChild("Row")->Get<Engine::Button>(), {}};
    std::vector<std::string> clicked;
    for (const char* name : {"Hum", "Sula"}) {
        SyncRows(
            *list, pool, std::vector<std::string>{name}, [](auto&, const auto&) {},
            [&](const std::string& who) { clicked.push_back(who); });
    }
    pool.rows.at(0)->Clicked.Raise();
    EXPECT_THAT(clicked, ElementsAre("Sula"));
}

TEST(Countdown, TellsEachSecondAndTheTimeLeft) {
    std::vector<std::int64_t> told;
    Tessel::Executor executor;
    executor.Add(Countdown(2.2, [&](std::int64_t left) { told.push_back(left); }));
    for (int i = 0; i < 5; ++i) executor.Resume(0.5f);
    EXPECT_FALSE(executor.Empty());
    executor.Resume(0.5f);
    EXPECT_TRUE(executor.Empty());
    EXPECT_THAT(told, ElementsAre(1, 0));
    EXPECT_EQ(ClockText(3724), "01:02:04");

    Engine::TestApp app{RegisterShell};
    auto* object = app.Load(R"({"name": "Left", "rect": {}, "components": [
        {"type": "Label"}, {"type": "LocalizedText"}, {"type": "LocalizedParams"}]})");
    auto& text = *object->Get<Engine::LocalizedText>();
    const auto form = [&](std::int64_t seconds) {
        ShowTimeLeft(text, seconds);
        return text.Term() + object->Get<Engine::LocalizedParams>()->Fill(" {[days]} {[hours]} {[minutes]}");
    };
    EXPECT_EQ(form(86399), "Metagame/mission_timeLeft_hours 0 23 59");
    EXPECT_EQ(form(27 * 3600), "Metagame/mission_timeLeft_days 1 3 0");
}

TEST(LockHintView, IsSeenAsLongAsItsAnimatorShowsIt) {
    Engine::TestApp app(RegisterShell);
    auto controller = std::make_unique<Engine::AnimatorController>();
    Engine::ReadJson(R"({"layers": [{"name": "Hint", "start": "Away", "states": {"Away": {}, "Show": {}}}]})",
                     *controller);
    const Engine::SceneObject& hint = *app.Load(R"({"name": "Hint", "rect": {}, "components": [
        {"type": "Canvas", "enabled": false}, {"type": "Animator", "enabled": false}]})");
    auto& animator = *hint.Get<Engine::Animator>();
    const auto& canvas = *hint.Get<Engine::Canvas>();
    animator.controller = Engine::AssetRef<Engine::AnimatorController>(std::move(controller));
    Tessel::Executor executor;
    const auto step = [&] {
        for (int i = 0; i < 3; ++i) {
            app.Frames(1);
            executor.Resume(0);
        }
    };
    LockHintView view(hint);
    for (int times = 0; times < 2; ++times) {
        executor.Add(view.Show());
        step();
        EXPECT_TRUE(canvas.IsEnabled());
        animator.Play("Away");
        step();
        EXPECT_TRUE(executor.Empty());
        EXPECT_FALSE(canvas.IsEnabled() || animator.IsEnabled());
    }
}

}  // namespace
