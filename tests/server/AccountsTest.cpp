/*
 * Tests accounts from both sides: as the game, through the client's calls, and as a reader,
 * through web pages and letters. Logging in takes two steps, a code from registering or
 * authenticating and then a login that turns it into a session with an access token. Steps that
 * must succeed go through Result, while ErrorOf gives the name of an error, empty on success.
 * State answers for whoever's token is in the fixture's shared token member, so a test sets that
 * before it asks.
 */
#include <httplib.h>

#include <tuple>

#include "server/Servers.h"

using namespace Tavrin::Nimbra;
using testing::HasSubstr;
using testing::Not;

namespace {

struct AccountsTest : Servers {
    std::shared_ptr<INimbraClient> client = AccountClient();

    // Gives a code and not yet a login. It can be spent on EmailLogin or GuestEmailTransfer, and
    // more than once: the first test uses the same one for two transfers and a login.
    std::string Register(const std::string& address) {
        Servers::Register(address, "secret");
        return Result(client->EmailAuth(address, "secret")).AuthCode;
    }
    // Makes a new account at each call, so two guests in one test are two different players.
    std::shared_ptr<INimbraUser> Guest() {
        return client->WithUser(Result(client->GuestLogin(Result(client->GuestRegister()).AuthCode)));
    }
};

TEST_F(AccountsTest, AGuestBecomesSomebodyWithAnAddressAndKeepsHisPlayer) {
    const std::string guestCode = Result(client->GuestRegister()).AuthCode;
    const auto guest = client->WithUser(Result(client->GuestLogin(guestCode)));
    // The token is also put into the fixture, because State on the next line asks with it.
    const std::string old = token = guest->AccessToken();
    const std::string oid = State().ObjectId;

    const std::string code = Register("wren@omber.example");
    Result(guest->GuestEmailTransfer(code));
    EXPECT_NE(guest->AccessToken(), old);
    Result(guest->GuestEmailTransfer(code));  // once more, as after a lost answer

    // All of these are valid side by side, and the same player.
    const std::string tokens[] = {old, guest->AccessToken(), Result(client->EmailLogin(code)).AccessToken,
                                  Result(client->GuestLogin(guestCode)).AccessToken};
    for (const std::string& each : tokens) {
        token = each;
        EXPECT_EQ(State().ObjectId, oid);
    }
    EXPECT_EQ(Result(guest->GetPlayerInfo()).Credentials.Email->Email, "wren@omber.example");

    // An address that opens somebody else can't be taken over, and nothing changes.
    const auto other = Guest();
    // The code's address already belongs to the first guest, and this one has an account of his
    // own.
    EXPECT_EQ(ErrorOf(other->GuestEmailTransfer(code)), "RECORD_COLLISION");
    EXPECT_EQ(ErrorOf(client->EmailAuth("wren@omber.example", "Secret")), "AUTHENTICATION_FAILED");
    // A code that looks like a path gets the ordinary answer for a code that doesn't open
    // anything.
    EXPECT_EQ(ErrorOf(client->GuestLogin("../players/busy")), "AUTHCODE_EXPIRED");
}

// The two directions have different errors: an address that has an account gives RECORD_COLLISION,
// an account that has an address gives INVALID_BINDING.
TEST_F(AccountsTest, AnAddressIsTiedToOneAccountAndAnAccountToOneAddress) {
    const auto wren = Guest(), ottilie = Guest();
    Result(wren->GuestEmailTransfer(Register("wren@omber.example")));
    // The address in capitals must lead to the same account, or the transfer below would succeed
    // instead of colliding.
    const std::string code = Result(client->EmailAuth("WREN@omber.example", "secret")).AuthCode;
    EXPECT_EQ(ErrorOf(ottilie->GuestEmailTransfer(code)), "RECORD_COLLISION");
    EXPECT_EQ(ErrorOf(wren->GuestEmailTransfer(Register("other@omber.example"))), "INVALID_BINDING");
}

TEST_F(AccountsTest, ANewPasswordEndsTheOtherLogins) {
    const std::string guestCode = Result(client->GuestRegister()).AuthCode;
    // Two codes are taken for the same address before the password changes: one will make the
    // change, the other belongs to the login that has to end.
    const std::string mine = Register("wren@omber.example"), thiefs = Register("x@omber.example"),
                      second = Result(client->EmailAuth("wren@omber.example", "secret")).AuthCode;
    const auto user = client->WithUser(Result(client->GuestLogin(guestCode)));
    const std::string first = user->AccessToken();
    Result(user->GuestEmailTransfer(mine));
    const auto elsewhere = client->WithUser(Result(client->EmailLogin(second)));
    Result(elsewhere->Session());
    // Both refusals come before the real change, which then still works with the old password.
    EXPECT_EQ(ErrorOf(user->ChangePassword(thiefs, "wrong!", "newsecret")), "AUTHENTICATION_FAILED");
    EXPECT_EQ(ErrorOf(user->ChangePassword(mine, "secret", "!!!!!!")), "INVALID_PASSWORD");
    Result(user->ChangePassword(mine, "secret", "newsecret"));
    // The session that made the change goes on; the one opened with the other code is over.
    EXPECT_EQ(ErrorOf(elsewhere->Session()), "SESSION_EXPIRED");
    EXPECT_EQ(ErrorOf(user->Session()), "");
    token = first;
    State();  // the same client's, which its other connections may still use
    // The request is kept, because both the name of its error and its description are looked at.
    const auto refused = client->EmailLogin(second);
    EXPECT_EQ(ErrorOf(refused), "AUTHENTICATION_FAILED");
    EXPECT_EQ(dynamic_cast<const Tavrin::Net::RequestException&>(*refused->Error()).Description(), "auth_code expired");
    // The guest's code from before the transfer ends too, whereas the code that was used for the
    // change still logs in.
    EXPECT_EQ(ErrorOf(client->GuestLogin(guestCode)), "AUTHCODE_EXPIRED");
    EXPECT_EQ(ErrorOf(client->EmailLogin(mine)), "");
    EXPECT_EQ(ErrorOf(client->EmailAuth("wren@omber.example", "secret")), "AUTHENTICATION_FAILED");
    EXPECT_EQ(ErrorOf(client->EmailAuth("wren@omber.example", "newsecret")), "");
}

// Each in the language that the address names, or else the browser's; and what somebody writes is never part of a page.
TEST_F(AccountsTest, PagesSpeakToTheirReader) {
    httplib::Client browser(server->Address());
    // Without an answer the text is empty, so the checks on it fail instead of reading a missing
    // response.
    const auto read = [&](const std::string& page, const std::string& languages) {
        const auto answer = browser.Get(page, {{"Accept-Language", languages}});
        return answer ? answer->body : "";
    };
    // Page, the browser's languages, expected language, and a text in it. In "fr-CH, ko;q=0.9,
    // en;q=0.8" French isn't to be had, so Korean wins over English by its weight. An unknown
    // language in the address, "tlh", leads to English and not to the browser's Japanese. Plain
    // "zh" becomes zh-CN, but "zh-Hant-HK" becomes zh-TW.
    const std::tuple<std::string, std::string, std::string, std::string> pages[] = {
        {"/tos", "", "en", "Terms of Service"},
        {"/tos?language=zh_TW", "en", "zh-TW", "服務條款"},
        {"/tos?language=tlh", "ja", "en", "Terms of Service"},
        {"/privacy", "fr-CH, ko;q=0.9, en;q=0.8", "ko", "개인정보"},
        {"/forgot", "zh-Hant-HK,zh;q=0.9", "zh-TW", "忘記了？"},
        {"/register", "zh", "zh-CN", "第一次来？"},
        {"/letter?key=old", "ja-JP", "ja", "おしまい"},
    };
    for (const auto& [page, languages, code, text] : pages) {
        const std::string body = read(page, languages);
        EXPECT_THAT(body, HasSubstr("<html lang=\"" + code + "\">")) << page;
        EXPECT_THAT(body, HasSubstr(text)) << page;
        // An opening "{[" in the page would be a placeholder that wasn't filled in.
        EXPECT_THAT(body, Not(HasSubstr("{["))) << page;
        // Finds the name of a text standing where the text should be, such as ">Letter/too_late<".
        EXPECT_THAT(body, Not(testing::ContainsRegex(">[A-Z][a-z]+/[a-z_]+<"))) << page << " lacks a text";
    }
    EXPECT_THAT(read("/tos", ""), HasSubstr("<td>SQLite</td><td>Public Domain</td>"));

    // The key decodes to a script tag, and the refusal of the short password must not repeat it as
    // markup.
    const auto refused = browser.Post("/letter?key=%3Cscript%3E", httplib::Params{{"secret", "short"}});
    ASSERT_TRUE(refused);
    EXPECT_EQ(refused->status, 400);
    EXPECT_THAT(refused->body, Not(HasSubstr("<script>")));

    // Whoever mistypes his address may try again.
    const auto mistyped = browser.Post("/register?language=ja_JP", httplib::Params{{"account", "wren@suppermead"}});
    ASSERT_TRUE(mistyped);
    EXPECT_EQ(mistyped->status, 400);
    EXPECT_THAT(mistyped->body, HasSubstr("とどきません"));
    EXPECT_THAT(mistyped->body, HasSubstr("<form method=\"post\">"));

    // What the game has asked for goes on from page to page, whatever the browser likes.
    const std::string link = "/letter?key=";
    // Quotes and angle brackets are allowed in the quoted part of an address, so the letter has to
    // escape them.
    ASSERT_TRUE(browser.Post("/forgot?language=ko_KR", httplib::Params{{"account", "\"<wren>\"@omber.example"}}));
    const std::string letter = LastLetter();
    EXPECT_THAT(letter, HasSubstr("&quot;&lt;wren&gt;&quot;@omber.example"));
    const std::size_t begin = letter.find(link);
    ASSERT_NE(begin, std::string::npos);
    // Takes the link up to the quote that closes its attribute, with whatever follows the key. It
    // is then opened by a browser that prefers English, and must still be Korean.
    const std::string page = letter.substr(begin, letter.find('"', begin) - begin);
    EXPECT_THAT(read(page, "en"), HasSubstr("<html lang=\"ko\">"));
    EXPECT_THAT(read(page, "en"), HasSubstr("<form method=\"post\">")) << "it sends to the same address";
    const auto kept = browser.Post(page, httplib::Params{{"secret", "remembered"}});
    ASSERT_TRUE(kept);
    EXPECT_EQ(kept->status, 200);
    EXPECT_THAT(kept->body, HasSubstr("<html lang=\"ko\">"));
}

TEST_F(AccountsTest, ALetterLetsItsOwnerInOnce) {
    const std::string code = Register("wren@omber.example");
    const auto user = client->WithUser(Result(client->EmailLogin(code)));
    // Write gives an empty text on success, so an unknown address is answered just like a known
    // one.
    EXPECT_EQ(Write("/forgot", "account", "nobody@omber.example"), "") << "nobody learns who plays here";
    // The line break would put a second "To" line into the letter.
    EXPECT_NE(Write("/forgot", "account", "wren@omber.example\nTo: x@omber.example"), "");
    EXPECT_EQ(Write("/forgot", "account", "wren@omber.example"), "");
    EXPECT_NE(Write("/register", "account", "wren@suppermead"), "") << "the game's form refuses it";
    const std::string key = LetterKey();
    // Opening the page doesn't use up the key, nor does a password that is too short. The first
    // accepted password does, and the next attempt with that key fails.
    Result(Tavrin::Net::Request<Tavrin::Tessel::None>::Make(http, At("/letter?key=" + key), Engine::HttpMethod::Get));
    EXPECT_NE(Write("/letter", "secret", "short", key), "");
    EXPECT_EQ(Write("/letter", "secret", "remembered", key), "");
    EXPECT_NE(Write("/letter", "secret", "somebody else's", key), "");
    // The new password also ends the code and the session from before it.
    EXPECT_EQ(ErrorOf(client->EmailLogin(code)), "AUTHENTICATION_FAILED");
    EXPECT_EQ(ErrorOf(user->Session()), "SESSION_EXPIRED");
    EXPECT_EQ(ErrorOf(client->EmailAuth("wren@omber.example", "remembered")), "");

    EXPECT_EQ(Write("/forgot", "account", "wren@omber.example"), "");
    // The key is left unused until this time is over, and is then refused.
    Pass(2);
    EXPECT_NE(Write("/letter", "secret", "too late", LetterKey()), "");

    // Where the letter leads, somebody else may hear the key by now.
    EXPECT_EQ(Write("/forgot", "account", "wren@omber.example"), "");
    // A new server may get the same address again, so it is started until the address differs from
    // the one the letter was asked for at.
    const Engine::Uri former = At("/");
    while (At("/") == former) Start();
    EXPECT_NE(Write("/letter", "secret", "overheard", LetterKey()), "");
}

TEST_F(AccountsTest, PeopleFindEachOther) {
    const auto wren = Guest(), ottilie = Guest();
    EXPECT_EQ(ErrorOf(wren->ModifySocialId("1wren", true)), "INVALID_SOCIALID");
    // The chosen name gets a "#" and an ending, which lets the second player be "wren" too under
    // another id.
    const std::string sid = Result(wren->ModifySocialId("wren", true)).Sid;
    EXPECT_TRUE(sid.starts_with("wren#"));
    // Asking again for the same name isn't an error and gives the same id, unlike asking for
    // another one.
    EXPECT_EQ(Result(wren->ModifySocialId("wren", true)).Sid, sid);
    EXPECT_EQ(ErrorOf(wren->ModifySocialId("robin", true)), "INVALID_SOCIALID") << "it is chosen once";
    EXPECT_FALSE(Result(wren->GetPlayerInfo()).SidEnable);
    EXPECT_NE(Result(ottilie->ModifySocialId("wren", true)).Sid, sid);
    EXPECT_EQ(Result(wren->Session()).SocialID, sid);
    token = wren->AccessToken();
    EXPECT_EQ(Result(ottilie->QuerySocialId(State().ObjectId)), sid);
    // An unknown player is a successful answer without a value, not an error.
    EXPECT_EQ(Result(ottilie->QuerySocialId("nobody")), std::nullopt);

    Result(ottilie->Follow(sid));
    EXPECT_EQ(Result(ottilie->GetFollowing()).Following.at(0).SocialId, sid);
    EXPECT_EQ(Result(wren->GetFollowers()).Followers.size(), 1u);
    Result(ottilie->Unfollow(sid));
    EXPECT_TRUE(Result(wren->GetFollowers()).Followers.empty());
}

// The client refuses these answers unless they are signed for it.
TEST_F(AccountsTest, TradesAreSigned) {
    const auto user = Guest();
    INimbraPurchaser& purchaser = user->Purchaser();
    EXPECT_TRUE(Result(purchaser.Inventory()).empty());
    // Of 5 threads, 2 go for bells, 2 for unlocking "a" and "b", and 1 is consumed, which leaves
    // 0. The balance stays listed at zero, and the next consumption is refused.
    Result(purchaser.Acquire("thread", 5));
    Result(purchaser.Exchange("thread", "bell", 2));
    Result(purchaser.BatchUnlock("thread", {"a", "b"}));
    EXPECT_EQ(Result(purchaser.Consume("thread", 1)), (Balances{{"a", 1}, {"b", 1}, {"bell", 2}, {"thread", 0}}));
    EXPECT_EQ(ErrorOf(purchaser.Consume("thread", 1)), "INSUFFICIENT_CURRENCY");
    EXPECT_EQ(Result(purchaser.Subscription()), std::nullopt);
    EXPECT_EQ(Result(purchaser.Inventory()).at("bell"), 2);  // the connection is whole again
}

}  // namespace
