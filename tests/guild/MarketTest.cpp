#include <gtest/gtest.h>

#include "app/samples/PageTest.h"
#include "engine/data/Json.h"
#include "engine/text/Dates.h"
#include "guild/store/GuildStorePanel.h"
#include "guild/store/GuildStorePresenter.h"
#include "ui/shell/CommonDialogs.h"
#include "ui/shell/WarningPanels.h"

namespace {

using namespace Tavrin;
using namespace Tavrin::Omber;
using namespace Tavrin::Omber::GUI::Guild;
using Engine::SceneObject;
using testing::ElementsAre;
using testing::HasSubstr;

const Engine::Ticks kNow = *Engine::ParseDate("2026-03-02 12:00:00");

struct MarketTest : PageTest {
    struct Sign : Engine::Referable, GUI::ILoadingOverlayView {
        int timesShown = 0;
        void Show() override { ++timesShown; }
        void Hide() override {}
    } corner;
    SceneObject& market = stage.Make("pages/guild/market");
    SceneObject& cart = *market.FindChild("Page/Cart");
    const GuildModelParams params = GuildModelParams::CreateRemote(stage.Services().user);
    GuildStorePresenter presenter{
        [this] { return std::shared_ptr<IGuildStoreView>(std::shared_ptr<void>(), market.Get<GuildStorePanel>()); },
        stage.Services(), params, &corner};
    Tessel::MonadPtr<Gyre::Block> visit;
    std::string told;  // the shelves whose state was told

    MarketTest() {
        app.SetUtc(kNow);
        answers["/guild/status"] = R"({"guildID": "second"})";
        answers["/guild/member"] = "{}";
        presenter.StoreItemStatusChanged.Connect(
            [this](const GuildItemData& item) { told += std::to_string(item.ShelfNo); });
    }
    static std::string Goods(int shelf, const std::string& item, int price, bool isInStock = true,
                             bool isAvailable = true) {
        return Engine::Json(Engine::Json::Object{{"shelfNo", shelf},
                                                 {"itemId", item},
                                                 {"itemCount", 3},
                                                 {"price", price},
                                                 {"inStock", isInStock},
                                                 {"isAvailable", isAvailable}})
            .ToText();
    }
    static std::string Store(const std::string& goods, int secondsLeft = 3723) {
        return R"({"store": {"items": [)" + goods + R"(], "expiredAt": )" +
               std::to_string(Engine::ToUnixSeconds(kNow) + secondsLeft) + "}}";
    }
    void Open(const std::string& store) {
        answers["/p/store"] = store;
        visit = Tessel::Monad::Do<Gyre::Block>([this](auto& leave) { return presenter.Run("", leave); });
        stage.Work.Add(visit->Do());
        Run(60);
        Sent();
    }
    // What was asked of the store since the last look.
    std::vector<std::string> Sent() {
        std::vector<std::string> calls;
        auto& requests = app.Http().requests;
        for (; _seen < requests.size(); ++_seen) {
            const std::string uri = requests[_seen].uri.Text();
            if (uri.find("/p/") == std::string::npos) continue;
            calls.push_back(uri.substr(uri.find("/p/")) + " " + requests[_seen].body.value_or(""));
        }
        return calls;
    }
    // What each place shows instead of goods and price: its level, "sold", "free"; or the price.
    std::vector<std::string> Places() {
        std::vector<std::string> places;
        for (const char* name : {"First", "Second", "Third", "Fourth", "Fifth", "Sixth"}) {
            const SceneObject& place = *cart.FindChild(name);
            if (!place.IsActiveSelf()) continue;
            places.push_back(place.FindChild("Closed")->IsActive()    ? Text(place, "Closed/Level/Text")
                             : place.FindChild("SoldOut")->IsActive() ? "sold"
                             : place.FindChild("Free")->IsActive()    ? "free"
                                                                      : Text(place, "Price/Text"));
        }
        return places;
    }
    SceneObject& Dialog(const char* name) { return *stage.Services().dialogs->Object().FindChild(name); }
    void Say(const char* answer) {
        Press(Dialog("Questions/Question"), (std::string("Window/Buttons/") + answer).c_str());
        Run(30);
    }
    // Reads it.
    std::string Warning() {
        const SceneObject& warning = stage.Services().dialogs->warning->Object();
        const char* const place = "Question/Window/Place/Text/Text";
        if (!warning.IsActive() || !warning.FindChild(place)) return "";
        const std::string text = Text(warning, place);
        Press(Dialog("Warnings/Warning"), "Question/Window/Buttons/Yes");
        Run(30);
        return text;
    }

private:
    std::size_t _seen = 0;
};

// Whatever order the server sends: the place buys what lies there.
TEST_F(MarketTest, SellsWhatIsShown) {
    Open(Store(Goods(4, "109", 35, true, false) + "," + Goods(2, "108", 99999999) + "," + Goods(0, "118", 0) + "," +
               Goods(1, "113", 8, false) + "," + Goods(5, "nothing", 50)));
    EXPECT_THAT(Places(), ElementsAre("free", "sold", "99999999", "Level 6"));
    EXPECT_EQ(told, "01245");
    EXPECT_THAT(Text(cart, "NewGoods"), HasSubstr("01:02:0"));

    Press(cart, "Fourth");
    Press(cart, "Third");
    Run(30);
    Say("No");
    EXPECT_THAT(Sent(), ElementsAre(HasSubstr("/p/store "))) << "nothing is bought, and the shelf is read anew";
    EXPECT_EQ(corner.timesShown, 2);

    Press(cart, "Third");
    Run(30);
    EXPECT_THAT(Text(Dialog("Questions/Question"), "Window/Place/Buy/Price"), HasSubstr("<color="));
    Say("Yes");
    EXPECT_NE(Warning(), "") << "he has no medals";
    EXPECT_THAT(Sent(), ElementsAre(HasSubstr("/p/store ")));

    answers["/p/store/buy"] = "{";  // is cut off on the way
    Press(cart, "First");
    Run(30);
    Say("Yes");
    answers["/p/store/buy"] = R"({"medal": 0, "heroes": {}, "items": {}, "deltaItems": {}, "isTreasure": false})";
    EXPECT_NE(Warning(), "");
    const auto first = testing::AllOf(HasSubstr("/p/store/buy"), HasSubstr(R"("shelfNo":0)"));
    EXPECT_THAT(Sent(), ElementsAre(first, first, HasSubstr("/p/store "))) << "nobody waits for the hint";
    EXPECT_EQ(Text(Dialog("Hints/Hint"), "Place/Bought/Name"), "Honest Clock");
}

TEST_F(MarketTest, TheCartHasRoomForSixThings) {
    std::string goods;
    for (int shelf = 0; shelf < 7; ++shelf) goods += (shelf > 0 ? "," : "") + Goods(shelf, "113", shelf);
    Open(Store(goods));
    EXPECT_THAT(Places(), ElementsAre("free", "1", "2", "3", "4", "5"));
    EXPECT_EQ(told, "012345");
}

TEST_F(MarketTest, ARefusalLeavesHimInTheMarket) {
    Open(Store(Goods(0, "118", 0)));
    answers["/p/store/buy"] = "BUY_ITEM_OUT_OF_STOCK";
    answers["/p/store"] = Store(Goods(0, "118", 0, false));
    Press(cart, "First");
    Run(30);
    Say("Yes");
    EXPECT_NE(Warning(), "");
    EXPECT_EQ(Warning(), "") << "told once";
    EXPECT_THAT(Places(), ElementsAre("sold"));

    presenter.Interrupt("");
    Run(30);
    ASSERT_TRUE(visit->Result());
    EXPECT_TRUE(market.IsActive()) << "whoever has interrupted plays the way out";
    stage.Work.Add(visit->Result()());
    Run(60);
    EXPECT_FALSE(market.IsActive());
}

TEST_F(MarketTest, NewGoodsComeWhenTheirTimeHasCome) {
    Open(Store(Goods(0, "118", 0, false), 60));
    answers["/p/store"] = Store(Goods(0, "118", 0), 50);  // by another clock these are over too
    app.SetUtc(kNow + 60 * Engine::kTicksPerSecond);
    Run(60);
    EXPECT_EQ(Sent().size(), 1u) << "not again and again";
    EXPECT_THAT(Places(), ElementsAre("free"));
    app.SetUtc(kNow + 70 * Engine::kTicksPerSecond);
    Run(30);
    EXPECT_EQ(Sent().size(), 1u);
}

// The same answer has the whole tab begin anew.
TEST_F(MarketTest, WhoeverWasRemovedIsTold) {
    stage.Work.Add(params.Model->GetGuildStatus("en_US")->Do());
    Run();
    Engine::Connections tab;
    params.Model->LocalPlayerData()->OnGuildChanged().Connect(tab, [this](const auto&) { presenter.Interrupt(""); });
    answers["/guild/status"] = R"({"guilds": []})";
    Open(Store(""));
    ASSERT_TRUE(visit->Error());
    EXPECT_EQ(Net::NetErrorCode(*visit->Error()), "DO_NOT_HAVE_GUILD");
    EXPECT_FALSE(market.IsActive());
}

}  // namespace
