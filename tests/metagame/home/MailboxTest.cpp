#include "metagame/home/MailboxPresenter.h"

#include <gtest/gtest.h>

#include "app/samples/PageTest.h"
#include "engine/ui/Image.h"
#include "ui/shell/CommonDialogs.h"
#include "ui/shell/InformPanel.h"

namespace {

using namespace Tavrin;
using namespace Tavrin::Omber;
using Engine::SceneObject;
using testing::ElementsAre;

constexpr const char* kChest = R"("chest": {"msgId": "chest", "attType": "128", "attCount": 1, "timestamp": 1778609040,
    "mailLocales": {"en_US": {"title": "Lost luggage", "body": "Is it yours?"}}})";
constexpr const char* kStrange = R"("strange": {"msgId": "strange", "attType": "99999", "attCount": 2,
    "mailLocales": {"xx_XX": {"title": "?"}}})";
constexpr const char* kPlain = R"("plain": {"msgId": "plain", "attType": "none", "attCount": 0,
    "mailLocales": {"en_US": {"title": "Lamps", "body": "None is lit."}}})";

std::string Mails(const std::string& unread, const std::string& read) {
    return R"({"newMails": {)" + unread + R"(}, "readMails": {)" + read + "}}";
}

struct MailboxTest : PageTest {
    SceneObject& page = stage.Make("pages/mailbox");
    GUI::MailboxPresenter presenter{
        [this] { return std::shared_ptr<GUI::IMailboxView>(std::shared_ptr<void>(), page.Get<GUI::MailboxPanel>()); },
        stage.Services()};
    Tessel::MonadPtr<Tessel::None> visit =
        Tessel::Monad::Do<Tessel::None>([this](Tessel::IReturn<Tessel::None>& ret) { return presenter.Run(ret); });

    MailboxTest() { page.SetActive(false); }
    void Open(const std::string& mails) {
        answers["/p/mails"] = mails;
        stage.Work.Add(visit->Do());
        Run(40);
    }
    // The letters under a tab, from above.
    std::vector<std::string> Letters(const char* tab) const {
        std::vector<std::string> titles;
        for (const SceneObject* row :
             page.FindChild("Way/Panel")->FindChild(tab)->FindChild("View/Content")->Children()) {
            if (row->IsActiveSelf()) titles.push_back(Text(*row, "Title"));
        }
        return titles;
    }
    SceneObject& Notice() const { return stage.Services().dialogs->informPanel->Object(); }
};

TEST_F(MailboxTest, ALetterIsOpenedOnceAndMovesOver) {
    Open(Mails(std::string(kChest) + "," + kPlain, ""));
    EXPECT_TRUE(page.IsActive());
    EXPECT_TRUE(presenter.HasNewMails());
    EXPECT_THAT(Letters("Unread"), ElementsAre("Lost luggage", "Lamps"));
    EXPECT_TRUE(page.FindChild("Way/Panel/Read/Empty")->IsActiveSelf());

    answers["/p/mails/read"] =
        R"({"deltaItems": {"1001": {"id": "1001", "count": 300}}, "items": {}, "level": 18}, "meta": {})";
    Press(page, "Way/Panel/Unread/View/Content/Letter#2");
    EXPECT_EQ(Text(Notice(), "Window/Place/WithItem/Ribbon/Label"), "Lost luggage");
    EXPECT_EQ(Text(Notice(), "Window/Buttons/Yes/Label"), "Take it");
    EXPECT_THAT(Sent("/p/mails/read"), ElementsAre());
    answers["/p/mails"] = Mails(kPlain, kChest);
    Press(Notice(), "Window/Buttons/Yes");
    Run(200);
    EXPECT_THAT(Sent("/p/mails/read"), ElementsAre(testing::HasSubstr(R"(["chest"])")));
    Press(page, "Rewards/Chests/Treasure/List/Take");
    Run(30);
    ASSERT_TRUE(page.FindChild("Rewards/LevelUp")->IsActive()) << "he was at 17";
    Press(page, "Rewards/LevelUp/Window/Buttons/Yes");
    EXPECT_THAT(Letters("Unread"), ElementsAre("Lamps"));
    EXPECT_THAT(Letters("Read"), ElementsAre("Lost luggage"));

    Press(page, "Way/Tabs/Read");
    Press(page, "Way/Panel/Read/View/Content/Letter#2");
    EXPECT_EQ(Text(Notice(), "Window/Buttons/Yes/Label"), "All right");
    Press(Notice(), "Window/Buttons/Yes");
    EXPECT_EQ(Sent("/p/mails/read").size(), 1u) << "what was read is only shown again";
    PressBack();
    Run(30);
    EXPECT_FALSE(page.IsActive());
    EXPECT_TRUE(stage.Work.Count() == 1 && !visit->Error());
}

TEST_F(MailboxTest, ShowsWhatItCanOfALetterThatItDoesntKnow) {
    Open(Mails(std::string(kStrange) + "," + kPlain, ""));
    EXPECT_THAT(Letters("Unread"), ElementsAre("", "Lamps"));
    const SceneObject& row = *page.FindChild("Way/Panel/Unread/View/Content/Letter#2");
    EXPECT_TRUE(Part<Engine::Image>(row, "Slot/Icon").IsEnabled()) << "a neutral picture";
    answers["/p/mails/read"] = R"({"deltaItems": {"99999": {"id": "99999", "count": 2}}, "items": {}}, "meta": {})";
    answers["/p/mails"] = Mails(kPlain, kStrange);
    Press(page, "Way/Panel/Unread/View/Content/Letter#2");
    Press(Notice(), "Window/Buttons/Yes");
    Run(40);
    EXPECT_THAT(Letters("Unread"), ElementsAre("Lamps"));
}

TEST_F(MailboxTest, TouchesDuringAClaimWaitTheirTurn) {
    Open(Mails(std::string(kChest) + "," + kPlain, ""));
    auto& view = *page.Get<GUI::MailboxPanel>();
    answers["/p/mails/read"] = R"({"items": {}}, "meta": {})";
    view.OnReadingMail.Raise("plain");
    view.OnReadingMail.Raise("chest");
    view.OnReadingMail.Raise("gone");
    for (int i = 0; i < 2; ++i) {
        Run(20);
        Press(Notice(), "Window/Buttons/Yes");
        Run(40);
    }
    EXPECT_THAT(Sent("/p/mails/read"), ElementsAre(testing::HasSubstr("plain"), testing::HasSubstr("chest")));
    EXPECT_FALSE(Notice().IsActive());
}

TEST_F(MailboxTest, WhoeverHasToLogInAgainNeedntCloseIt) {
    Open(Mails(kChest, ""));
    app.Http().answer = [](const Engine::HttpRequest&) {
        return Engine::HttpResponse{400, R"({"error": "SESSION_EXPIRED"})"};
    };
    Press(page, "Way/Panel/Unread/View/Content/Letter#2");
    Press(Notice(), "Window/Buttons/Yes");
    Run(40);
    PressBack();  // the warning
    Run(40);
    EXPECT_FALSE(page.IsActive());
    EXPECT_TRUE(visit->Error());
}

TEST_F(MailboxTest, WithoutLettersItDoesntOpen) {
    answers["/p/mails"] = R"({"newMails": 5})";
    app.Http().answer = [](const Engine::HttpRequest&) {
        return Engine::HttpResponse{400, R"({"error": "INVALID_ARGUMENT"})"};
    };
    stage.Work.Add(visit->Do());
    Run(20);
    PressBack();  // what is wrong
    EXPECT_TRUE(visit->Error());
    EXPECT_FALSE(page.IsActive());
}

}  // namespace
