#include <gtest/gtest.h>

#include "app/Content.h"
#include "async/executors/Executor.h"
#include "data/player/Player.h"
#include "engine/testing/TestApp.h"
#include "quest/summary/QuestSummaryPresenter.h"
#include "ui/common/BackButtonIntermediate.h"
#include "ui/common/GameAudio.h"
#include "ui/common/IAudioManagerPresenter.h"

namespace {

using namespace Tavrin;
using namespace Tavrin::Omber;
using namespace Tavrin::Omber::QuestSummary;
using Common::Audio::MusicType;
using Tessel::NextFrame;
using Tessel::Routine;
using testing::ElementsAre;

struct View : QuestSummaryView {
    PlayerSummaryViewData player;
    HeroRow heroes;
    QuestReward reward;
    std::string seen;

    void DisplayData(const PlayerSummaryViewData& playerData, const PlayerSummaryViewData::ExpTable&,
                     const HeroRow& row, const QuestReward& gained) override {
        player = playerData;
        heroes = row;
        reward = gained;
        seen += "data ";
    }
    Routine Enter() override {
        for (int i = 0; i < 5; ++i) co_yield NextFrame;
        seen += "entered ";
    }
    Routine Leave() override {
        seen += "left";
        return {};
    }
    void ScrollngUpdate() override {}
};

struct Warning : GUI::IWarningView {
    std::string seen;
    Routine ShowPlainText(std::string) override {
        seen += "! ";
        return {};
    }
};

struct SummaryTest : testing::Test {
    using Answer = QuestSummaryPresenter::LeaveQuestAnswer;

    Engine::TestApp app;
    View view;
    Warning warning;
    PlayerState state;
    std::unique_ptr<Player> player;
    HeroTable heroes;
    PlayerSummaryViewData::ExpTable levels{{1, 0}, {2, 40}, {3, 100}};
    Engine::OrderedMap<std::string, AvatarData> avatars{{"hat", {.Id = "hat", .Asset = "h0001s3"}}};
    Common::BackButtonIntermediate back{app.Input()};
    Answer answer;
    std::vector<Engine::ErrorPtr> failures;  // come before the answer
    int sent = 0;
    std::unique_ptr<QuestSummaryPresenter> presenter;
    Tessel::MonadPtr<QuestSummaryResult> result;
    Tessel::Executor executor;

    SummaryTest() {
        state.Level = 1;
        state.Exp = 10;
        state.AvatarId = "hat";
        HeroData tansy{.Id = "17", .Model = "h0001"};
        for (int level = 1; level <= 3; ++level) tansy.Levels.Add(level, {.Exp = 100 * (level - 1)});
        heroes.Add("17", tansy);

        state.MyQuests.Add("supper", QuestEntity("supper"));
        answer.Data.QuestId = "supper";
        answer.Data.Items.emplace();
        answer.Data.UpdatedQuests.emplace();
        answer.Data.MyHeroFlags.assign(4, 1);
        answer.Data.Level = 2;
        answer.Data.Exp = 55;
        answer.Data.Heroes.emplace();
        for (const char* id : {"17", "", "404"}) {
            answer.Meta.OldHeroes.Set(id, std::make_shared<HeroEntity>(id, 1, 50, 1, 0));
            answer.Data.Heroes->push_back(std::make_shared<HeroEntity>(id, 2, 150, 1, 0));
        }
        answer.Data.Heroes->push_back(nullptr);
        answer.Data.CurrentTeam = {HeroForInspect::CreateByPlayerHero(answer.Data.Heroes->front(), "no such set")};
    }

    Tessel::MonadPtr<Answer> Leave() {
        if (sent < static_cast<int>(failures.size())) return Tessel::Monad::Failed<Answer>(failures[sent++]);
        ++sent;
        player->Accept(answer.Data, answer.Meta);
        return Tessel::Monad::Of(answer);
    }
    void Begin(QuestSubTitle kind = QuestSubTitle::Battle) {
        player = std::make_unique<Player>(state);
        presenter = std::make_unique<QuestSummaryPresenter>(
            QuestSummaryPresenter::Services{.view = view,
                                            .player = *player,
                                            .heroTable = heroes,
                                            .playerExpTable = levels,
                                            .avatarTable = avatars,
                                            .audioPresenter = Audio(),
                                            .backButtonRegister = back,
                                            .sending = {.overlay = {}, .warning = &warning}},
            [this] { return Leave(); }, kind);
        result = Tessel::Monad::Do<QuestSummaryResult>([this](auto& ret) { return presenter->Run(ret); });
        executor.Add(result->Do());
        executor.Add(back.CheckBackButtonState());
    }
    Common::Audio::IAudioManagerPresenter& Audio() { return app.Part<Common::Audio::GameAudio>().Presenter(); }
    void Run(int frames) {
        for (int i = 0; i < frames; ++i) {
            app.Frames(1);
            executor.Resume(1 / 60.0f);
        }
    }
};

TEST_F(SummaryTest, TellsWhatTheQuestHasBrought) {
    answer.Data.Reward.DropItems = {{"bun", 2}};
    answer.Meta.DeltaGem = 5;
    answer.Meta.NewUnlockRegion = 2;
    Begin();
    Run(3);
    view.OnLeaveButtonClicked.Raise();
    Run(10);
    EXPECT_EQ(view.seen, "data entered ") << "a press while it still comes in counts for nothing";
    EXPECT_THAT(view.reward.DropItems, ElementsAre(ItemEntity("bun", 2), ItemEntity("1003", 5)));

    EXPECT_EQ(view.player.PortraitKey, "h0001s3");
    EXPECT_DOUBLE_EQ(view.player.OldLevelProgress, 1.25);
    EXPECT_DOUBLE_EQ(view.player.NewLevelProgress, 2.25);
    EXPECT_EQ(view.player.TotalExp, 45);
    ASSERT_TRUE(view.heroes[0]);
    EXPECT_DOUBLE_EQ(view.heroes[0]->OldLevelProgress, 1.5);
    EXPECT_DOUBLE_EQ(view.heroes[0]->NewLevelProgress, 2.5);
    EXPECT_EQ(view.heroes[0]->SpriteKey, "h0001s3_figure") << "in the clothes of her rank";
    for (int i = 1; i < 4; ++i) EXPECT_FALSE(view.heroes[i]) << "nobody sits on chair " << i;

    app.Press(Engine::InputKey::Back);
    Run(3);
    EXPECT_EQ(view.seen, "data entered left");
    EXPECT_EQ(result->Result().NewUnlockRegion, 2);
}

TEST_F(SummaryTest, AGuestIsNotTheOneAtHome) {
    state.MyHeroes.Set("17", std::make_shared<HeroEntity>("17", 8, 700, 3, 0));
    for (const bool isOwn : {true, false}) {
        answer.Data.MyHeroFlags[0] = isOwn;
        Begin();
        Run(3);
        EXPECT_EQ(view.heroes[0]->IsMyHero, isOwn);
        executor.Clear();
    }
}

TEST_F(SummaryTest, AWinIsSentUntilTheServerHasIt) {
    const auto lost = std::make_shared<Net::RequestException>(Net::RequestError::NetworkError());
    failures = {lost, lost};
    Begin();
    Run(6);
    EXPECT_EQ(sent, 3);
    EXPECT_EQ(warning.seen, "! ! ");
    EXPECT_EQ(view.seen, "data ");
}

TEST_F(SummaryTest, NothingIsShownOfAWinThatIsRefused) {
    failures = {Engine::MakeError("INVALID_ARGUMENT")};
    Begin();
    Run(6);
    EXPECT_EQ(executor.Count(), 1) << "the summary has ended";
    EXPECT_EQ(warning.seen, "! ");
    EXPECT_EQ(view.seen, "");
}

TEST_F(SummaryTest, TheMusicEndsWithIt) {
    OpenContent(app, "content", "build/content");
    const auto isPlaying = [&] { return Audio().IsPlaying(MusicType::Main); };
    Begin(QuestSubTitle::Story);
    Run(3);
    EXPECT_FALSE(isPlaying()) << "a story ends quietly";

    executor.Clear();
    Begin(QuestSubTitle::Challenge);
    Run(10);
    EXPECT_TRUE(isPlaying());
    view.OnLeaveButtonClicked.Raise();
    Run(8 * 60);
    EXPECT_FALSE(isPlaying()) << "the second piece doesn't come either";
}

}  // namespace
