// What the publisher hears of a program that dies again and again.

#include "server/Statistics.h"

#include <fcntl.h>
#include <signal.h>
#include <spawn.h>
#include <sys/wait.h>

#include <chrono>
#include <fstream>
#include <map>
#include <thread>

#include "analytics/StatisticManager.h"
#include "engine/io/Files.h"
#include "server/Servers.h"

using namespace Engine;
using ZentoStatistic::Manager;

namespace {

ZentoStatistic::Service ServiceAt(const std::string& address) {
    return {.ABOARD_HOST_SERVER = address + "/dataserver/server/", .AES_KEY = StandIn::kStatisticsKey};
}

bool Begin(Manager& manager, const std::string& folder) {
    // The killed runs and the last manager begin with the same names, device and folder, which
    // lets the last one deliver what the others left behind.
    return manager.Init("omber", "test", "1", {.deviceId = "a device"}, folder, ZentoStatistic::TYPE_ABOARD);
}

void Step(TestApp& app, Manager& manager) {
    // Each step costs at least a millisecond, so the callers' limits on steps are limits on time
    // too: 10,000 steps last ten seconds or more.
    app.Frames(1);
    manager.Update();
    std::this_thread::sleep_for(std::chrono::milliseconds(1));
}

// Run by the test below, in a process of its own that is killed. It notes what it has reported.
TEST(StatisticsClient, DISABLED_ReportsUntilItIsKilled) {
    const char* const address = getenv("OMBER_ADDRESS");
    const char* const folder = getenv("OMBER_FOLDER");
    const char* const run = getenv("OMBER_RUN");
    if (!address || !folder || !run) GTEST_SKIP();
    TestApp app;
    Http& http = app.Install(std::make_unique<Http>(app));
    Manager manager(http, app.Clock(), ServiceAt(address));
    ASSERT_TRUE(Begin(manager, folder));
    std::ofstream notes(std::string(folder) + "/notes", std::ios::app);
    for (int i = 0; i < 100'000; ++i) {
        Step(app, manager);
        // The run's number keeps events apart across processes: the fifth event of run 3 is "3.4",
        // and no other run reports it.
        const std::string event = std::string(run) + "." + std::to_string(i);
        manager.on_error(event);
        // Noted only after on_error has returned, and flushed at once, so the kill loses no note.
        // A kill between these two lines leaves an event reported but not noted, which is why the
        // test looks up notes among the counted events and not the reverse.
        notes << event << std::endl;
    }
}

struct StatisticsTest : Servers {
    std::string client = folder + "/client";

    void RunAndKill(int run, std::chrono::milliseconds after) {
        std::string program = "/proc/self/exe", filter = "--gtest_filter=StatisticsClient.*";
        std::string disabled = "--gtest_also_run_disabled_tests";
        char* words[] = {program.data(), filter.data(), disabled.data(), nullptr};
        setenv("OMBER_ADDRESS", server->Address().c_str(), 1);
        setenv("OMBER_FOLDER", client.c_str(), 1);
        setenv("OMBER_RUN", std::to_string(run).c_str(), 1);
        pid_t id = 0;
        posix_spawn_file_actions_t quiet;
        posix_spawn_file_actions_init(&quiet);
        posix_spawn_file_actions_addopen(&quiet, 1, "/dev/null", O_WRONLY, 0);
        ASSERT_EQ(posix_spawn(&id, "/proc/self/exe", &quiet, nullptr, words, environ), 0);
        posix_spawn_file_actions_destroy(&quiet);
        // The line break in front keeps run 1 from being found in "11.0". The search puts one
        // before the text as well, so that the first line of the file can match.
        const std::string notes = client + "/notes", mark = "\n" + std::to_string(run) + ".";
        for (int i = 0; i < 2000; ++i) {  // until it has begun
            if (Files::Exists(notes) && ("\n" + Files::Read(notes)).find(mark) != std::string::npos) break;
            std::this_thread::sleep_for(std::chrono::milliseconds(10));
        }
        std::this_thread::sleep_for(after);
        kill(id, SIGKILL);
        // Waits until the process is gone, so that two runs never write to the same folder at
        // once.
        waitpid(id, nullptr, 0);
    }
};

TEST_F(StatisticsTest, EachEventOfAKilledClientIsCountedOnce) {
    constexpr int kRuns = 12;
    Files::CreateFolder(client);
    Random random(7);
    // Every answer of some runs is lost after the service has counted, or the service is out of order.
    constexpr const char* kFaults[] = {"", "lost", "UNDER_MAINTENANCE"};
    for (int run = 0; run < kRuns; ++run) {
        // Runs 0, 3, 6 and 9 meet no fault, and the two faults get four runs each.
        const std::string fault = kFaults[run % 3];
        Start(fault.empty() ? std::vector<std::string>()
                            : std::vector<std::string>{"/dataserver/server/encryptAdd.do=" + fault + ":3"});
        RunAndKill(run, std::chrono::milliseconds(random.Range(0, 500)));
    }
    Start();
    Manager last(http, app.Clock(), ServiceAt(server->Address()));
    ASSERT_TRUE(Begin(last, client));
    // Takes at least 100 steps even if nothing seems to wait, then goes on until the count is zero
    // or the limit is reached.
    for (int i = 0; i < 10'000 && (i < 100 || last.EventCount() > 0); ++i) Step(app, last);
    EXPECT_EQ(last.EventCount(), 0u);

    std::map<std::string, int> counted;
    const auto events =
        Result(Tavrin::Net::Request<Json>::Make(http, At("/dataserver/server/events"), HttpMethod::Get,
                                                [](std::string_view body) { return Json::Parse(body); }));
    for (const Json& event : events.Items()) {
        if (event["event"].Text() == "error") ++counted[event["msg"].Text()];
    }
    int noted = 0, found = 0, twice = 0;
    std::ifstream notes(client + "/notes");
    for (std::string event; std::getline(notes, event);) {
        ++noted;
        // Must come before the next line, whose operator[] would add a missing event to the map.
        found += counted.contains(event);
        twice += counted[event] > 1;
    }
    std::printf("%d events, %d counted, %d twice\n", noted, found, twice);
    // With hardly any notes the two checks below would hold without proving much.
    EXPECT_GT(noted, 100);
    EXPECT_EQ(found, noted);
    EXPECT_EQ(twice, 0);
}

}  // namespace
