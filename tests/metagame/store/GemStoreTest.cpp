#include "FullDisk.h"
#include "metagame/store/GemStorePanel.h"
#include "metagame/store/GemStorePresenter.h"
#include "metagame/store/Shop.h"
#include "ui/shell/CommonDialogs.h"
#include "ui/shell/FunctionBar.h"
#include "ui/shell/WarningPanels.h"

using namespace Tavrin::Omber;
using testing::AllOf;
using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::Not;

namespace {

struct GemStoreTest : Shop {
    FunctionBar bar;
    Engine::SceneObject& page = stage.Make("pages/store/gems");
    std::optional<GUI::GemStorePresenter> presenter;
    Tavrin::Tessel::MonadPtr<Tavrin::Gyre::Block> visit;

    void Open() {
        LogIn();
        presenter.emplace(*page.Get<GUI::GemStorePanel>(), bar, stage.Services(), purchaser);
        visit =
            Tavrin::Tessel::Monad::Do<Tavrin::Gyre::Block>([this](auto& leave) { return presenter->Run("", leave); });
        Work(visit->Do());
        Wait(1);
        Asked();
    }
    // "name price" of each place that is taken, with * for what was never bought and the days of a month card.
    std::vector<std::string> Shelves() {
        std::vector<std::string> shelves;
        for (const char* place : {"Thimble", "Teacup", "Jug", "Bucket", "Bathtub", "Pond", "Card"}) {
            const Engine::SceneObject& bag = *page.FindChild(place);
            if (!bag.IsActive()) continue;
            std::string line = Text(bag, "ItemName") + ", " + Text(bag, "Price/Text");
            if (bag.FindChild("LimitedOfferFlag")->IsActive()) line += " *";
            if (const auto* days = bag.FindChild("LeftDays"); days && days->IsActive())
                line += " " + Text(bag, "LeftDays/Text");
            shelves.push_back(line);
        }
        return shelves;
    }
    void Want(const char* place) {
        Press(page, place);
        Wait(0.5f);
    }
    void Say(const char* answer) {
        Press(stage.Services().dialogs->Object(), (std::string("Questions/Question/Window/Buttons/") + answer).c_str());
        Wait(1);
    }
    void Buy(const char* place) {
        Want(place);
        Say("Yes");
    }
};

TEST_F(GemStoreTest, ShowsWhatItKnowsThePriceOf) {
    Open();
    EXPECT_THAT(Shelves(),
                ElementsAre("60 in a thimble, ￥6", "Your first 180, ￥18.50 *", "A Month of Mornings, ￥30"));
    EXPECT_TRUE(stage.Services().storage.HasReadGemStore());
    EXPECT_TRUE(bar.hasStoreTip) << "the other shops weren't seen";
}

TEST_F(GemStoreTest, AListThatIsRefusedLeavesAWordOnTheShelves) {
    bodies["/iap/list"] = "NOBODY_KNOWS";
    Open();
    EXPECT_FALSE(page.FindChild("Empty")->IsActive());
    Press(stage.Services().dialogs->Object(), "Warnings/Warning/Question/Window/Buttons/Yes");
    Wait(1);
    EXPECT_TRUE(page.FindChild("Empty")->IsActive());
    EXPECT_THAT(Shelves(), IsEmpty());
}

TEST_F(GemStoreTest, AnOrderIsKeptBeforeTheWindowOpensAndGoesWhenItIsCredited) {
    Open();
    Want("Thimble");
    Say("No");
    EXPECT_THAT(Asked(), IsEmpty());
    Buy("Thimble");
    EXPECT_THAT(activity.calls,
                Contains(AllOf(HasSubstr("doPay 600 dew_60 order-1 "), HasSubstr(" http://pay/notify/channel/zento"))));
    EXPECT_EQ(Pending(), "order-1 ");
    EXPECT_THAT(Engine::Files::Read(app.DataPath() + "/preferences.json"), HasSubstr("order-1"));

    // Another purchase begins before the first one is looked after.
    sdk.onSDKMainPaySuccess();
    Buy("Thimble");
    EXPECT_EQ(Pending(), "order-1 order-2 ");
    Asked();
    Wait(3);
    EXPECT_THAT(Asked(), ElementsAre("/purchase dew_60 order-1", "/iap/buy", "/iap/list"));
    EXPECT_EQ(Pending(), "order-2 ");
    EXPECT_EQ(stage.Services().user.Player().Gem(), 5000);
    sdk.onSDKMainPaySuccess();
    sdk.onSDKMainPaySuccess();  // twice
    Wait(4);
    EXPECT_THAT(Asked(), ElementsAre("/purchase dew_60 order-2", "/iap/buy", "/iap/list"));
    EXPECT_EQ(Pending(), "");
}

TEST_F(GemStoreTest, WhoeverHasPaidIsToldSoWhateverIsWrong) {
    Open();
    Engine::SceneObject& warning = *stage.Services().dialogs->warning->Object().FindChild("Question");
    const auto pay = [&] {
        Buy("Thimble");
        sdk.onSDKMainPaySuccess();
        Wait(4);
    };
    // The publisher's service may hear of a payment later than he does.
    for (const auto& [step, error] : {std::pair("/purchase", "ORDER_UNPAID"), {"/iap/buy", "PACKAGE_LIMIT_EXCEED"}}) {
        const std::string good = std::exchange(bodies[step], error);
        pay();
        ASSERT_TRUE(warning.IsActive()) << step;
        EXPECT_FALSE(stage.Services().dialogs->Object().FindChild("Loading/Waiting")->IsActive()) << step;
        EXPECT_THAT(Text(warning, "Window/Place/Text/Text"), HasSubstr("You have paid"));
        Press(warning, "Window/Buttons/Yes");
        Wait(1);
        bodies[step] = good;
    }
    EXPECT_EQ(Pending(), "order-1 order-2 ");
}

TEST_F(GemStoreTest, WithoutAnOrderNobodyPays) {
    Open();
    const auto refuse = [&](const std::string& why) {
        activity.calls.clear();
        Want("Thimble");
        Say("Yes");
        EXPECT_THAT(activity.calls, Not(Contains(HasSubstr("doPay")))) << why;
        EXPECT_EQ(Pending(), "") << why;
        EXPECT_TRUE(stage.Services().dialogs->warning->Object().IsActive()) << why;
        Press(stage.Services().dialogs->Object(), "Warnings/Warning/Question/Window/Buttons/Yes");
        Wait(1);
    };
    sdk.userLogout.Connect([] {});
    sdk.backToLogin("");
    bodies.erase("/oauth/user/me");
    bodies["/client/login"] = R"({"errno": 200, "data": {"token": "another"}})";
    LogIn();
    refuse("nobody knows who he is");
    bodies["/oauth/user/me"] = R"({"data": {"id": "me"}})";
    bodies["/order"] = "PRICE_CHANGED";
    refuse("refused");
    bodies["/order"] = R"({"errno": 500})";
    refuse("without an id");
    bodies.erase("/order");
    {
        const FullDisk full;
        refuse("can't be kept");
    }
    EXPECT_FALSE(visit->Result());
    bodies["/order"] = "SESSION_EXPIRED";
    refuse("has to log in again");
    EXPECT_TRUE(visit->Result()) << "which he does elsewhere";
}

TEST_F(GemStoreTest, APaymentThatEndsAfterTheVisitIsStillRedeemed) {
    Open();
    Buy("Jug");  // where the month card stands among so few
    presenter->Interrupt("");
    Wait(0.5f);
    ASSERT_FALSE(visit->Error());
    Work(visit->Result()());
    presenter.reset();
    Asked();
    sdk.onSDKMainPaySuccess();
    Wait(4);
    EXPECT_THAT(Asked(), ElementsAre("/purchase dew_month order-1", "/iap/buy"));
    EXPECT_EQ(Pending(), "");
}

}  // namespace
