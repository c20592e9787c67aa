/*
 * Fills two quest pages with sample quests, using the tables and the prepared player of a stage.
 * Both take the same path: a short row becomes a QuestInfo, that becomes view data together with
 * player and items, and the panel gets the list before one entry is displayed. A frame passes
 * between initializing the parts and filling the list. Then the stage runs without end, which
 * keeps alive the locals that the handlers use.
 */
#include "app/samples/PageStage.h"
#include "app/samples/SamplePages.h"
#include "data/player/IPlayer.h"
#include "metagame/home/ChallengeQuestPagePanel.h"
#include "metagame/home/ChapterSelectorView.h"
#include "metagame/home/RegionQuestPagePanel.h"
#include "net/backend/IBackendUser.h"

namespace Tavrin::Omber {

using namespace GUI;

namespace {

struct Sample {
    const char *id, *level, *place;
    QuestSubTitle kind;
    int recommended;
    // Item ids with semicolons between them: "102;108;113" names three. The string is passed on
    // unsplit.
    const char* items;
};
constexpr Sample kStory[] = {
    {"1001", "main_001_001", "LongTable", QuestSubTitle::Story, 1, "100;108"},
    {"1002", "main_001_002", "OvenRow", QuestSubTitle::Story, 1, "102;108;113"},
    {"1003", "main_001_003", "BarleyGate", QuestSubTitle::Battle, 2, "101;109;114;116"},
    {"1004", "main_001_004", "FiveToCorner", QuestSubTitle::Challenge, 3, "101;109;113;114"},
    {"1005", "main_001_005", "ReedLanding", QuestSubTitle::Activity, 4, "103;108;109"},
};
// Index 2 of the five rows above, BarleyGate, with two quests on either side.
constexpr int kInTheMiddle = 2;

// Fields that aren't set here keep the defaults of QuestInfo.
QuestInfo QuestOf(const Sample& sample) {
    QuestInfo quest;
    quest.Id = sample.id;
    quest.LevelId = sample.level;
    quest.QuestPOI = sample.place;
    quest.SubTitleEnum = sample.kind;
    quest.RecommendLevel = sample.recommended;
    quest.DisplayDropItem = sample.items;
    return quest;
}

}  // namespace

Tessel::Routine RunRegionQuestsPage(Engine::App& app, Engine::SceneObject& page) {
    PageStage stage(app);
    auto& panel = *page.Get<RegionQuestPagePanel>();
    InitializeParts(page, stage.Services());
    panel.DisplayTitle("Chapter1", "GoldMeadow");
    panel.DisplayQuestType(ChapterCategory::Main);
    co_yield Tessel::NextFrame;  // the page has found its sizes

    // Both lists are filled in the order of kStory, so one index means the same quest in all
    // three.
    std::vector<QuestListElementViewData> signs;
    std::vector<std::string> places;
    for (const Sample& sample : kStory) {
        const PageServices& services = stage.Services();
        signs.push_back(FullItemQuestViewData(QuestOf(sample), services.user.Player(), services.data.Items));
        places.emplace_back(sample.place);
    }
    Engine::Connections connections;
    // The index goes straight into kStory, so the panel must be given exactly these quests in this
    // order.
    panel.OnSelectQuest.Connect(connections, [&](int idx) { panel.DisplayLocation(kStory[idx].place); });
    panel.UpdateQuests(signs);
    panel.DisplayLocations(places);
    panel.DisplayQuest(kInTheMiddle);
    co_yield stage.Run();
}

Tessel::Routine RunChallengeQuestsPage(Engine::App& app, Engine::SceneObject& page) {
    // 43200 seconds less 2400 are 40800, or 11 hours and 20 minutes.
    constexpr int kHalfADay = 12 * 60 * 60 - 40 * 60;
    PageStage stage(app);
    const PageServices& services = stage.Services();
    auto& panel = *page.Get<ChallengeQuestPagePanel>();
    InitializeParts(page, services);
    // Added as work instead of awaited, so the page is filled without waiting for its end.
    stage.Work.Add(panel.DisplayChapter("EveryEvening", "OddHours", "OddHours_chapter"));
    co_yield Tessel::NextFrame;

    // Read once and used for both ends of the timer, so the difference is exactly kHalfADay.
    const Engine::Ticks now = app.Clock().UtcNow();
    panel.ChapterSelector().DisplayIndicator(true, true);
    panel.ChapterSelector().DisplayRemainCountAndTimer(3, now + kHalfADay * Engine::kTicksPerSecond, now);
    const Sample daily{"3021", "main_200_001", "", QuestSubTitle::Challenge, 4, "108"};
    DailyItemQuestViewData sign(QuestOf(daily), services.user.Player(), 0, services.data.Items, now);
    // This field takes seconds, while the timer above takes ticks.
    sign.SecondsToRefreshReward = kHalfADay;
    panel.UpdateQuests({sign});
    panel.DisplayQuest(0);
    co_yield stage.Run();
}

}  // namespace Tavrin::Omber
