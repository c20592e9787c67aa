// What a device remembers, and what follows from it.

#include <gmock/gmock.h>
#include <gtest/gtest.h>
#include <signal.h>
#include <sys/wait.h>
#include <unistd.h>

#include "data/backend/QuestCalls.h"
#include "data/player/GashaponSelectInfo.h"
#include "data/player/LevelSelectInfo.h"
#include "data/player/LocalStorage.h"
#include "data/player/LruCache.h"
#include "data/player/Player.h"
#include "data/player/PointEventInfo.h"
#include "data/player/QualitySettingManager.h"
#include "data/player/RuntimePlayerInfoManager.h"
#include "engine/core/Worker.h"
#include "engine/data/Json.h"
#include "engine/text/Dates.h"
#include "net/Finish.h"
#include "net/http/RequestError.h"

namespace Tavrin::Omber {
namespace {

using namespace Engine;
using testing::ElementsAre;
using testing::IsEmpty;

// The order of the members matters: storage is built from preferences, and preferences comes out
// of app. Tests use both ends of the same store, writing raw text through preferences and reading
// it back through storage, or the other way round.
struct DeviceTest : testing::Test {
    TestApp app;
    Preferences& preferences = app.Part<Preferences>();
    LocalStorage storage{preferences, app.Clock()};
};

TEST_F(DeviceTest, AFreshDeviceHasReadNothing) {
    // The 7 ticks beyond the full second must be gone from the login date below, which is kept in
    // whole seconds.
    app.SetUtc(kUnixEpoch + 5 * kTicksPerSecond + 7);
    EXPECT_EQ(storage.GetMusicVolume(), 1);
    // With nothing stored, the argument itself comes back as the default.
    EXPECT_EQ(storage.GetQuality(2), 2);
    EXPECT_FALSE(storage.HasReadGemStore());
    EXPECT_EQ(storage.LoadSelectedChapter(ChapterCategory::Main), "");
    EXPECT_THAT(storage.LoadLastRankUpReadIds(), IsEmpty());
    EXPECT_EQ(storage.BannerLastSeenDate(), kUnixEpoch);
    EXPECT_EQ(storage.StoreLastLoginDate(), kUnixEpoch + 5 * kTicksPerSecond);
}

TEST_F(DeviceTest, ValuesKeepTheirForm) {
    storage.SaveSelectedChapter(ChapterCategory::Challenge, "200");
    // The key is compared to the letter, because a value saved under one key can't be found under
    // another. The category is part of it, so Main stays empty while Challenge has its chapter.
    EXPECT_EQ(preferences.GetText("SELECTED_CHPATER_OF_3"), "200");
    EXPECT_EQ(storage.LoadSelectedChapter(ChapterCategory::Main), "");

    // The text form ends at the seconds, so the 750 milliseconds are lost on the way: 13:45:30.750
    // comes back as 13:45:30.
    const Ticks date = *DateOf({2018, 5, 1, 13, 45, 30, 750});
    storage.SetBannerLastSeenDate(date);
    EXPECT_EQ(preferences.GetText("metagame.lastBannerDate"), "2018-05-01 13:45:30");
    EXPECT_EQ(storage.BannerLastSeenDate(), *DateOf({2018, 5, 1, 13, 45, 30}));
    // A date in another form isn't an error. It reads as the epoch, just like a date that was
    // never stored.
    preferences.SetText("metagame.lastBannerDate", "5/1/2018 1:45 PM");
    EXPECT_EQ(storage.BannerLastSeenDate(), kUnixEpoch);

    // Two bases of storage have functions of this name, so the call must say which one it means.
    // Their lists are separate: what is saved for one doesn't show up in the other.
    storage.IResonateLocalStorage::SaveReadIds({"b", "a"});
    EXPECT_THAT(storage.IAnnouncementLocalStorage::LoadReadIds(), IsEmpty());
    EXPECT_EQ(preferences.GetText("resonate.readIds"), R"(["b","a"])");
    EXPECT_THAT(storage.IResonateLocalStorage::LoadReadIds(), ElementsAre("b", "a"));
    // A list cut off in the middle reads as empty instead of throwing.
    preferences.SetText("resonate.readIds", "[1,");
    EXPECT_THAT(storage.IResonateLocalStorage::LoadReadIds(), IsEmpty());
    // A stored 2 counts as unread, so the flag is more than a test for zero.
    preferences.SetInt("guild.read", 2);
    EXPECT_FALSE(storage.HasReadGuild());
}

TEST_F(DeviceTest, LoggingOutForgetsThePlayerAndKeepsTheDevice) {
    storage.SetMusicVolume(0.5f);
    storage.SetQuality(0);
    // One second after the epoch is the smallest date that the stored form can tell from the
    // default.
    storage.SetBannerLastSeenDate(kUnixEpoch + kTicksPerSecond);
    storage.SetHasReadItemStore(true);
    storage.SetHasReadSummonPage(true);
    storage.SaveTipChapters(ChapterCategory::Event, {"1"});
    storage.SaveTipChapters(ChapterCategory::All, {"1"});
    // This one call has to clear the read marks and the chapter lists, for a single category as
    // well as for All, and must leave volume, quality and banner date alone.
    storage.ResetTipPref();
    EXPECT_EQ(storage.GetMusicVolume(), 0.5f);
    EXPECT_EQ(storage.GetQuality(1), 0);
    EXPECT_NE(storage.BannerLastSeenDate(), kUnixEpoch);
    EXPECT_FALSE(storage.HasReadItemStore());
    EXPECT_FALSE(storage.HasReadSummonPage());
    EXPECT_THAT(storage.LoadTipChapters(ChapterCategory::Event), IsEmpty());
    EXPECT_THAT(storage.LoadTipChapters(ChapterCategory::All), IsEmpty());
}

// Two runs of a program on one file.
TEST(Device, RemembersFromOneRunToTheNext) {
    // The folder outlives both passes of the loop, while the app and all that hangs on it is built
    // anew in each. So the second pass can know the values only from the files that the first one
    // left.
    const PassingFolder folder;
    for (const bool isFirst : {true, false}) {
        TestApp app;
        app.Install(std::make_unique<Paths>(folder.Path(), folder.Path()));
        LocalStorage storage(app.Part<Preferences>(), app.Clock());
        RuntimePlayerInfoManager runtime(app.Part<Preferences>());
        if (isFirst) {
            storage.SetMusicVolume(0.25f);
            storage.SaveSelectedChapter(ChapterCategory::Main, "3");
            storage.SetHasReadGemStore(true);
            runtime.SetIsTosAccepted(true);
        } else {
            EXPECT_EQ(storage.GetMusicVolume(), 0.25f);
            EXPECT_EQ(storage.LoadSelectedChapter(ChapterCategory::Main), "3");
            EXPECT_TRUE(storage.HasReadGemStore());
            EXPECT_TRUE(runtime.IsTosAccepted());
        }
    }
}

// However the program ends, the device knows what it knew before, or all of what is new.
TEST(Device, SurvivesBeingSwitchedOff) {
    const PassingFolder folder;
    // The number last read back from the files. The next writer starts one above it, so an old
    // state can't be taken for a new one.
    int known = 0;
    for (int round = 0; round < 10; ++round) {
        int pipe[2];
        ASSERT_EQ(::pipe(pipe), 0);
        // The child builds its own app after the fork, since only the forking thread goes over
        // into it. It stays in its endless loop until it is killed and so doesn't run the checks
        // below.
        const pid_t writer = fork();
        if (writer == 0) {
            TestApp app;
            app.Install(std::make_unique<Paths>(folder.Path(), folder.Path()));
            LocalStorage storage(app.Part<Preferences>(), app.Clock());
            for (int i = known + 1;; ++i) {
                // 2000 equal ids make a half-written list visible: it would have the wrong size,
                // or a first id that differs from the last.
                const std::vector<std::string> ids(2000, std::to_string(i));
                storage.SaveTipChapters(ChapterCategory::Main, ids);
                app.Frames(1);
                // Before and after this one number the loop runs on without waiting for the disk,
                // so the kill can strike while a list is being written.
                if (i != known + 3) continue;
                // With known at 0 this happens at 3. The first join ends the write under way, the
                // next frame hands over the latest list, and the second join waits for that. Only
                // then does the parent hear that 3 is stored.
                Worker::JoinAll();  // an earlier one was being written
                app.Frames(1);
                Worker::JoinAll();
                (void)!write(pipe[1], "", 1);
            }
        }
        char signal;
        // Blocks until the child reports that known + 3 has been written.
        ASSERT_EQ(read(pipe[0], &signal, 1), 1);
        // Waits from 0 to 1557 microseconds, a little longer in each round, so that the kill hits
        // different moments of a write.
        usleep(static_cast<useconds_t>(round * 173));
        // SIGKILL can't be caught, so no destructor or last save runs in the child. Waiting for
        // its end makes sure that nothing writes any more when the files are read.
        kill(writer, SIGKILL);
        waitpid(writer, nullptr, 0);
        close(pipe[0]);
        close(pipe[1]);

        TestApp app;
        app.Install(std::make_unique<Paths>(folder.Path(), folder.Path()));
        const auto ids = LocalStorage(app.Part<Preferences>(), app.Clock()).LoadTipChapters(ChapterCategory::Main);
        ASSERT_EQ(ids.size(), 2000u);
        EXPECT_EQ(ids.front(), ids.back());
        // The number may be higher than the reported one, because the child went on writing, but a
        // lower one would mean that a finished save was lost.
        EXPECT_GE(std::stoi(ids.front()), known + 3);
        known = std::stoi(ids.front());
    }
}

// ---- Chapters ------------------------------------------------------------------------------------------------------

struct ChapterTest : DeviceTest {
    // Must come before info, which is built on it, and info before selector, which refers into it.
    // Chapters that a test adds or removes later count after the next Refresh().
    LevelSelectInfo::ChapterTable table;
    LevelSelectInfo info{table, storage};
    LevelSelectorLogic& selector = info.LevelSelector();

    void Add(const std::string& id, ChapterCategory category, bool isLocked = false) {
        // The size is taken before the chapter goes in, so Order runs 0, 1, 2 in the order of the
        // calls.
        table.Add(id, {.Id = id,
                       .Category = category,
                       .Enable = true,
                       .IsLock = isLocked,
                       .Order = static_cast<int>(table.size()),
                       .DailyCount = -1});
    }
    void Refresh() { info.RefreshChapterList({}, {}); }
    // Gives a word in place of a null chapter, so that a test can compare without looking first.
    std::string Current() const { return selector.CurrentChapter() ? selector.CurrentChapter()->Id : "none"; }
};

TEST_F(ChapterTest, RemembersTheChoiceOfEachCategory) {
    Add("1", ChapterCategory::Main);
    Add("2", ChapterCategory::Main);
    Add("r", ChapterCategory::Region);
    Refresh();
    EXPECT_EQ(Current(), "1");
    selector.NextChapter(false);
    EXPECT_EQ(Current(), "2");
    selector.ChangeCategory(ChapterCategory::Region);
    EXPECT_EQ(Current(), "r");
    // A category with a single chapter steps back onto the same one.
    selector.NextChapter(true);
    EXPECT_EQ(Current(), "r");
    EXPECT_FALSE(selector.HasMultipleChapter(true));
    selector.ChangeCategory(ChapterCategory::Main);
    EXPECT_EQ(Current(), "2");
    Refresh();
    EXPECT_EQ(Current(), "2");
    // Finds a chapter in any category and moves the category along with it. An unknown id returns
    // false and leaves the choice as it was.
    EXPECT_TRUE(selector.SetToChapterIfExist("r"));
    EXPECT_EQ(info.Category(), ChapterCategory::Region);
    EXPECT_FALSE(selector.SetToChapterIfExist("none"));
    EXPECT_EQ(Current(), "r");
    // The remembered quest belongs to the current choice and is emptied when the category changes.
    selector.SetQuestSelectionCache("617");
    EXPECT_EQ(selector.QuestSelectionCache(), "617");
    selector.ChangeCategory(ChapterCategory::Main);
    EXPECT_EQ(selector.QuestSelectionCache(), "");

    // A stored id that no chapter has any more falls back to the first chapter, and that one is
    // then stored in its place.
    storage.SaveSelectedChapter(ChapterCategory::Main, "gone");
    selector.SetToCachedChapter();
    EXPECT_EQ(Current(), "1");
    EXPECT_EQ(storage.LoadSelectedChapter(ChapterCategory::Main), "1");
}

TEST_F(ChapterTest, StepsOverLockedChapters) {
    // The flag of the stepping calls says whether locked chapters count. With false, the step from
    // 3 wraps round past 0 and 1 to 2, and the step back from 2 wraps to 3. With true, the step
    // from 3 stops at the locked 0.
    for (const char* id : {"0", "1"}) Add(id, ChapterCategory::Main, true);
    for (const char* id : {"2", "3"}) Add(id, ChapterCategory::Main);
    Refresh();
    selector.SetToChapterIfExist("3");
    selector.NextChapter(false);
    EXPECT_EQ(Current(), "2");
    selector.PreviousChapter(false);
    EXPECT_EQ(Current(), "3");
    selector.NextChapter(true);
    EXPECT_EQ(Current(), "0");
    EXPECT_TRUE(selector.HasMultipleChapter(false));
}

TEST_F(ChapterTest, WithoutChaptersNothingIsCurrent) {
    Refresh();
    EXPECT_EQ(Current(), "none");
    EXPECT_FALSE(selector.IsChapterReachDailyLimit());
    EXPECT_EQ(selector.QuestSelectionCache(), "");
}

TEST_F(ChapterTest, MarksWhatIsNew) {
    // The first refresh just takes note of what is there. Later ones mark the chapters that have
    // been added since, except locked ones, and the mark stays over further refreshes until its
    // chapter is gone.
    Add("1", ChapterCategory::Main);
    Refresh();
    EXPECT_THAT(info.GetTipChapters().At(ChapterCategory::Main), IsEmpty()) << "the device has seen nothing before";
    Add("2", ChapterCategory::Main);
    Add("locked", ChapterCategory::Main, true);
    Refresh();
    EXPECT_THAT(info.GetTipChapters().At(ChapterCategory::Main), ElementsAre("2"));
    Refresh();
    EXPECT_THAT(info.GetTipChapters().At(ChapterCategory::Main), ElementsAre("2"));
    table.Remove("2");
    Refresh();
    EXPECT_THAT(storage.LoadTipChapters(ChapterCategory::Main), IsEmpty());
}

// A server that fails so often, and a player who dismisses every warning.
struct Host : IQuestListHost {
    std::vector<ErrorPtr> failures;
    std::vector<std::string> steps;

    Tessel::MonadPtr<Answer> GetChapterQuests(const std::string& chapterId) override {
        steps.push_back("ask " + chapterId);
        if (failures.empty()) {
            return Tessel::Monad::Of(ReadJson<Answer>(
                R"({"data": {"questInfos": [{"id": "9", "displayDropType": "noItem"}]}, "meta": {"nextRefreshDuration": 60}})"));
        }
        // Failures are used up from the back, one for each call. Once none is left, the calls
        // succeed with quest 9.
        const ErrorPtr failure = failures.back();
        failures.pop_back();
        return Tessel::Monad::Failed<Answer>(failure);
    }
    void ShowLoading(bool isLoading) override { steps.push_back(isLoading ? "wait" : "go"); }
    Tessel::Routine ShowError(ErrorPtr error) override {
        steps.push_back(error->Code());
        // The warning stays for one frame, so the caller has to wait for the routine to end before
        // it asks again.
        co_yield Tessel::NextFrame;
    }
};

TEST_F(ChapterTest, AsksForQuestsUntilTheNetworkIsBack) {
    Add("1", ChapterCategory::Main);
    // Refreshing with chapter 1 alone first makes chapter 2 the new one, so there is a mark to
    // watch.
    Refresh();
    Add("2", ChapterCategory::Main);
    Refresh();
    selector.SetToChapterIfExist("2");
    const auto lost = std::make_shared<Net::RequestException>(Net::RequestError::NetworkError());
    const auto refused =
        std::make_shared<Net::RequestException>(std::make_shared<Net::RequestError>("CLOSED_QUEST_ID", ""));

    Host host;
    // A refusal by the server isn't tried again: the very same error comes out, and the chapter
    // stays marked as new because its quests didn't arrive.
    host.failures = {refused};
    const auto failed = selector.GetQuestListFromServer(host);
    EXPECT_EQ(Finished(app, failed).Error(), refused);
    EXPECT_THAT(info.GetTipChapters().At(ChapterCategory::Main), ElementsAre("2"));

    // Drops the steps of the refused call, which would spoil the counts below.
    host.steps.clear();
    // Two lost connections make three requests and two warnings. The loading sign must go as often
    // as it came, or it would stay on the screen. The answer that arrives in the end clears the
    // mark of chapter 2.
    host.failures = {lost, lost};
    const auto quests = selector.GetQuestListFromServer(host);
    EXPECT_EQ(Finished(app, quests).Result().at(0)->Id, "9");
    EXPECT_EQ(std::ranges::count(host.steps, "ask 2"), 3);
    EXPECT_EQ(std::ranges::count(host.steps, "NETWORK_ERROR"), 2);
    EXPECT_EQ(std::ranges::count(host.steps, "wait"), std::ranges::count(host.steps, "go"));
    EXPECT_EQ(selector.SecondsToRefreshReward(), 60);
    EXPECT_THAT(info.GetTipChapters().At(ChapterCategory::Main), IsEmpty());
}

// ---- Small models --------------------------------------------------------------------------------------------------

TEST(GashaponSelectInfo, KeepsItsPlaceWithinTheList) {
    GashaponSelectInfo info;
    // Without packs the index stays at 0 and there is no current pack.
    info.SelectByIndex(3);
    EXPECT_EQ(info.CurrentIndex(), 0);
    EXPECT_FALSE(info.CurrentPack());
    const auto packs = [](std::initializer_list<std::string> ids) {
        std::vector<GashaponPackInfo> list;
        for (const std::string& id : ids) list.emplace_back().Id = id;
        return list;
    };
    info.SetPacks(packs({"a", "b", "c", "d"}));
    // An index beyond the end is drawn back to the last pack, here 3.
    info.SelectByIndex(99);
    EXPECT_EQ(info.CurrentPack()->Id, "d");
    info.SelectById("c");
    // A new list keeps the index, not the id: c was at 2, and so is g. The list of one pack then
    // pulls the index from 2 to 0.
    info.SetPacks(packs({"e", "f", "g"}));
    EXPECT_EQ(info.CurrentPack()->Id, "g");
    info.SetPacks(packs({"h"}));
    EXPECT_EQ(info.CurrentPack()->Id, "h");
    EXPECT_EQ(info.CurrentIndex(), 0);
    info.SelectById("none");
    info.SelectByIndex(-3);
    EXPECT_EQ(info.CurrentIndex(), 0);
}

TEST(PointEventInfo, SeesRewardsThatWait) {
    PointEventInfo info;
    EXPECT_FALSE(info.HasUntakenReward("g"));
    EXPECT_FALSE(info.IsRewardGroupOpen("g"));
    // Nothing waits here: 9 of 10 falls short, and the full 10 of 10 has been rewarded already.
    // The later call replaces both entries with a full one that hasn't been.
    info.SetRewardGroupStatus("g", {{.Current = 9, .Target = 10}, {.Current = 10, .Target = 10, .Rewarded = true}});
    EXPECT_TRUE(info.IsRewardGroupOpen("g"));
    EXPECT_FALSE(info.HasUntakenReward("g"));
    info.SetRewardGroupStatus("g", {{.Current = 10, .Target = 10}});
    EXPECT_TRUE(info.HasUntakenReward("g"));
}

TEST(LruCache, KeepsWhatWasUsedLast) {
    LruCache<std::string, int> cache(3);
    for (const char* key : {"A", "B", "C"}) cache.Add(key, 1);
    EXPECT_TRUE(cache.IsFull());
    // Looking up A counts as using it, which leaves B as the oldest of B, C, A. So D pushes out B,
    // not A.
    EXPECT_TRUE(cache.TryGetValue("A"));
    EXPECT_FALSE(cache.TryGetValue("X"));
    cache.Add("D", 1);
    EXPECT_FALSE(cache.Contains("B"));
    EXPECT_THROW(cache.Add("D", 2), Exception);
    // The argument is how many entries may stay. 5 is more than the three there are and removes
    // none, while 2 drops C, the oldest.
    cache.ClearOutdatedData(5);
    cache.ClearOutdatedData(2);
    EXPECT_FALSE(cache.Contains("C"));
    EXPECT_TRUE(cache.Contains("A") && cache.Contains("D"));
}

TEST_F(DeviceTest, KnowsWhoPlaysNow) {
    RuntimePlayerInfoManager runtime(preferences);
    // The quest can be set before there is a player. Without one it counts as not cleared.
    runtime.SetCurrentQuestId("617");
    EXPECT_FALSE(runtime.IsCurrentQuestHasBeenCleared());
    {
        // The inner block ends the player's life before runtime's. Quest 617 has a win, while 618
        // has a record without one and so isn't cleared.
        Player player(ReadJson<PlayerState>(R"({"quests": {"617": {"win": 1}, "618": {}}})"));
        runtime.CreateRuntimePlayer(&player);
        EXPECT_TRUE(runtime.IsCurrentQuestHasBeenCleared());
        runtime.SetCurrentQuestId("618");
        EXPECT_FALSE(runtime.IsCurrentQuestHasBeenCleared());
    }
    EXPECT_FALSE(runtime.Player()) << "his session has ended";
}

TEST_F(DeviceTest, DrawsAsFinelyAsThePlayerWants) {
    const auto size = [](float width, float height, float dpi, GraphicsQuality quality) {
        return QualitySettingManager::CalculateScreenDownScaleByDpi(width, height, dpi, quality);
    };
    EXPECT_FLOAT_EQ(size(1440, 2960, 560, GraphicsQuality::Mid).y, 1080);
    // Width follows height in the same proportion, so 1440 by 2960 becomes about 525 by 1080.
    EXPECT_FLOAT_EQ(size(1440, 2960, 560, GraphicsQuality::Mid).x, 1440.0f / 2960 * 1080);
    EXPECT_FLOAT_EQ(size(1600, 900, 0, GraphicsQuality::High).y, 900);
    EXPECT_FLOAT_EQ(size(1600, 900, 250, GraphicsQuality::Low).y, 450);

    app.SetScreen(1600, 900, 250);
    QualitySettingManager quality(storage, app.Part<Screen>());
    EXPECT_EQ(quality.DeviceGraphicsQuality(), GraphicsQuality::Mid);
    quality.DecreaseGraphicsQuality();
    // Applying the setting twice must give 450 both times. Were the second pass to start from the
    // reduced size, it would end at 225.
    for (int i = 0; i < 2; ++i) {
        quality.ApplyDeviceGraphicsSetting();
        app.Frames(1);
        EXPECT_EQ(app.Part<Screen>().Height(), 450);
    }
    // The window has another shape now, and the player's choice still holds.
    app.SetScreen(1000, 1200, 250);
    app.Frames(2);
    EXPECT_EQ(app.Part<Screen>().Size(), (Engine::Vector2{500, 600}));
    // Below the lowest step the choice goes round to the highest.
    quality.DecreaseGraphicsQuality();
    EXPECT_EQ(quality.DeviceGraphicsQuality(), GraphicsQuality::High);
}

}  // namespace
}  // namespace Tavrin::Omber
