// Dewdrops for money: what the publisher's services and the game's let through.

#include "data/backend/Mail.h"
#include "data/backend/StoreCalls.h"
#include "server/Servers.h"

using namespace Tavrin::Omber;
using namespace Tavrin::Omber::Backend;
using Engine::Json;

namespace {

// Players here hold a token of the publisher's service instead of the account service's. LogIn
// swaps one for the other in the inherited token, so the base's State, Call and Refused work
// unchanged with it.
struct PublisherTest : Servers {
    using Fields = std::vector<std::pair<std::string, std::string>>;

    std::string Uid(const std::string& of) {
        return Asked("/oauth/user/me?access_token=" + of, {})["data"]["id"].Text();
    }
    // The whole answer, or "error" with its code.
    Json Asked(const std::string& path, const Fields& fields) {
        // A call without fields goes out as GET and one with fields as POST, so "/orders/books"
        // with {} is a plain read.
        const auto method = fields.empty() ? Engine::HttpMethod::Get : Engine::HttpMethod::Post;
        const auto request = Tavrin::Net::Request<Json>::Make(http, At(path), method,
                                                              [](std::string_view body) { return Json::Parse(body); });
        for (const auto& [name, value] : fields) request->AddField(name, value);
        Finished(app, request);
        return request->Error() ? Json(Json::Object{{"error", request->Error()->Code()}}) : request->Result();
    }
    // The order counts: the base puts the account service's access token into token, which then
    // goes to the publisher as the code and is overwritten by the token in its answer.
    void LogIn(const std::string& name) {
        Servers::LogIn(name);
        token = Asked("/client/login", {{"appid", "x"}, {"channel", "zento"}, {"code", token}})["data"]["token"].Text();
    }
    // Gives the whole answer, so that a test can read a refusal and name a uid that isn't the
    // token's own. The overload below asks for the right uid and returns just the order's number.
    Json Order(const std::string& product, const std::string& amount, const std::string& uid) {
        return Asked("/order", {{"token", token}, {"channelUid", uid}, {"productId", product}, {"amount", amount}});
    }
    std::string Order(const std::string& product = "dew_360", const std::string& amount = "3400") {
        return Order(product, amount, Uid(token))["data"]["zento_order_idde"].Text();
    }
    // The result is the text "null" when nothing was refused. With after at "60" the payment
    // counts only once the date has moved on by 60 seconds.
    std::string Tell(const std::string& order, const std::string& result, const std::string& after = "0") {
        return Asked("/notify/channel/zento",
                     {{"access_token", token}, {"order", order}, {"result", result}, {"after", after}})["error"]
            .Text();
    }
    Json Redeem(const std::string& order, const std::string& product = "dew_360", const std::string& store = "zento") {
        return Asked("/purchase",
                     {{"access_token", token}, {"store", store}, {"product", product}, {"receipt", order}});
    }
    // The code of a refusal, or nothing.
    std::string Credit(const Json& purchase) {
        // The transaction is sent as text inside the JSON, beside the signature that came with it,
        // and not as a nested object.
        const Json body(Json::Object{{"transaction", purchase["Transaction"].ToText()},
                                     {"transaction_signature", purchase["TransactionSignature"]}});
        return Refused("/iap/buy", body.ToText());
    }
};

TEST_F(PublisherTest, AnOrderIsCreditedOnceItIsPaidAndOnlyOnce) {
    LogIn("new");
    const int gems = State().Gem;
    const std::string order = Order();
    EXPECT_EQ(Redeem(order)["error"].Text(), "ORDER_UNPAID");
    EXPECT_EQ(Tell(order, "paid", "60"), "null");
    EXPECT_EQ(Redeem(order)["error"].Text(), "ORDER_UNPAID");
    // No real time passes: the server reads this date, so the payment announced with a delay of 60
    // is now due.
    date.now += 60 * Engine::kTicksPerSecond;
    EXPECT_EQ(Tell(order, "paid"), "null");       // once more
    EXPECT_EQ(Tell(order, "cancelled"), "null");  // too late
    const Json bought = Redeem(order);
    // Redeeming a paid order again gives the very same answer, so a client that missed the first
    // one loses nothing.
    EXPECT_EQ(Redeem(order), bought);
    // Both rounds expect gems + 360. The second credit is accepted without a refusal but adds
    // nothing, which lets a client repeat it until it hears an answer.
    for (int i = 0; i < 2; ++i) {
        EXPECT_EQ(Credit(bought), "");
        EXPECT_EQ(State().Gem, gems + 360);
    }
    EXPECT_EQ(State().PurchaseStats.PackageCount.At("dew_360"), 1);
    const Json books = Asked("/orders/books", {});
    EXPECT_EQ(books.ToText(), R"({"paid":1,"credited":1,"given":1,"beyond":0})");
}

// For a week, and once; only what brings more is told to be new to the player.
TEST_F(PublisherTest, ANewcomersFirstThimbleIsDoubled) {
    // Joins the names of those of the four products that have no count yet. A product that brings
    // nothing extra has to be in the counts though it was never bought, or it would show up here.
    const auto offers = [&] {
        const auto counts = Call<Backend::IAPListData>("/iap/list").Data.PurchaseStats.PackageCount;
        std::string names;
        for (const char* product : {"dew_60", "dew_180", "dew_3500", "dew_month"}) {
            if (!counts.Contains(product)) names += product;
        }
        return names;
    };
    // Gives what one purchase added: 120 the first time, which is 60 doubled, and 60 the next.
    const auto bought = [&] {
        const int gems = State().Gem;
        const std::string order = Order("dew_60", "600");
        Tell(order, "paid");
        EXPECT_EQ(Credit(Redeem(order, "dew_60")), "");
        return State().Gem - gems;
    };
    LogIn("new");
    EXPECT_EQ(offers(), "dew_60");
    EXPECT_EQ(bought(), 120);
    EXPECT_EQ(offers(), "");
    EXPECT_EQ(bought(), 60);
    EXPECT_EQ(Asked("/orders/books", {})["beyond"], Json(0)) << "the present isn't taken for a payment";

    LogIn("busy");
    // Eight days lead past the newcomer's week. The product is then no longer offered as new, and
    // even a first purchase brings the plain 60.
    Pass(8);
    LogIn("busy");
    EXPECT_EQ(offers(), "");
    EXPECT_EQ(bought(), 60);
}

TEST_F(PublisherTest, NobodyGetsWhatHeHasNotPaid) {
    LogIn("busy");
    // The owner's token and uid are kept because LogIn("rich") replaces token. The test needs both
    // later, to mix up two players and to come back to the first.
    const std::string owner = token, uid = Uid(token), order = Order();
    Tell(order, "paid");
    const Json bought = Redeem(order);
    // Changes the product within the transaction's text, 7 letters for 7, and keeps the old
    // signature, which then no longer fits.
    const Json altered = [&] {
        Json transaction = Json::Parse(bought["Transaction"].ToText());
        std::string text = transaction.ToText();
        text.replace(text.find("dew_360"), 7, "dew_750");
        return Json(
            Json::Object{{"Transaction", Json::Parse(text)}, {"TransactionSignature", bought["TransactionSignature"]}});
    }();
    EXPECT_EQ(Credit(altered), "INVALID_RECEIPT");
    EXPECT_EQ(Redeem(order, "dew_750")["error"].Text(), "INVALID_RECEIPT");
    EXPECT_EQ(Redeem("a receipt", "dew_360", "google")["error"].Text(), "INVALID_RECEIPT");
    EXPECT_EQ(Redeem("nobody's")["error"].Text(), "INVALID_RECEIPT");

    LogIn("rich");
    EXPECT_EQ(Redeem(order)["error"].Text(), "INVALID_RECEIPT");
    EXPECT_EQ(Tell(order, "paid"), "INVALID_RECEIPT");
    // The receipt is genuine but belongs to another player's order. The refusal must leave the
    // order open, as the owner's own credit shows below.
    EXPECT_EQ(Credit(bought), "DUPLICATE_RECEIPT");
    EXPECT_EQ(Order("dew_360", "3400", uid)["error"].Text(), "SESSION_EXPIRED");
    token = owner;
    EXPECT_EQ(Credit(bought), "");  // it wasn't settled by others

    // In turn: empty, negative, with a fraction, no number at all, and with 20 digits too large
    // for 64 bits. A well-formed amount that isn't the price gets PRICE_CHANGED instead.
    for (const char* amount : {"", "-3400", "3400.0", "free", "99999999999999999999"}) {
        EXPECT_EQ(Order("dew_360", amount, uid)["error"].Text(), "INVALID_ARGUMENT") << amount;
    }
    EXPECT_EQ(Order("dew_360", "600", uid)["error"].Text(), "PRICE_CHANGED");
    EXPECT_EQ(Order("dew_0", "0", uid)["error"].Text(), "PACKAGE_NOT_FOUND");
    token = "stolen";
    EXPECT_EQ(Redeem(order)["error"].Text(), "SESSION_EXPIRED");
}

TEST_F(PublisherTest, AMonthCardBringsDewEachMorning) {
    LogIn("busy");
    // Counts the card's mails by the start of their id. None is read or removed in this test, so
    // the count grows with the days.
    const auto mornings = [&] {
        int count = 0;
        for (const auto& [id, mail] : Call<GetMailResult>("/p/mails").Data.NewMails)
            count += id.starts_with("morning_");
        return count;
    };
    const auto buy = [&] {
        const std::string order = Order("dew_month", "3000");
        Tell(order, "paid");
        EXPECT_EQ(Credit(Redeem(order, "dew_month")), "");
    };
    EXPECT_EQ(mornings(), 0);
    buy();
    EXPECT_EQ(mornings(), 1);
    Pass(3);
    buy();  // lengthens it
    // One mail from the first day and three from the days passed. The second card adds no second
    // mail for the same morning.
    EXPECT_EQ(mornings(), 4);
    Pass(100);
    // Two cards bring 60 mornings in all, 30 each, though 103 days have gone by since the first
    // was bought.
    EXPECT_EQ(mornings(), 60);
    EXPECT_LT(State().PurchaseStats.PremiumExpiry, date.now);
}

TEST_F(PublisherTest, WhoeverNeverPaysHasCancelled) {
    LogIn("busy");
    const std::string given = Order(), forgotten = Order();
    EXPECT_EQ(Tell(given, "cancelled"), "null");
    EXPECT_EQ(Redeem(given)["error"].Text(), "ORDER_CANCELLED");
    // The first final word stands: a payment can't revive a cancelled order, just as a
    // cancellation can't undo a paid one.
    EXPECT_EQ(Tell(given, "paid"), "ORDER_CANCELLED");
    EXPECT_EQ(Redeem(forgotten)["error"].Text(), "ORDER_UNPAID");
    // Nobody reports anything about this order. Two days alone turn it from unpaid into cancelled.
    Pass(2);
    EXPECT_EQ(Redeem(forgotten)["error"].Text(), "ORDER_CANCELLED");
}

}  // namespace
