#include <gtest/gtest.h>

#include <atomic>
#include <thread>

#include "engine/core/Queues.h"
#include "engine/core/Worker.h"
#include "engine/testing/TestApp.h"

using namespace Engine;
using testing::ElementsAre;

namespace {

TEST(App, LiveFrameIsShortButTheWorldGoesOn) {
    TestApp app;
    app.LiveFrame(5);
    EXPECT_FLOAT_EQ(app.Clock().Delta(), 0.1f);
    EXPECT_FLOAT_EQ(app.Clock().Time(), 10.1f);
    EXPECT_DOUBLE_EQ(app.Clock().RealTime(), 15);
    app.Step(5);
    EXPECT_EQ(app.Clock().Delta(), 5);
}

TEST(App, QuitFinishesTheFrameAndTellsEverybody) {
    static std::string told;
    struct Listener : Component {
        void OnPause(bool paused) override { told += paused ? "pause " : "resume "; }
        void OnQuit() override { told += "quit "; }
        void OnDestroy() override { told += "destroy "; }
    };
    told.clear();
    {
        TestApp app;
        app.Create("listener")->AddComponent<Listener>();
        app.At(Phase::Update, 0, [&] { app.Quit(); });
        app.At(Phase::End, 0, [] { told += "end "; });
        app.RunLive();
        app.Pause(true);
        app.Pause(false);
    }
    EXPECT_EQ(told, "end pause resume quit destroy ");
}

TEST(App, HooksRunOnceAFrame) {
    TestApp app;
    std::string told;
    app.At(Phase::Update, 0, [&, first = true]() mutable {
        told += "a";
        if (!std::exchange(first, false)) return;
        for (const int order : {-2, -1, 1})
            app.At(Phase::Update, order, [&told, order] { told += std::to_string(order); });
    });
    app.Frames(2);
    EXPECT_EQ(told, "a1-2-1a1");
}

// Nobody lets go of this worker before the App ends, and it uses a part of the App to its last.
TEST(App, EndsWithItsWorkers) {
    struct Stock : AppPart {
        explicit Stock(App&) {}
        ~Stock() override { open = false; }
        std::atomic<bool> open = true;
    };
    std::atomic<int> result = 0;
    Worker worker;
    {
        TestApp app;
        std::atomic<bool> started = false;
        worker = Worker([&, &stock = app.Part<Stock>()](const std::stop_token& stop) {
            started = true;
            while (!stop.stop_requested()) std::this_thread::yield();
            result = stock.open ? 1 : 2;
            // Never run; what it holds ends while the App is there.
            app.Inbox().Post(
                [held = std::shared_ptr<void>(&app, [&](void*) { result += App::Exists() ? 10 : 20; })] {});
        });
        while (!started) std::this_thread::yield();
    }
    EXPECT_FALSE(worker.IsAlive());
    EXPECT_EQ(result, 11);
}

TEST(App, EndsWithAWorkerThatWaitsForWork) {
    BlockingQueue<int> work;
    Worker worker;
    {
        const TestApp app;
        worker = Worker([&](const std::stop_token& stop) {
            while (work.Pop(stop)) continue;
        });
    }
    EXPECT_FALSE(worker.IsAlive());
}

TEST(Queues, TellWhatWaits) {
    ConcurrentQueue<int> passing;
    BlockingQueue<int> work;
    const auto fill = [](auto& queue) {
        for (const int value : {1, 2, 3}) queue.Push(value);
        int sum = 0;
        queue.ForEach([&](int value) { sum = sum * 10 + value; });
        EXPECT_EQ(sum, 123);
        EXPECT_EQ(queue.Peek(), 1);
        EXPECT_EQ(queue.Pop(), 1);
        EXPECT_EQ(queue.Count(), 2u);
        queue.Clear();
        EXPECT_EQ(queue.Peek(), std::nullopt);
    };
    fill(passing);
    fill(work);
    EXPECT_EQ(passing.Pop(), std::nullopt) << "and nobody waits";
}

TEST(Desktop, OpensOnlyPages) {
    TestApp app;
    auto& browser = app.Part<Browser>();
    for (const char* url :
         {"https://a.example/x?key=1", "HTTP://a.example", "market://details?id=a", "file:///etc/passwd",
          "javascript:alert(1)", "https", "-h", "", "ftp://a.example/?token=secret"}) {
        browser.OpenUrl(url);
    }
    EXPECT_THAT(app.Opened(), ElementsAre("https://a.example/x?key=1", "HTTP://a.example", "market://details?id=a"));
    EXPECT_EQ(app.Logged(LogLevel::Warning).size(), 6u);
    EXPECT_THAT(app.Logged(LogLevel::Warning).back(), testing::Not(testing::HasSubstr("secret")));

    browser.OpenUrl("/terms");  // nobody has told yet whose
    browser.SetSite("http://127.0.0.1:8750");
    browser.OpenUrl("/terms?language=ja_JP");
    EXPECT_EQ(app.Opened().size(), 4u);
    EXPECT_EQ(app.Opened().back(), "http://127.0.0.1:8750/terms?language=ja_JP");

    std::string language = "ja";
    browser.SetSite("https://a.example", [&] { return "language=" + language; });
    const std::pair<const char*, const char*> pages[] = {
        {"/terms", "https://a.example/terms?language=ja"},
        {"https://a.example/terms#end", "https://a.example/terms?language=ja#end"},
        {"/letter?key=1#?", "https://a.example/letter?key=1&language=ja#?"},
        {"/#a?b", "https://a.example/?language=ja#a?b"},
        {"https://a.example.org/terms", "https://a.example.org/terms"},
    };
    for (const auto& [page, opened] : pages) {
        browser.OpenUrl(page);
        EXPECT_EQ(app.Opened().back(), opened);
    }
    language = "ko";
    browser.OpenUrl("/terms");
    EXPECT_EQ(app.Opened().back(), "https://a.example/terms?language=ko");

    app.Part<Clipboard>().SetText("soup");
    EXPECT_EQ(app.Clipboard(), "soup");
}

TEST(Desktop, SaysWhereAPageIsThatNothingOpens) {
    TestApp app;
    const PassingFolder empty;
    const std::string path = std::getenv("PATH");
    setenv("PATH", empty.Path().c_str(), true);
    Browser browser(app);
    browser.SetSite("https://a.example", [] { return "language=ja"; });
    std::vector<std::string> told;
    browser.NotOpened.Connect([&](const std::string& address) { told.push_back(address); });
    browser.OpenUrl("/terms#end");
    browser.OpenUrl("https://b.example/x?id=1");
    browser.OpenUrl("file:///etc/passwd");
    setenv("PATH", path.c_str(), true);
    EXPECT_THAT(told, ElementsAre("https://a.example/terms#end", "https://b.example/x?id=1"));
}

}  // namespace
