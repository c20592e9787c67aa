#include <gtest/gtest.h>

#include "battle/view/phase/Dialogs.h"
#include "battle/view/phase/Field.h"
#include "battle/view/phase/GamePlayCheckContent.h"
#include "engine/text/Localization.h"
#include "engine/ui/Button.h"
#include "ui/common/BackButtonIntermediate.h"
#include "ui/shell/CheckPanel.h"
#include "ui/shell/InformPanel.h"

namespace GamePlay {
namespace {

using Tavrin::Omber::LeaveQuestResult;

struct ReviveTest : testing::Test, Field {
    ReviveTest() {
        auto texts = std::make_unique<LocalizationSource>();
        texts->languages = {"English"};
        texts->terms = {{"gameover", {"It is over."}}, {"gameoverRevive", {"{gem} {[currency]}, {reviveCount} left"}}};
        app.Part<Localization>().AddSource(AssetRef<LocalizationSource>(std::move(texts)));
        app.Load(kDialogs)->SetParent(&bar.Object());
        bar.CheckPanelSmall()->Initialize(backButton, nullptr);
        Add("thief", friends);
        Add("fox", enemies);
        Add("fox", enemies);
        Begin();
        for (int i = 0; i < 5; ++i) battle.Player().EnqueueFriendAction({StoneType::Black, 1});
    }
    std::string UntilAsked() {
        Until([&] { return bar.CheckPanelSmall()->IsShown() || bar.InformPanel()->IsShown(); });
        return bar.GamePlayCheckPanelContent()->Get<Label>()->Text();
    }

    Tavrin::Omber::Common::BackButtonIntermediate backButton{app.Input()};
};

TEST_F(ReviveTest, TellsThatItIsOver) {
    EXPECT_EQ(UntilAsked(), "It is over.");
    Frames(60);
    EXPECT_FALSE(IsOver()) << "until it was read";
    bar.InformPanel()->yesButton->Click();
    Until([&] { return IsOver(); });
    EXPECT_EQ(data->BattleResult, LeaveQuestResult::QuestFail);
}

TEST_F(ReviveTest, WaitsForTheAnswerToWhatIsAskedAlready) {
    CheckPanel& question = *bar.CheckPanelSmall();
    bar.GamePlayCheckPanelContent()->SetContent("Turn back?");
    Tavrin::Tessel::Executor asking;
    asking.Add(question.Confirm(bar.GamePlayCheckPanelContent()));
    asking.Resume(0);
    Until([&] { return dynamic_cast<Body&>(*friends[0]).isFallen; });
    Frames(120);
    EXPECT_EQ(UntilAsked(), "Turn back?");
    EXPECT_FALSE(bar.InformPanel()->IsShown());
    question.noButton->Click();
    asking.Resume(0);
    EXPECT_EQ(UntilAsked(), "It is over.");
}

TEST_F(ReviveTest, OffersToGetUpAsLongAsThereAreTimesLeft) {
    data->MaxReviveTimes = 2;
    gems = 10;
    EXPECT_EQ(UntilAsked(), "10 :gem:, 2 left");
    film.clear();
    bar.CheckPanelSmall()->yesButton->Click();
    EXPECT_EQ(Until([&] { return bar.isOpen; }), "thief rises; open; ");
    EXPECT_EQ(data->ReviveCount, 1);

    for (int i = 0; i < 5; ++i) battle.Player().EnqueueFriendAction({StoneType::Black, 1});
    EXPECT_EQ(UntilAsked(), "20 :gem:, 1 left");
    EXPECT_FALSE(bar.CheckPanelSmall()->yesButton->IsInteractable()) << "too dear";
    bar.CheckPanelSmall()->noButton->Click();
    Until([&] { return IsOver(); });
    EXPECT_EQ(data->BattleResult, LeaveQuestResult::QuestFail);
}

}  // namespace
}  // namespace GamePlay
