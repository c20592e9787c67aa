#include <gtest/gtest.h>

#include "FullDisk.h"
#include "account/kit/EmailAddress.h"
#include "account/kit/InformationPresenter.h"
#include "account/kit/KitPage.h"
#include "account/kit/KitView.h"
#include "account/kit/LoginKit.h"
#include "account/kit/LoginModel.h"
#include "account/kit/ProfileModel.h"
#include "account/kit/SettingKit.h"
#include "app/samples/PageTest.h"
#include "engine/crypto/SecretStore.h"
#include "engine/io/Files.h"
#include "engine/testing/Touch.h"
#include "engine/text/LocalizedText.h"
#include "engine/ui/InputField.h"
#include "net/PublicKey.h"
#include "net/nimbra/NimbraContext.h"
#include "ui/shell/CommonDialogs.h"

using namespace Tavrin;
using namespace Tavrin::TavrinPass;
using testing::ElementsAre;

namespace {

// The kit's own pages, and an account service that answers as the test says.
struct KitTest : PageTest {
    // By path; what begins with "!" is a refusal with this code.
    std::map<std::string, std::string> said{{"/service/oid/register", R"({"AuthCode": "guest"})"},
                                            {"/service/oid/login", R"({"AccessToken": "token"})"},
                                            {"/service/email/authenticate", R"({"AuthCode": "code"})"},
                                            {"/service/email/login", R"({"AccessToken": "email"})"},
                                            {"/service/email/transfer", R"({"AccessToken": "both"})"},
                                            {"/service/email/secret", "{}"}};
    std::vector<std::string> asked;  // "/service/oid/login guest"
    const std::shared_ptr<Nimbra::INimbraClient> client = Nimbra::NimbraTools::CreateClient(
        app.Http(), app.Clock(),
        {"https://accounts.example", "", "", "", std::make_shared<Crypto::KeyHolder>(kPublicKey)});
    const std::shared_ptr<Nimbra::INimbraUser> user = client->WithUser({"token", "", ""});
    const std::string file = app.DataPath() + "/" + LoginModel::FILE_NAME;

    KitTest() {
        app.Http().answer = [this](const Engine::HttpRequest& request) -> std::optional<Engine::HttpResponse> {
            const std::string text = request.uri.TextWithoutQuery(), host = "https://accounts.example";
            const std::string path = text.starts_with(host) ? text.substr(host.size()) : text;
            asked.push_back(path);
            for (const auto& [name, value] : request.fields) {
                if (name == "service_token" || name == "secret" || name == "new_password") asked.back() += " " + value;
            }
            const auto answer = said.find(path);
            if (answer == said.end()) return std::nullopt;
            if (!answer->second.starts_with('!')) return Engine::HttpResponse{200, answer->second};
            return Engine::HttpResponse{400, R"({"error": ")" + answer->second.substr(1) + R"(", "description": ""})"};
        };
    }

    LoginModel Device() { return LoginModel(app); }
    void Tap(const std::string& button) {
        Run(40);
        auto& found = *Engine::FindObject(button).Get<Engine::Button>();
        EXPECT_TRUE(found.Object().IsActive() && found.IsInteractable()) << button;
        found.Click();
        Run(40);
    }
    void Type(const std::string& field, const std::string& text) {
        Engine::FindObject(field).Get<Engine::InputField>()->SetText(text);
        Run(2);
    }
    static bool IsSeen(const std::string& object) {
        try {
            return Engine::FindObject(object).IsActive();
        } catch (const Engine::Exception&) {
            return false;
        }
    }
    static std::string News(const std::string& kit = "TavrinPass") {
        if (!IsSeen(kit + "/Popup/Window")) return "";
        return Engine::FindObject(kit + "/Popup/Window/Text").Get<Engine::LocalizedText>()->Term();
    }

    // Begins a login, or the securing of a guest's account.
    std::unique_ptr<LoginKit> Begin(Nimbra::INimbraUser* guest = nullptr, int frames = 60) {
        auto kit = std::make_unique<LoginKit>(app, *client, guest, "https://pages.example", nullptr,
                                              stage.Services().sending.overlay);
        stage.Work.Add(kit->Run());
        Run(frames);
        return kit;
    }
    void WriteAddress(const std::string& password = "lantern1") {
        Type("TavrinPass/Email/Window/Address", "wren@suppermead.example");
        Type("TavrinPass/Email/Window/Password", password);
        Tap("TavrinPass/Email/Window/LogIn");
    }
};

TEST_F(KitTest, AddressesAreLookedOver) {
    const std::string longest(24, 'a');
    for (const std::string& good :
         {std::string("wren@suppermead.example"), std::string("w@a.bc"), std::string("w.r-e'N9@a_b.c-d.e2"),
          "a@b." + longest, std::string("\"the \\\"wren\"@b.cd"), std::string("a@[127.0.0.1]"),
          std::string("a\u00e9b@caf\u00e9.fr")}) {
        EXPECT_TRUE(IsEmailAddress(good)) << good;
    }
    for (const std::string& bad :
         {std::string(), std::string("wren"), std::string("@b.cd"), std::string("Wren@b.cd"), std::string("wreN@b.cd"),
          std::string("a..b@c.de"), std::string("a.@c.de"), std::string("a@b"), std::string("a@b.c"),
          std::string("a@b.CD"), "a@b." + longest + "a", std::string("a@b..cd"), std::string("a@-b.cd"),
          std::string("a@[127.0.0]"), std::string("a@[127.0.0.1234]"), std::string("\"\"@b.cd"),
          std::string("\"a\\\"@b.cd"), std::string("a b@c.de")}) {
        EXPECT_FALSE(IsEmailAddress(bad)) << bad;
    }
}

TEST_F(KitTest, TheDeviceKnowsWhoHasPlayed) {
    EXPECT_EQ(Device().Service(), "");
    LoginModel model(app);
    EXPECT_TRUE(model.Succeed("guest", "a code", {.AccessToken = "token"}));
    const std::string stored = Engine::Files::Read(file);
    EXPECT_EQ(stored.find("a code"), std::string::npos) << "others could read it";
    EXPECT_EQ(Device().AuthCode(), "a code");
    model.SaveAuthCode("another");
    EXPECT_EQ(Device().AuthCode(), "a code");

    Engine::Files::Write(file, R"({"authcode": "plain}", "SERVICE": "email", "x": 1} and more)");
    EXPECT_EQ(Device().Service(), "email");
    EXPECT_EQ(Device().AuthCode(), "plain}");

    std::string protectedRecord;
    while (!protectedRecord.starts_with('{')) {
        protectedRecord = app.Part<Engine::SecretStore>().Protect(R"({"Service": "guest"})");
    }
    Engine::Files::Write(file, protectedRecord);
    EXPECT_EQ(Device().Service(), "guest");

    for (const std::string& bad : {stored.substr(0, 20), std::string("{\"Service\": "), std::string("[]")}) {
        Engine::Files::Write(file, bad);
        EXPECT_EQ(Device().Service(), "");
        EXPECT_EQ(Engine::Files::Read(file), bad);
    }
    Device().Succeed("twitter", std::nullopt, {});
    EXPECT_EQ(Engine::Files::Read(file + ".unreadable-1"), "[]") << "it may be all that is left of somebody";
    EXPECT_EQ(Device().AuthCode(), std::nullopt);
    Device().Clear();
    EXPECT_EQ(Device().AuthCode(), "");
}

TEST_F(KitTest, AGuestIsRegisteredOnceAndThenKnown) {
    auto kit = Begin();
    PressBack();
    auto& guest = *Engine::FindObject("TavrinPass/Login/Window/Guest").Get<Engine::Button>();
    guest.Click();
    guest.Click();
    Run(60);
    EXPECT_EQ(kit->Result()->AccessToken, "token");
    EXPECT_THAT(asked, ElementsAre("/service/oid/register", "/service/oid/login guest"));
    EXPECT_FALSE(IsSeen("TavrinPass"));

    asked.clear();
    kit = Begin(nullptr, 1);
    EXPECT_TRUE(IsSeen("TavrinPass"));
    EXPECT_FALSE(IsSeen("TavrinPass/Loading")) << "he sees nothing of it, but that the game waits";
    const Engine::SceneObject& waiting = *stage.Services().dialogs->Object().FindChild("Loading/Waiting");
    EXPECT_TRUE(waiting.IsActive());
    Run();
    EXPECT_FALSE(waiting.IsActive());
    EXPECT_TRUE(kit->Result());
    EXPECT_THAT(asked, ElementsAre("/service/oid/login guest"));

    said["/service/oid/login"] = "!UNDER_REPAIR";
    kit = Begin();
    Tap("TavrinPass/Popup/Window/Yes");
    EXPECT_FALSE(IsSeen("TavrinPass")) << "he would begin anew, and lose what he has";

    // Nobody knows him any more: he may come in otherwise, and until then the device keeps what it has.
    said["/service/oid/login"] = "!AUTHCODE_EXPIRED";
    kit = Begin();
    EXPECT_EQ(News(), "TavrinPass/AUTHCODE_EXPIRED");
    Tap("TavrinPass/Popup/Window/Yes");
    Tap("TavrinPass/Login/Window/Email");
    said["/service/email/login"] = "!NOBODY_KNOWS";
    WriteAddress();
    EXPECT_EQ(News(), "TavrinPass/UNKNOWN_ERROR");
    Tap("TavrinPass/Popup/Window/Yes");
    EXPECT_EQ(Device().AuthCode(), "guest");
    said["/service/email/login"] = R"({"AccessToken": "email"})";
    WriteAddress();
    EXPECT_EQ(kit->Result()->AccessToken, "email");
    EXPECT_EQ(Device().Service(), "email");
}

TEST_F(KitTest, AGuestWhomTheDeviceCannotRememberIsNotLetIn) {
    const auto kit = Begin();
    {
        const FullDisk full;
        Tap("TavrinPass/Login/Window/Guest");
    }
    EXPECT_EQ(News(), "TavrinPass/STORAGE_FAILED");
    EXPECT_TRUE(IsSeen("TavrinPass/Login"));
    Tap("TavrinPass/Popup/Window/Yes");
    Tap("TavrinPass/Login/Window/Guest");
    EXPECT_EQ(Device().AuthCode(), "guest");
}

TEST_F(KitTest, AnAddressLogsInByItselfUntilItsCodeIsRefused) {
    Device().Succeed("email", "old", {});
    EXPECT_EQ(Begin()->Result()->AccessToken, "email");
    EXPECT_EQ(asked.back(), "/service/email/login old");

    said["/service/email/login"] = "!AUTHENTICATION_FAILED";
    const auto kit = Begin();
    Tap("TavrinPass/Popup/Window/Yes");
    EXPECT_EQ(Device().Service(), "");
    const std::string form = "TavrinPass/Email/Window/";
    auto& logIn = *Engine::FindObject(form + "LogIn").Get<Engine::Button>();
    EXPECT_FALSE(logIn.IsInteractable());
    Type(form + "Password", "\U0001F642");
    Type(form + "Address", "wren@b.cd\U0001F642");
    EXPECT_EQ(Engine::FindObject(form + "Address").Get<Engine::InputField>()->Text(), "wren@b.cd");
    EXPECT_TRUE(logIn.IsInteractable() && IsSeen(form + "Address/Correct"));
    Type(form + "Address", "Wren@b.cd");
    EXPECT_TRUE(!logIn.IsInteractable() && IsSeen(form + "Address/Wrong"));

    said["/service/email/authenticate"] = "!AUTHENTICATION_FAILED";
    WriteAddress();
    EXPECT_TRUE(IsSeen(form + "Error"));
    PressBack();
    Run(40);
    EXPECT_FALSE(IsSeen(form + "Error"));
    EXPECT_TRUE(IsSeen("TavrinPass/Login"));
}

TEST_F(KitTest, AnAddressCanBeTheOnlyWayIn) {
    EmailOnlyLoginKit kit(app, *client);
    stage.Work.Add(kit.Run());
    Run(60);
    WriteAddress();
    EXPECT_EQ(kit.LoginResult()->AccessToken, "email");
    EXPECT_FALSE(IsSeen("TavrinPass"));
}

TEST_F(KitTest, AGuestKeepsHisCodeUntilHisAccountIsTiedToAnAddress) {
    Device().Succeed("guest", "guest", {});
    said["/player/info"] = R"({"Sid": "Guest#0742", "SidEnable": true})";
    said["/service/email/transfer"] = "!RECORD_COLLISION";
    const auto kit = Begin(user.get());
    EXPECT_EQ(Text(Engine::FindObject("TavrinPass/Login"), "Window/Sid/Text"), "Guest#0742");
    EXPECT_FALSE(IsSeen("TavrinPass/Login/Window/Guest"));
    Tap("TavrinPass/Login/Window/Email");
    WriteAddress();
    EXPECT_EQ(News(), "TavrinPass/RECORD_COLLISION");
    Tap("TavrinPass/Popup/Window/Yes");
    EXPECT_TRUE(IsSeen("TavrinPass/Login"));
    EXPECT_EQ(Device().Service(), "guest");

    said["/service/email/transfer"] = R"({"AccessToken": "both"})";
    Tap("TavrinPass/Login/Window/Email");
    WriteAddress();
    EXPECT_EQ(News(), "TavrinPass/TRANSFER_SUCCESS");
    EXPECT_EQ(Device().Service(), "guest") << "until he has read it";
    PressBack();
    Run(40);
    EXPECT_EQ(Device().Service(), "email");
    EXPECT_EQ(user->AccessToken(), "both");
    EXPECT_FALSE(IsSeen("TavrinPass"));
}

// Whatever stands between the two may answer so.
TEST_F(KitTest, AnEmptyAnswerIsNoSuccess) {
    Device().Succeed("guest", "guest", {});
    said["/player/info"] = R"({"Sid": "Guest#0742"})";
    for (const char* nothing : {"{}", ""}) {
        said["/service/email/transfer"] = nothing;
        const auto kit = Begin(user.get());
        Tap("TavrinPass/Login/Window/Email");
        WriteAddress();
        EXPECT_EQ(News(), "TavrinPass/UNKNOWN_ERROR");
        EXPECT_EQ(user->AccessToken(), "token");
        Tap("TavrinPass/Popup/Window/Yes");
        EXPECT_EQ(Device().Service(), "guest");
        PressBack();
        Run(40);
        EXPECT_FALSE(IsSeen("TavrinPass"));
    }
}

struct SettingKitTest : KitTest {
    SettingKit kit{app, *user, *client, "https://pages.example", nullptr};
    std::shared_ptr<Tessel::IMonad<bool>> visit;

    void Open() {
        visit = Tessel::Monad::Do<bool>([this](Tessel::IReturn<bool>& ret) { return kit.Run(ret); });
        stage.Work.Add(visit->Do());
        Run(60);
    }
    SettingKitTest() {
        Device().Succeed("email", "code", {});
        said["/player/info"] =
            R"({"Sid": "Guest#0742", "SidEnable": true, "Credentials": {"Email": {"Email": "wren@b.cd"}}})";
    }
};

TEST_F(SettingKitTest, ThePasswordAndTheSocialIdAreChangedThere) {
    Open();
    const Engine::SceneObject& page = Engine::FindObject("Account/Identity");
    EXPECT_EQ(Text(page, "Window/Email/Address"), "wren@b.cd");
    EXPECT_EQ(Text(page, "Window/Sid/Id/Name") + Text(page, "Window/Sid/Id/Tag"), "Guest#0742");

    for (const auto& [part, form] : {std::pair{"Email", "Password"}, {"Sid", "SocialId"}}) {
        Tap(std::string("Account/Identity/Window/") + part + "/Change");
        Tap(std::string("Account/") + form + "/Window/Close");
    }
    Tap("Account/Identity/Window/Email/Change");
    const std::string form = "Account/Password/Window/";
    auto& yes = *Engine::FindObject(form + "Yes").Get<Engine::Button>();
    struct Case {
        const char* wanted;
        bool isAllowed;
    };
    for (const Case& c : {Case{"12345", false}, Case{"!!!!!!", false}, Case{"\u5bb6\u5bb6\u5bb6\u5bb6\u5bb61", true}}) {
        Type(form + "New", c.wanted);
        Type(form + "Again", c.wanted);
        EXPECT_EQ(yes.IsInteractable(), c.isAllowed) << c.wanted;
        EXPECT_EQ(IsSeen(form + "NewWrong"), !c.isAllowed) << c.wanted;
    }
    Type(form + "New", "supper2");
    EXPECT_FALSE(yes.IsInteractable()) << "it is repeated after each change";
    Type(form + "Again", "supper2");
    said["/service/email/secret"] = "!AUTHENTICATION_FAILED";
    Tap(form + "Yes");
    EXPECT_TRUE(IsSeen(form + "OldWrong"));
    said["/service/email/secret"] = "{}";
    Tap(form + "Yes");
    EXPECT_EQ(asked.back(), "/service/email/secret supper2");
    EXPECT_EQ(News("Account"), "TavrinPass/PASSWORD_MODIFY_FINISH");
    Tap("Account/Popup/Window/Yes");

    Tap("Account/Identity/Window/Sid/Change");
    auto& keep = *Engine::FindObject("Account/SocialId/Window/Yes").Get<Engine::Button>();
    for (const Case& c : {Case{"ab", false}, Case{"1ab", false}, Case{"_ab", false}, Case{"a_1", true},
                          Case{"abcdefghijkl", true}, Case{"abcdefghijklm", false}, Case{"wren", true}}) {
        Type("Account/SocialId/Window/Field", c.wanted);
        EXPECT_EQ(keep.IsInteractable(), c.isAllowed) << c.wanted;
    }
    said["/player/sid"] = R"({"Sid": "wren#12"})";
    Tap("Account/SocialId/Window/Yes");
    Tap("Account/SocialIdQuestion/Window/Yes");
    EXPECT_EQ(Text(page, "Window/Sid/Id/Name") + Text(page, "Window/Sid/Id/Tag"), "wren#12");
    EXPECT_FALSE(IsSeen("Account/Identity/Window/Sid/Change")) << "it is chosen once";

    PressBack();
    Run(40);
    EXPECT_FALSE(visit->Result());
    EXPECT_FALSE(IsSeen("Account"));
}

TEST_F(SettingKitTest, WhoeverLogsOutIsForgotten) {
    Open();
    Tap("Account/Identity/Window/No");
    PressBack();
    Engine::FindObject("Account/LogOut/Window/Yes").Get<Engine::Button>()->Click();
    Run(40);
    EXPECT_TRUE(IsSeen("Account/Identity")) << "he has thought better of it";
    Tap("Account/Identity/Window/No");
    {
        const FullDisk full;
        Tap("Account/LogOut/Window/Yes");
    }
    EXPECT_TRUE(visit->Result());
    EXPECT_EQ(Device().Service(), "");
}

TEST_F(SettingKitTest, NothingIsLeftOverTheGameWhenNobodyAnswers) {
    said["/player/info"] = "{}";
    Open();
    EXPECT_EQ(News("Account"), "TavrinPass/UNKNOWN_ERROR") << "it would be a page about nobody";
    Tap("Account/Popup/Window/Yes");
    said.erase("/player/info");
    Open();
    EXPECT_EQ(News("Account"), "TavrinPass/NETWORK_ERROR");
    Tap("Account/Popup/Window/Yes");
    EXPECT_FALSE(visit->Result());
    EXPECT_FALSE(IsSeen("Account"));
}

// There is no button for it.
TEST_F(KitTest, ASocialNetworkIsTiedToAnAccount) {
    const KitPage<SettingKitView> page(app, "information-management");
    LoginModel model(app);
    ProfileModel profile;
    InformationPresenter presenter({.EmailView = (*page).EmailInformationView(),
                                    .SocialView = (*page).InformationView(),
                                    .LoadingView = (*page).LoadingView(),
                                    .NimbraUser = *user,
                                    .LoginModel = model,
                                    .ProfileModel = profile,
                                    .PopupView = (*page).PopupView(),
                                    .LogOutPopupView = (*page).LogOutPopupView(),
                                    .Http = app.Http()});
    stage.Work.Add(Gyre::IntentTool::RunAll(Gyre::Intent([&](auto& next) { return presenter.Run(next); }))->Do());
    NullSocialLogin network;
    const auto bind = [&] {
        stage.Work.Add(presenter.BindSocialAccount(
            network, [&](std::string token) { return user->BindFacebookAccount(std::move(token)); }));
        Run(60);
    };
    said["/service/facebook/bind"] = "!RECORD_COLLISION";
    bind();
    EXPECT_EQ(asked.back(), "/service/facebook/bind null_token");
    EXPECT_EQ(News("Account"), "TavrinPass/RECORD_COLLISION");
    Tap("Account/Popup/Window/Yes");

    said["/service/facebook/bind"] = "{}";
    said["/player/info"] = R"({"Sid": "wren#12", "Credentials": {"Facebook": {"Faccebook_name": "Wren"}}})";
    bind();
    EXPECT_EQ(Text(Engine::FindObject("Account/Information"), "Window/Social/Name"), "Wren");
    stage.Work.Clear();
}

// A page of the web in place of a picture changes nothing.
TEST_F(SettingKitTest, ASocialNetworkBringsAPicture) {
    said["/player/info"] =
        R"({"Sid": "nobody", "Credentials": {"Facebook": {"Facebook_id": "a/b", "Faccebook_name": "W"}}})";
    const std::string address = "https://graph.facebook.com/a%2Fb/picture";
    said[address] = "<html>";
    Open();
    const Engine::SceneObject& page = Engine::FindObject("Account/Information");
    EXPECT_EQ(Text(page, "Window/Social/Name"), "W");
    EXPECT_EQ(Text(page, "Window/Sid/Id/Tag"), "");
    EXPECT_FALSE(IsSeen("Account/Information/Window/Social/Picture"));
    EXPECT_EQ(asked.back(), address);
}

}  // namespace
