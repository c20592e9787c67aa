#include "app/session/SessionLoop.h"

#include <gtest/gtest.h>

#include "app/intro/VideoScreen.h"
#include "app/session/SceneSwitch.h"
#include "app/session/WonQuest.h"
#include "assets/LooseAssetLoader.h"
#include "assets/NoAssets.h"
#include "assets/SingletonIsBad.h"
#include "data/analytics/AnalyticsMock.h"
#include "engine/assets/Assets.h"
#include "engine/audio/Audio.h"
#include "engine/scene/Templates.h"
#include "engine/text/Format.h"
#include "net/Finish.h"
#include "net/backend/BackendClient.h"
#include "net/http/RequestError.h"
#include "net/nimbra/NimbraContext.h"
#include "ui/shell/ILoadingView.h"

namespace Tavrin::Omber {
namespace {

using namespace Engine;
using Tessel::Routine;
using testing::ElementsAre;

struct Story : AppPart {
    explicit Story(App&) {}
    std::vector<std::string> steps;
    int quests = 1;    // that the player goes to before he leaves
    ErrorPtr refusal;  // of a won quest's end
    std::function<void()> back;
};

struct Menus : Component, IMetagameInstaller {
    Routine Resolve(Session& session, Dunmore::IAssetSession&) override {
        Part<Story>().steps.push_back("menus");
        session.Levels->Fight = Part<Story>().quests-- > 0;
        return {};
    }
};

struct Film : Component, GUI::IVideoScreen {
    Routine Play() override {
        Part<Story>().steps.push_back("film");
        Part<Story>().back();
        return {};
    }
    void Skip() override { Part<Story>().steps.push_back("skipped"); }
};

struct Summary : Component, IQuestSummaryInstaller {
    Routine Resolve(Session&, const GameplayArgs& quest, const QuestEndInfo&, Dunmore::IAssetSession&,
                    Tessel::IReturn<QuestSummary::QuestSummaryResult>&) override {
        Story& story = Part<Story>();
        story.steps.push_back("summary of " + quest.RecordId);
        if (story.refusal) co_yield Tessel::Monad::Failed<Tessel::None>(story.refusal);
    }
};

struct Loading : Component, GUI::ILoadingView {
    Routine Enter() override { return {}; }
    Routine Leave() override { return {}; }
    void ShowProgress(float) override {}
};

struct Scenery : IAssetSource {
    std::optional<std::string> Read(std::string_view path) override {
        if (path == "scenes/Metagame.scene.json") return R"([{"name": "Menus", "components": [{"type": "Menus"}]}])";
        if (path == "scenes/summary.scene.json") return R"([{"name": "End", "components": [{"type": "Summary"}]}])";
        if (path == "scenes/QuestLeaveScene.scene.json") {
            return R"([{"name": "Loading", "components": [{"type": "Loading"}]}])";
        }
        if (path == "scenes/Black.scene.json") return R"([{"name": "Film", "components": [{"type": "Film"}]}])";
        return std::nullopt;
    }
};

struct FactoryAssets : NoAssets {
    Story& story;
    explicit FactoryAssets(Story& of) : story(of) {}
    void Release() override { story.steps.push_back("given back"); }
};

struct Views : GUI::IWarningView,
               GUI::ILoadingOverlayView,
               Referable,
               Common::IBackButtonRegister,
               IPublisherLogin,
               GUI::IPublisherFloat {
    Story& story;
    std::string token;
    explicit Views(Story& of) : story(of) {}
    Routine ShowPlainText(std::string text) override {
        story.steps.push_back(text);
        return {};
    }
    void Show() override {}
    void Hide() override {}
    std::weak_ptr<Connection> PushCallBack(std::function<void()> callBack) override {
        story.back = std::move(callBack);
        return {};
    }
    void PopCallBack() override {}
    void ClearStack() override {}
    void Lock() override {}
    void Unlock() override {}
    void SetAccounts(std::shared_ptr<Nimbra::INimbraClient>, std::string) override {}
    void doLogin(std::function<void()>) override {}
    const std::string& mToken() const override { return token; }
    void showFloat() override {}
    void hideFloat() override {}
};

Routine WinQuest(Session& session, const GameplayArgs& quest, Tessel::IReturn<std::optional<QuestEndInfo>>& job) {
    const QuestEndInfo end(LeaveQuestResult::QuestSuccess, {});
    WonQuest::Keep(session, quest, end);
    job.Accept(end);
    co_return;
}

struct SessionLoopTest : testing::Test {
    TestApp app{[](Registry& classes) {
        classes.Add<Menus>();
        classes.Add<Summary>();
        classes.Add<Loading>();
        classes.Add<Film>();
    }};
    Story& story = app.Part<Story>();
    Views views{story};
    std::optional<Device> device;
    Tessel::Executor root;
    std::optional<Session> session;
    Analytics::AnalyticsMock analytics;
    ChapterListFactory::ChapterTable chapters;
    std::string events = R"({"data": {"events": []}, "meta": {}})";
    int status = 200;
    SessionSteps steps{.refreshTips = [](Session&) { return Tessel::Monad::NoneMonad(); },
                       .checkFailedOrders = [](Session&) {},
                       .fightQuest = [this](Session&, const GameplayArgs&,
                                            Tessel::IReturn<std::optional<QuestEndInfo>>& end) -> Routine {
                           story.steps.push_back("quest");
                           end.Accept(QuestEndInfo(LeaveQuestResult::QuestFail, {}));
                           co_return;
                       }};

    SessionLoopTest() {
        AddTemplateFiles(app);
        app.Part<Assets>().AddSource(std::make_shared<Scenery>());
        device.emplace(app, DeviceViews{&views, &views, views, views, views}, root);
        session.emplace(*device);
        session->AssetLoader = std::make_shared<LooseAssetLoader>(app);
        session->Assets = session->AssetLoader->CreateSession();
        app.Part<SingletonIsBad>().AssetSessionForAssetFactory = std::make_shared<FactoryAssets>(story);
        session->Levels = std::make_unique<LevelSelectInfo>(chapters, device->LocalStorage);
        session->Levels->GameplayArgs.Quest = std::make_shared<QuestInfo>();

        app.Http().answer = [this](const HttpRequest& request) -> std::optional<HttpResponse> {
            const std::string& address = request.uri.Text();
            if (address.ends_with("/p/events")) return HttpResponse{status, events};
            if (address.ends_with("/p/store/gashapons")) {
                return HttpResponse{200, R"({"data": {"gashaponPacks": [{"id": "late", "order": 3},
                    {"id": "first", "order": 1}, {"id": "second", "order": 1}]}, "meta": {}})"};
            }
            if (address.ends_with("/p/login"))
                return HttpResponse{200, R"({"data": {"quests": {"1": {}}}, "meta": {}})"};
            if (address.ends_with("/p/quest/leave")) {
                return HttpResponse{200, R"({"data": {"questId": "1"}, "meta": {"result": 1}})"};
            }
            return HttpResponse{200, R"({"data": {}, "meta": {}})"};
        };
        const auto key = std::make_shared<Crypto::KeyHolder>("the key of battles");
        const auto account =
            Nimbra::NimbraTools::CreateClient(app.Http(), app.Clock(), {"https://b.example", "", "", "", key})
                ->WithUser({"token", "", ""});
        Backend::BackendClient client({app.Http(), app.Clock(), Uri("https://a.example"), key, {}});
        session->Login.BackendUser = Finished(app, client.Login(account, 1, analytics)).Result();
    }

    // The error, if any.
    std::string Run() {
        SessionLoop loop(*session, steps);
        const Job run = Tessel::Step([&] { return loop.Run(); });
        return Finished(app, run).Error() ? run->Error()->Text() : "";
    }
};

TEST_F(SessionLoopTest, WhatTheMenusAndAQuestHaveLoadedGoesWithThem) {
    EXPECT_EQ(Run(), "");
    EXPECT_THAT(story.steps, ElementsAre("menus", "given back", "quest", "given back", "menus", "given back"));
}

// Somebody who has paid, and whose dewdrops haven't come, may do nothing but look into the menus.
TEST_F(SessionLoopTest, OpenOrdersAreLookedAfterBeforeAndAfterTheMenus) {
    story.quests = 0;
    steps.checkFailedOrders = [this](Session&) { story.steps.push_back("orders"); };
    EXPECT_EQ(Run(), "");
    EXPECT_THAT(story.steps, ElementsAre("orders", "menus", "orders", "given back"));
}

// Whatever the player has won is his, unless the server won't hear of it.
TEST_F(SessionLoopTest, AWonQuestIsKeptUntilItsEndIsTakenOrOftenRefused) {
    steps.fightQuest = WinQuest;
    QuestInfo quest;
    quest.DisplayItemTypeName = "fourItem";
    session->Levels->GameplayArgs.Quest = std::make_shared<QuestInfo>(quest);
    session->Levels->GameplayArgs.RecordId = "r1";
    const auto logInTimes = [&](int times) {
        int summaries = 0;
        for (; times > 0; --times) {
            story.steps.clear();
            Run();
            summaries += static_cast<int>(std::ranges::count(story.steps, "summary of r1"));
        }
        return summaries;
    };
    for (const auto& [code, attempts] : {std::pair("SESSION_EXPIRED", 3), std::pair("UNKOWN_CLIENT_ERROR", 3),
                                         std::pair("NETWORK_ERROR", 9), std::pair("ANOTHER_QUEST_ENTERED", 1)}) {
        story.quests = 1;
        story.refusal = std::make_shared<Net::RequestException>(std::make_shared<Net::RequestError>(code, ""));
        EXPECT_EQ(logInTimes(9), attempts) << code;
        story.refusal = nullptr;
        story.quests = 0;
        EXPECT_EQ(logInTimes(2), attempts == 9 ? 1 : 0) << code;
        EXPECT_FALSE(WonQuest::Kept(*session));
    }
    // Whoever has changed the file.
    app.Part<Preferences>().SetText("quest.won.", R"({"recordId": "r1", "refusals": 2147483647})");
    story.refusal = Engine::MakeError("NOBODY_KNOWS");
    EXPECT_EQ(logInTimes(2), 1);
}

TEST_F(SessionLoopTest, AFirstQuestIsFollowedByAFilmThatTheBackKeySkips) {
    story.quests = 0;
    auto lesson = std::make_shared<GameplayArgs>();
    lesson->Quest = std::make_shared<QuestInfo>();
    session->Login.TutorialResult.TutorialQuest = lesson;
    steps.fightQuest = WinQuest;
    bool isKept = false;  // for whoever closes the game in the film
    const auto tune = app.Part<Assets>().Load(typeid(AudioClip), "music_ahead",
                                              [] { return std::make_unique<AudioClip>("music_ahead", 20); });
    device->Audio().UpdateMusicVolume(0.25f);
    app.Part<Audio>().Started.Connect([&](const AudioSource& source) {
        story.steps.push_back(Format("{0} at {1}", source.Clip()->Name(), source.Volume()));
        isKept = app.Part<Preferences>().GetText("quest.won.") != "";
    });
    EXPECT_EQ(Run(), "");
    EXPECT_THAT(story.steps,
                ElementsAre("given back", "music_ahead at 0.25", "film", "skipped", "menus", "given back"));
    EXPECT_TRUE(isKept);
    EXPECT_EQ(app.Part<Preferences>().GetText("quest.won."), "");
}

// Somebody new fights before he sees them.
TEST_F(SessionLoopTest, MenusThatWereReadAheadGoWithTheFirstSceneOfAQuest) {
    Finished(app, Tessel::Step([this] { return LoadScenesAhead(*session); }));
    const std::weak_ptr<SceneLoad> menus = session->ScenesAhead.at("Metagame");
    Finished(app, ShowQuestScene(*session, "Black"));
    app.Frames(1);
    EXPECT_TRUE(menus.expired());
}

TEST_F(SessionLoopTest, SummonPacksStandInTheirOrder) {
    story.quests = 0;
    EXPECT_EQ(Run(), "");
    std::vector<std::string> ids;
    for (const GashaponPackInfo& pack : session->Gashapon.Packs()) ids.push_back(pack.Id);
    EXPECT_THAT(ids, ElementsAre("first", "second", "late"));
}

TEST_F(SessionLoopTest, ARefusedRefreshIsToldOnceAndEndsTheSession) {
    status = 400;
    events = R"({"error": "NOBODY_KNOWS"})";
    EXPECT_EQ(Run(), "");
    EXPECT_THAT(story.steps, ElementsAre("Error/NOBODY_KNOWS", "given back"));
}

}  // namespace
}  // namespace Tavrin::Omber
