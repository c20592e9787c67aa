#include <gtest/gtest.h>

#include "app/samples/PageTest.h"
#include "engine/text/Dates.h"
#include "metagame/store/ItemStorePanel.h"
#include "metagame/store/StorePanel.h"
#include "net/backend/IBackendUser.h"
#include "ui/shell/CommonDialogs.h"
#include "ui/shell/FunctionBar.h"
#include "ui/shell/InformPanel.h"
#include "ui/shell/WarningPanels.h"

namespace {

using namespace Tavrin;
using namespace Tavrin::Omber;
using Engine::SceneObject;
using testing::AllOf;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::StartsWith;

const Engine::Ticks kNow = *Engine::ParseDate("2026-03-02 12:00:00");

std::string Goods(const std::string& item, const std::string& currency, const std::string& price, bool inStock = true) {
    return R"({"itemId": ")" + item + R"(", "name": "a thing", "itemCount": 3, "currency": )" + currency +
           R"(, "price": )" + price + R"(, "inStock": )" + (inStock ? "true}" : "false}");
}

struct ItemStoreTest : PageTest {
    SceneObject& shop = stage.Make("pages/store/shop");
    SceneObject& shelf = *shop.FindChild("Shelf");
    GUI::StorePanel& stall = *stage.Make("pages/store").Get<GUI::StorePanel>();
    FunctionBar bar;
    int wishesForMore = 0;
    std::optional<GUI::ItemStorePresenter> presenter;
    Tessel::MonadPtr<Gyre::Block> visit;

    ItemStoreTest() {
        shop.SetActive(false);
        SetDate(kNow);
    }
    void SetDate(Engine::Ticks now) { app.SetUtc(now); }

    static std::string Shelf(const std::string& goods, int refreshCount, int secondsLeft) {
        return R"({"store": {"items": [)" + goods + R"(], "refreshCount": )" + std::to_string(refreshCount) +
               R"(, "expiredAt": )" + std::to_string(Engine::ToUnixSeconds(kNow) + secondsLeft) + "}}";
    }
    void Open(const std::string& goods, GUI::StoreType type = GUI::StoreType::Item) {
        answers["/p/store"] = goods;
        presenter.emplace(
            [this] {
                return std::shared_ptr<GUI::IItemStoreView>(std::shared_ptr<void>(), shop.Get<GUI::ItemStorePanel>());
            },
            stall, bar, stage.Services(), type);
        presenter->OnInsufficientResource.Connect([this](StoreCurrency) { ++wishesForMore; });
        visit = Tessel::Monad::Do<Gyre::Block>([this](auto& leave) { return presenter->Run("", leave); });
        const auto job = stage.Work.Add(visit->Do());
        Run(40);
        isOver = [job] { return job->Finished(); };
        Sent();
    }
    std::function<bool()> isOver;

    // The calls since the last look, with what they asked for.
    std::vector<std::string> Sent() {
        std::vector<std::string> calls;
        auto& requests = app.Http().requests;
        for (; _seen < requests.size(); ++_seen) {
            const std::string uri = requests[_seen].uri.Text();
            calls.push_back(uri.substr(uri.find("/p/")) + " " + requests[_seen].body.value_or(""));
        }
        return calls;
    }
    // "price count" of each place that holds something; * is sold.
    std::vector<std::string> Places() {
        std::vector<std::string> places;
        for (const char* name : {"First", "Second", "Third", "Fourth", "Fifth", "Sixth", "Seventh", "Eighth"}) {
            const SceneObject& place = *shelf.FindChild(name);
            if (!place.IsActiveSelf()) continue;
            const bool isSold = place.FindChild("SoldOut")->IsActiveSelf();
            places.push_back(Text(place, "Price/Text") + " " + Text(place, "Count") + (isSold ? " *" : ""));
        }
        return places;
    }
    SceneObject& Dialog(const char* name) { return *stage.Services().dialogs->Object().FindChild(name); }
    void Say(const char* answer, const char* question = "Questions/Question") {
        Press(Dialog(question), (std::string("Window/Buttons/") + answer).c_str());
        Run(30);
    }
    std::string Warning() {
        const SceneObject& warning = stage.Services().dialogs->warning->Object();
        return warning.IsActive() ? Text(warning, "Question/Window/Place/Text/Text") : "";
    }

private:
    std::size_t _seen = 0;
};

const std::string kCheap = Goods("110", "0", "900"), kSold = Goods("108", "0", "180", false),
                  kDear = Goods("111", "0", "99999999"), kRings = Goods("115", "1", "99999999");

TEST_F(ItemStoreTest, ShowsTheShelfAndItsTime) {
    Open(Shelf(kCheap + "," + kSold + "," + Goods("nothing", "0", "5") + "," + Goods("109", "3", "7"), 0, 3723));
    EXPECT_THAT(Places(), ElementsAre("900 x3", "180 x3 *", "7 x3"));
    EXPECT_THAT(Text(shelf, "NewGoods/Text"), HasSubstr("01:02:0"));
    for (const char* place : {"Second", "Fourth"}) EXPECT_FALSE(Part<Engine::Button>(shelf, place).IsInteractable());
    EXPECT_TRUE(stage.Services().storage.HasReadItemStore());
    EXPECT_TRUE(bar.hasStoreTip) << "the other shops weren't seen";

    presenter->Interrupt("");
    Run(5);
    EXPECT_TRUE(isOver());
    EXPECT_TRUE(visit->Result());
}

TEST_F(ItemStoreTest, TestersHaveButtonsForMoneyThatNobodySees) {
    Open(Shelf(kCheap, 0, 3600));
    std::vector<StoreCurrency> wanted;
    shop.Get<GUI::IItemStoreView>()->OnCheat.Connect([&](StoreCurrency what) { wanted.push_back(what); });
    EXPECT_FALSE(shelf.FindChild("Testers")->IsActive());
    shelf.FindChild("Testers")->SetActive(true);
    for (const char* button : {"Testers/Gem", "Testers/Coin", "Testers/Ring"}) Press(shelf, button);
    EXPECT_THAT(wanted, ElementsAre(StoreCurrency::Gem, StoreCurrency::Coin, StoreCurrency::Ring));
}

TEST_F(ItemStoreTest, AQuestionComesBeforeAPurchase) {
    Open(Shelf(kSold + "," + kCheap, 0, 3600));
    Press(shelf, "Second");
    Say("No");
    EXPECT_THAT(Sent(), IsEmpty());

    const std::string after = Shelf(kSold + "," + Goods("110", "0", "900", false), 0, 3600);
    answers["/p/store/buy"] =
        R"({"coin": 5, "heroes": {}, "items": {}, "deltaItems": {}, "isTreasure": false, )" + after.substr(1);
    Press(shelf, "Second");
    Press(shelf, "Refresh");  // void
    Say("Yes");
    EXPECT_THAT(Sent(), ElementsAre(AllOf(HasSubstr("/p/store/buy"), HasSubstr(R"("shelfNo":1)"),
                                          HasSubstr(R"("storeType":"item")"))));
    EXPECT_EQ(Text(Dialog("Hints/Hint"), "Place/Bought/Name"), "Overtime Honey");
    EXPECT_THAT(Places(), ElementsAre("180 x3 *", "900 x3 *"));
    EXPECT_EQ(stage.Services().user.Player().Coin(), 5);
}

TEST_F(ItemStoreTest, AShelfThatRunsOutWhileTheQuestionIsOpenSellsNothing) {
    Open(Shelf(kCheap, 0, 60));
    Press(shelf, "First");
    SetDate(kNow + 60 * Engine::kTicksPerSecond);
    answers["/p/store"] = Shelf(kSold, 0, 7200);
    Run(30);
    EXPECT_THAT(Sent(), IsEmpty()) << "the shelf was changed behind the question";
    EXPECT_THAT(Text(shelf, "NewGoods/Text"), HasSubstr("00:00:00"));
    Say("Yes");
    EXPECT_THAT(Warning(), HasSubstr("shelf")) << "he isn't told";
    EXPECT_THAT(Sent(), IsEmpty());
    Press(Dialog("Warnings/Warning"), "Question/Window/Buttons/Yes");
    Run(30);
    EXPECT_THAT(Sent(), ElementsAre(HasSubstr("/p/store ")));
    EXPECT_THAT(Places(), ElementsAre("180 x3 *"));
    Run(30);
    EXPECT_THAT(Sent(), IsEmpty());
}

TEST_F(ItemStoreTest, AShelfThatIsOverForTheServerOnlyIsChanged) {
    Open(Shelf(kCheap, 0, 1));
    answers["/p/store/buy"] = "BUY_ITEM_EXPIRED";
    answers["/p/store"] = Shelf(kSold, 0, 7200);
    Press(shelf, "First");
    Say("Yes");
    Press(Dialog("Warnings/Warning"), "Question/Window/Buttons/Yes");
    Run(30);
    EXPECT_THAT(Places(), ElementsAre("180 x3 *"));
    EXPECT_FALSE(isOver());
}

// The server's clock is behind: what it sends is over already.
TEST_F(ItemStoreTest, AnOldShelfIsAskedForOnceInTenSeconds) {
    Open(Shelf(kCheap, 0, -5));
    Run(60);
    EXPECT_THAT(Sent(), IsEmpty());
    SetDate(kNow + 10 * Engine::kTicksPerSecond);
    Run(60);
    EXPECT_EQ(Sent().size(), 1u);
}

TEST_F(ItemStoreTest, WhoeverHasTooLittleIsShownWhereThereIsMore) {
    Open(Shelf(kDear + "," + kRings + "," + Goods("109", "0", "0"), 0, 3600));
    const auto price = [this] { return Text(Dialog("Questions/Question"), "Window/Place/Buy/Price"); };
    Press(shelf, "Third");
    EXPECT_THAT(price(), StartsWith("0 "));
    Say("No");
    Press(shelf, "First");
    EXPECT_THAT(price(), StartsWith("<color=#B3261F>99999999</color> "));
    Say("Yes");
    Say("Yes", "Questions/SmallQuestion");
    EXPECT_EQ(wishesForMore, 1);
    Press(shelf, "Second");
    Say("Yes");
    Say("Yes", "Questions/SmallQuestion");
    EXPECT_EQ(wishesForMore, 1) << "nobody sells rings";
    EXPECT_THAT(Sent(), IsEmpty());
}

TEST_F(ItemStoreTest, NewGoodsCostMoreEachTime) {
    const struct {
        GUI::StoreType type;
        int count;
        const char *price, *timesLeft;
    } cases[] = {{GUI::StoreType::Item, 0, ": 0 ", "5"},
                 {GUI::StoreType::Item, 4, ": 10000 ", "1"},
                 {GUI::StoreType::Soul, 0, ": 10 ", "5"},
                 {GUI::StoreType::Soul, 4, ": 200 ", "1"}};
    for (const auto& [type, count, price, timesLeft] : cases) {
        Open(Shelf(kCheap, count, 3600), type);
        Press(shelf, "Refresh");
        const std::string question = Text(Dialog("Questions/SmallQuestion"), "Window/Place/Refresh/Board/Text");
        EXPECT_THAT(question, AllOf(HasSubstr(price), HasSubstr(std::string(">") + timesLeft + "<"))) << count;
        answers["/p/store/refresh"] = R"({"coin": 50000, "gem": 3000, )" + Shelf(kSold, count + 1, 3600).substr(1);
        Say("Yes", "Questions/SmallQuestion");
        EXPECT_THAT(Sent(), ElementsAre(AllOf(HasSubstr("/p/store/refresh"), HasSubstr(R"("coin":0)"))));
        EXPECT_THAT(Places(), ElementsAre("180 x3 *"));
        presenter->Interrupt("");
        Run(5);
        stage.Work.Add(visit->Result()());
        Run(40);
    }
    Open(Shelf(kCheap, 5, 3600));
    Press(shelf, "Refresh");
    Run(20);
    EXPECT_TRUE(stage.Services().dialogs->informPanelSmall->IsShown());
    EXPECT_THAT(Sent(), IsEmpty());
}

TEST_F(ItemStoreTest, APriceThatIsNoNumberEndsTheVisit) {
    Open(Shelf(Goods("110", "0", "\"much\""), 0, 3600));
    for (int i = 0; i < 3; ++i) {
        EXPECT_NE(Warning(), "");
        Press(Dialog("Warnings/Warning"), "Question/Window/Buttons/Yes");
        Run(30);
    }
    EXPECT_TRUE(isOver());
    EXPECT_THAT(Places(), IsEmpty());
    EXPECT_FALSE(shelf.FindChild("NewGoods/Text")->IsActiveSelf());
    Open(Shelf(kCheap, 0, 3600));
    EXPECT_THAT(Places(), ElementsAre("900 x3")) << "the next one begins anew";
}

// ---- The stall -----------------------------------------------------------------------------------------------------

struct Shop : GUI::IItemStorePresenter {
    int visits = 0;
    Gyre::CommandQueue queue;
    Tessel::Routine Run(std::string, Tessel::IReturn<Gyre::Block>& ret) override {
        ++visits;
        queue.Clear();
        co_yield queue.Start();
        ret.Accept([] { return Tessel::Routine(); });
    }
    void Interrupt(std::string) override { queue.Stop(); }
};

TEST_F(ItemStoreTest, AnEventShopThatHasClosedGivesWayToTheItems) {
    Shop items, souls, gems, event;
    GUI::StorePresenter store(stall, stage.Services(), items, souls, gems, event);
    const auto come = [&] {
        visit = Tessel::Monad::Do<Gyre::Block>([&](auto& leave) { return store.Run("", leave); });
        stage.Work.Add(visit->Do());
        Run(40);
    };
    const auto go = [&] {
        store.Interrupt("");
        Run(10);
        stage.Work.Add(visit->Result()());
        Run(40);
    };
    const SceneObject& sign = *stall.Object().FindChild("Signs/Row/Event");
    answers["/p/events"] = R"({"events": [{"category": "Store", "value": "event"}]})";
    come();
    EXPECT_TRUE(sign.IsActiveSelf());
    Press(stall.Object(), "Signs/Row/Event");
    Run(10);
    EXPECT_EQ(event.visits, 1);
    go();

    answers["/p/events"] = R"({"events": []})";
    come();
    EXPECT_FALSE(sign.IsActiveSelf());
    store.Select(3);  // a banner still leads there
    Run(10);
    EXPECT_EQ(event.visits, 1);
    EXPECT_EQ(items.visits, 2);
    items.OnInsufficientResource.Raise(StoreCurrency::Coin);
    Run(10);
    EXPECT_EQ(souls.visits, 1);
    souls.OnInsufficientResource.Raise(StoreCurrency::Gem);
    Run(10);
    EXPECT_EQ(gems.visits, 1);
    go();

    // Open again, and then nobody says whether it is.
    answers["/p/events"] = R"({"events": [{"category": "Store", "value": "event"}]})";
    store.Select(3);
    come();
    EXPECT_EQ(event.visits, 2);
    event.OnInsufficientResource.Raise(StoreCurrency::Coin);
    Run(10);
    EXPECT_EQ(gems.visits, 2);
    store.Select(3);
    Run(10);
    go();
    answers.erase("/p/events");
    come();
    EXPECT_FALSE(sign.IsActiveSelf());
    EXPECT_EQ(event.visits, 3);
    EXPECT_EQ(items.visits, 3);
    items.OnInsufficientResource.Raise(StoreCurrency::Gem);
    Run(10);
    EXPECT_EQ(gems.visits, 3);
    go();

    // Away again before the shops have opened: nobody waits for the answer.
    app.Http().frames = 200;
    visit = Tessel::Monad::Do<Gyre::Block>([&](auto& leave) { return store.Run("", leave); });
    stage.Work.Add(visit->Do());
    stage.Work.Resume(0);
    store.Interrupt("");
    Run(60);
    EXPECT_TRUE(visit->Result());
    EXPECT_EQ(items.visits, 3);
}

}  // namespace
