#include <gtest/gtest.h>
#include <sys/resource.h>
#include <sys/stat.h>

#include <csignal>
#include <filesystem>

#include "FullDisk.h"
#include "engine/core/Error.h"
#include "engine/core/Worker.h"
#include "engine/io/Preferences.h"
#include "engine/testing/TestApp.h"

using namespace Engine;
using testing::HasSubstr;
using testing::ThrowsMessage;

namespace {

TEST(Files, WritesMovesAndDeletes) {
    TestApp app;
    const std::string folder = app.DataPath() + "/a/b", file = folder + "/c";
    EXPECT_THAT([&] { Files::Read(file); }, ThrowsMessage<Exception>(HasSubstr(file)));
    EXPECT_THAT([&] { Files::Write(file, "x"); }, ThrowsMessage<Exception>(HasSubstr(file)));
    Files::CreateFolder(folder);
    Files::CreateFolder(folder);
    const std::string content("zero\0and more", 13);
    Files::Write(file, content);
    EXPECT_EQ(Files::Read(file), content);
    EXPECT_TRUE(Files::Exists(file));
    EXPECT_FALSE(Files::Exists(folder));
    EXPECT_THROW(Files::Read(folder), Exception);

    Files::Write(folder + "/old", "old");
    Files::Move(file, folder + "/old");
    EXPECT_FALSE(Files::Exists(file));
    EXPECT_EQ(Files::Read(folder + "/old"), content);
    EXPECT_THROW(Files::Move(file, folder + "/old"), Exception);
    Files::Delete(app.DataPath() + "/a");
    EXPECT_FALSE(Files::FolderExists(folder));
    Files::Delete(app.DataPath() + "/a");
}

TEST(Files, AtomicWriteLeavesOneWholeFileForItsOwner) {
    TestApp app;
    const std::string file = app.DataPath() + "/new/file";
    Files::WriteAtomically(file, "first");
    Files::WriteAtomically(file, "second");
    EXPECT_EQ(Files::Read(file), "second");
    // A folder stands in the way: nothing is left behind.
    Files::CreateFolder(app.DataPath() + "/new/folder/full");
    EXPECT_THROW(Files::WriteAtomically(app.DataPath() + "/new/folder", "x"), Exception);
    EXPECT_EQ(std::distance(std::filesystem::directory_iterator(app.DataPath() + "/new"), {}), 2);
    struct stat state{};
    ASSERT_EQ(stat(file.c_str(), &state), 0);
    EXPECT_EQ(state.st_mode & 0777, 0600u);
}

TEST(Files, AKilledWriterLeavesNothingBehind) {
    TestApp app;
    const std::string file = app.DataPath() + "/file";
    Files::WriteAtomically(file, "first");
    const auto writeTooMuch = [&] {
        const rlimit limit{1000, 1000};  // behind which the system kills
        signal(SIGXFSZ, SIG_DFL);        // whatever whoever started this thinks of it
        setrlimit(RLIMIT_FSIZE, &limit);
        Files::WriteAtomically(file, std::string(2000, 'x'));
    };
    EXPECT_EXIT(writeTooMuch(), testing::KilledBySignal(SIGXFSZ), "");
    EXPECT_EQ(Files::Read(file), "first");
    EXPECT_EQ(std::distance(std::filesystem::directory_iterator(app.DataPath()), {}), 1);
}

TEST(Files, NamesStayBelowTheirRoot) {
    EXPECT_EQ(Files::JoinSafe("/data", "a/./b/../c"), "/data/a/c");
    EXPECT_EQ(Files::JoinSafe("/data", "..a/b.."), "/data/..a/b..");
    for (const std::string& name :
         {std::string("../x"), std::string("a/../../x"), std::string("/etc/passwd"), std::string(".."),
          std::string("."), std::string(""), std::string("a/.."), std::string("a\0b", 3)}) {
        EXPECT_THROW(Files::JoinSafe("/data", name), Exception) << name;
    }
}

TEST(Preferences, KeepValuesByKindOverRuns) {
    std::string file;
    const auto run = [&](const std::function<void(TestApp&, Preferences&)>& work) {
        TestApp app;
        const std::string own = app.DataPath() + "/preferences.json";
        if (!file.empty()) Files::WriteAtomically(own, file);
        work(app, app.Part<Preferences>());
        file = Files::Exists(own) ? Files::Read(own) : "";
    };
    run([](TestApp& app, Preferences& preferences) {
        EXPECT_EQ(preferences.GetInt("level", 7), 7);
        preferences.SetInt("level", -3);
        preferences.SetFloat("volume", 1);
        preferences.SetFloat("speed", 0.1f);
        preferences.SetText("name", "譚晞 \"T\"");
        preferences.SetInt("gone", 1);
        preferences.Delete("gone");
        preferences.Delete("never");
        EXPECT_EQ(preferences.GetInt("level"), -3);
        EXPECT_EQ(preferences.GetFloat("level", 5), 5);
        EXPECT_FALSE(Files::Exists(app.DataPath() + "/preferences.json"));
        app.Pause(true);
    });
    run([](TestApp&, Preferences& preferences) {
        EXPECT_EQ(preferences.GetInt("level"), -3);
        EXPECT_EQ(preferences.GetFloat("volume"), 1);
        EXPECT_EQ(preferences.GetInt("volume", 8), 8);
        EXPECT_EQ(preferences.GetFloat("speed"), 0.1f);
        EXPECT_EQ(preferences.GetText("name"), "譚晞 \"T\"");
        EXPECT_EQ(preferences.GetInt("gone"), 0);
    });
    file = "{\"level\": ";
    run([](TestApp& app, Preferences& preferences) {
        EXPECT_EQ(preferences.GetInt("level", 2), 2);
        EXPECT_EQ(app.Logged(LogLevel::Error).size(), 1u);
        preferences.SetInt("level", 4);
        preferences.Save();
        preferences.SetInt("level", 5);
        preferences.Save();
        // Nothing that may still be mended is written over.
        EXPECT_EQ(Files::Read(app.DataPath() + "/preferences.json.unreadable-1"), "{\"level\": ");
    });
    EXPECT_THAT(file, HasSubstr("5"));
    file =
        R"({"numbers": {"low": 1, "wrong": "x", "vast": 1e10, "high": 2}, "floats": {"x": []}, "texts": {"name": "T"}})";
    run([](TestApp& app, Preferences& preferences) {
        EXPECT_EQ(app.Logged(LogLevel::Error).size(), 3u);
        EXPECT_EQ(preferences.GetInt("low") + preferences.GetInt("high"), 3);
        EXPECT_EQ(preferences.GetInt("wrong", 5), 5);
        EXPECT_EQ(preferences.GetText("name"), "T");
        // A folder stands in the way: nobody is bothered, and the next save writes it.
        const std::string own = app.DataPath() + "/preferences.json";
        Files::Delete(own);
        Files::CreateFolder(own);
        preferences.SetInt("low", 3);
        preferences.Save();
        EXPECT_EQ(app.Logged(LogLevel::Error).size(), 4u);
        Files::Delete(own);
        preferences.Save();
        const std::string good = Files::Read(own);
        preferences.SetInt("low", 4);
        {
            const FullDisk full;
            preferences.Save();
        }
        EXPECT_EQ(Files::Read(own), good);
        preferences.Save();
    });
    EXPECT_THAT(file, HasSubstr("\"low\": 4"));
}

TEST(Preferences, AreWrittenByAWorkerWhileTheGameGoesOn) {
    TestApp app;
    auto& preferences = app.Part<Preferences>();
    const std::string file = app.DataPath() + "/preferences.json";
    const auto saveSoon = [&](int level) {
        preferences.SetInt("level", level);
        preferences.SaveSoon();
        app.Frames(1);
    };
    saveSoon(1);
    Worker::JoinAll();
    EXPECT_THAT(Files::Read(file), HasSubstr("\"level\": 1"));

    saveSoon(2);
    preferences.SetInt("level", 3);
    preferences.Save();
    Worker::JoinAll();
    EXPECT_THAT(Files::Read(file), HasSubstr("\"level\": 3"));

    Files::Delete(file);
    Files::CreateFolder(file);
    saveSoon(4);
    Worker::JoinAll();
    EXPECT_EQ(app.Logged(LogLevel::Error).size(), 1u);
    Files::Delete(file);
    preferences.Save();
    EXPECT_THAT(Files::Read(file), HasSubstr("\"level\": 4"));
}

// Says on the way what the program does, and writes at the last moment.
struct Farewell : Component {
    void OnPause(bool paused) override {
        if (paused) App::Current().Part<Preferences>().SetText("last", "pause");
    }
    void OnQuit() override { App::Current().Part<Preferences>().SetText("last", "quit"); }
};

TEST(Preferences, HoldWhatWasSetWhilePausingAndQuitting) {
    std::string atPause, atQuit;
    Worker worker;
    {
        TestApp app([](Registry& registry) { registry.Add<Farewell>(); });
        const std::string file = app.DataPath() + "/preferences.json";
        app.Part<Preferences>();  // older than the scenes
        app.Create("object")->AddComponent<Farewell>();
        app.Frames(1);
        app.Pause(true);
        atPause = Files::Read(file);
        // They are written before anybody waits for this one.
        worker = Worker([&, file](std::stop_token stop) {
            while (!stop.stop_requested()) std::this_thread::yield();
            atQuit = Files::Read(file);
        });
    }
    EXPECT_THAT(atPause, HasSubstr("pause"));
    EXPECT_THAT(atQuit, HasSubstr("quit"));
}

}  // namespace
