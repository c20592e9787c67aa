/*
 * Drives the account settings windows the way a player would and checks what reaches the audio,
 * the storage, the analytics and the server. A test builds a page, hands the routine from a
 * presenter's Run to stage.Work, and lets frames pass so that the window can open. It then presses
 * controls by their path or calls the view's handlers directly, and lets more frames pass before
 * it looks at the outcome. SettingPageTest puts the main settings page on top, with the smaller
 * windows plugged in as functions, and keeps the visit so that a test can ask whether the game has
 * to begin anew.
 */
#include <gtest/gtest.h>

#include "account/DebugConsolePresenter.h"
#include "account/LanguageChangePresenter.h"
#include "account/PlayerNamePresenter.h"
#include "account/PlayerPortraitPresenter.h"
#include "account/PlayerSettingPresenter.h"
#include "account/VolumeSettingPresenter.h"
#include "account/kit/LoginModel.h"
#include "app/samples/PageTest.h"
#include "data/player/QualitySettingManager.h"
#include "engine/io/Preferences.h"
#include "engine/text/Localization.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Slider.h"
#include "net/nimbra/NimbraContext.h"
#include "ui/common/IAudioManagerPresenter.h"
#include "ui/shell/CheckPanel.h"
#include "ui/shell/CommonDialogs.h"

namespace {

using namespace Tavrin;
using namespace Tavrin::Omber;
using Engine::SceneObject;

struct SettingsTest : PageTest {
    // The page is switched off as soon as it is built, so a test that later finds it active knows
    // that a presenter opened it. The component is dereferenced unchecked, so the named page must
    // carry a View.
    template <class View>
    View& Make(const char* name) {
        SceneObject& page = stage.Make(name);
        page.SetActive(false);
        return *page.Get<View>();
    }
};

// Keeps the locale codes in the order they were told, so that a test can check both their number
// and their sequence.
struct Locales : Analytics::AnalyticsMock {
    std::vector<std::string> told;
    void SetLocale(const std::string& locale) override { told.push_back(locale); }
};

TEST_F(SettingsTest, ALanguageIsTakenWhenItIsConfirmed) {
    auto& texts = app.Part<Engine::Localization>();
    auto& view = Make<GUI::LanguageChangePanel>("pages/settings/language");
    Locales locales;
    GUI::LanguageChangePresenter presenter(view, locales, texts, app.Part<Engine::Preferences>());
    // Asks for the mark's own state and not that of the window around it, because the last check
    // of this test reads a mark after the window has closed.
    const auto isMarked = [&](const char* row) {
        return view.Object().FindChild(std::string("Window/") + row + "/Chosen")->IsActiveSelf();
    };
    // One whole visit: thirty frames to open, a row, an answer, thirty frames to close. The mark
    // has to move within the press itself, as no frame passes before it is checked. The same
    // presenter is run three times, so Run must leave it ready for another visit.
    const auto choose = [&](const char* row, const char* answer) {
        stage.Work.Add(presenter.Run());
        Run(30);
        Press(view.Object(), (std::string("Window/") + row).c_str());
        EXPECT_TRUE(isMarked(row));
        Press(view.Object(), answer);
        Run(30);
        EXPECT_FALSE(view.Object().IsActive());
    };
    // Marking a row is not yet choosing it: after No the language stays English and the analytics
    // hear nothing.
    choose("Japanese", "Window/No");
    EXPECT_EQ(texts.Language(), "English");
    EXPECT_THAT(locales.told, testing::IsEmpty());
    choose("Korean", "Window/Yes");
    EXPECT_EQ(texts.Language(), "Korean");
    // One language goes by three spellings here: the row is "Traditional", the texts say "Chinese
    // (Traditional)" and the analytics are told "zh_TW".
    choose("Traditional", "Window/Yes");
    EXPECT_EQ(texts.Language(), "Chinese (Traditional)") << "as the texts call it";
    EXPECT_THAT(locales.told, testing::ElementsAre("ko_KR", "zh_TW"));

    view.OnChangeLocaleButton("tlh");
    EXPECT_TRUE(isMarked("Traditional")) << "an unknown code changes nothing";
}

TEST_F(SettingsTest, VolumesAreHeardAtOnceAndComeBackWhenCancelled) {
    const GUI::PageServices& services = stage.Services();
    // Stored before the presenter is built, because the audio must already play at 0.75 before Run
    // is called.
    services.storage.SetMusicVolume(0.75f);
    auto& view = Make<GUI::VolumeSettingPanel>("pages/settings/sound");
    GUI::VolumeSettingPresenter presenter(view, services.audio, services.storage);
    EXPECT_EQ(services.audio.MusicVolume(), 0.75f);
    stage.Work.Add(presenter.Run());
    Run(30);
    EXPECT_EQ(view.musicScrollbar->Value(), 0.75f);
    // No frame passes between moving the slider and the checks, so the new volume has to reach
    // both the audio and the storage within SetValue.
    view.musicScrollbar->SetValue(0);
    EXPECT_EQ(services.audio.MusicVolume(), 0);
    EXPECT_EQ(services.storage.GetMusicVolume(), 0) << "kept before it is confirmed";
    EXPECT_EQ(services.storage.GetSFXVolume(), 1);
    // Going back counts as cancelling. The storage already holds 0 by now, so the presenter must
    // have remembered the 0.75 from the opening to put it back in both places.
    PressBack();
    Run(30);
    EXPECT_EQ(services.audio.MusicVolume(), 0.75f);
    EXPECT_EQ(services.storage.GetMusicVolume(), 0.75f);
    EXPECT_FALSE(view.Object().IsActive());
}

TEST_F(SettingsTest, ANameIsMeasuredAskedForAndSent) {
    auto& view = Make<GUI::PlayerNamePanel>("pages/settings/name");
    GUI::PlayerNamePresenter presenter(view, stage.Services(), app.Random());
    int left = 0;
    presenter.OnLeaveEnded.Connect([&] { ++left; });
    stage.Work.Add(presenter.Run(false, false));
    Run(30);
    auto& field = Part<Engine::InputField>(view.Object(), "Window/Field");
    CheckPanel& question = *stage.Services().dialogs->checkPanelSmall;
    // The view is given the field's text and not the name itself, so whatever the field drops
    // while the text is set is gone before the name is measured.
    const auto confirm = [&](const std::string& name) {
        field.SetText(name);
        view.OnEndEditName(field.Text());
        Press(view.Object(), "Window/Yes");
    };
    struct Case {
        std::string name;
        bool isAsked;
    };
    // The limit is sixteen, and a Chinese character weighs two: eight of them make 16 and pass,
    // nine make 18 and fail, just as seventeen digits do. The refused names come first, so the
    // error they raise must also vanish again once a good name follows.
    for (const Case& c :
         {Case{"", false}, Case{"12345678901234567", false},
          Case{"\u5bb6\u5bb6\u5bb6\u5bb6\u5bb6\u5bb6\u5bb6\u5bb6\u5bb6", false}, Case{"1234567890123456", true},
          Case{"\u5bb6\u5bb6\u5bb6\u5bb6\u5bb6\u5bb6\u5bb6\u5bb6", true}}) {
        confirm(c.name);
        EXPECT_EQ(question.IsShown(), c.isAsked) << c.name;
        EXPECT_EQ(view.Object().FindChild("Window/Error")->IsActiveSelf(), !c.isAsked) << c.name;
        if (c.isAsked) {
            // Answering No clears the question away before the next name is tried, and the check
            // after the loop shows that it sent nothing.
            question.noButton->Click();
            Run(30);
        }
    }
    EXPECT_THAT(Sent("/p/info"), testing::IsEmpty());

    answers["/p/info"] = R"({"name": "Wrenny", "avatarId": "101"})";
    confirm("Wren\U0001F642ny");
    EXPECT_EQ(field.Text(), "Wrenny") << "emoji can't be written";
    question.yesButton->Click();
    Run(60);
    ASSERT_EQ(Sent("/p/info").size(), 1u);
    EXPECT_THAT(Sent("/p/info")[0], testing::HasSubstr("Wrenny"));
    EXPECT_EQ(left, 1);
}

TEST_F(SettingsTest, OfTheOwnedPortraitsTheChosenOneIsSent) {
    auto& view = Make<GUI::PlayerPortraitPanel>("pages/settings/portrait");
    GUI::PlayerPortraitPresenter presenter(view, stage.Services());
    const auto open = [&] {
        stage.Work.Add(presenter.Run());
        Run(60);
    };
    open();
    int cells = 0;
    // Children that are switched off add nothing to the count. Eight active cells for five
    // portraits mean rows of four, the second filled up with three cells that hold no portrait.
    for (const SceneObject* cell : view.Object().FindChild("Window/View/Content")->Children()) {
        cells += cell->IsActiveSelf();
    }
    EXPECT_EQ(cells, 8) << "five portraits in two whole rows";
    view.OnClickPortrait("h0003s3");
    Press(view.Object(), "Window/No");
    Run(30);
    EXPECT_THAT(Sent("/p/info"), testing::IsEmpty());
    // The same presenter opens a second time after No, and the portrait is picked again before it
    // is confirmed.
    open();
    view.OnClickPortrait("h0003s3");
    Press(view.Object(), "Window/Yes");
    Run(30);
    EXPECT_TRUE(view.Object().IsActive()) << "nobody has answered";
    // The answer has to be in place before Yes is pressed in the warning, because that press sends
    // the request again. This gives two requests: one that went unanswered and one that closes the
    // window. Both hold 102 although h0003s3 was clicked, so the picture's name is turned into an
    // id on the way.
    answers["/p/info"] = R"({"name": "Wren", "avatarId": "102"})";
    Press(stage.Services().dialogs->Object(), "Warnings/Warning/Question/Window/Buttons/Yes");
    Run(60);
    EXPECT_FALSE(view.Object().IsActive());
    ASSERT_EQ(Sent("/p/info").size(), 2u);
    EXPECT_THAT(Sent("/p/info"), testing::Each(testing::HasSubstr("102")));
}

// The order of the members matters: they are initialised as declared, so the panels, the two
// presenters and quality exist before the page's presenter takes them, and Open runs after the
// last of them.
struct SettingPageTest : SettingsTest {
    GUI::PlayerSettingPanel& view = Make<GUI::PlayerSettingPanel>("pages/settings");
    GraphicQualityPanel& sharpness = Make<GraphicQualityPanel>("pages/settings/sharpness");
    GUI::PlayerNamePanel& names = Make<GUI::PlayerNamePanel>("pages/settings/name");
    GUI::PlayerNamePresenter name{names, stage.Services(), app.Random()};
    GUI::PlayerPortraitPanel& portraits = Make<GUI::PlayerPortraitPanel>("pages/settings/portrait");
    GUI::PlayerPortraitPresenter portrait{portraits, stage.Services()};
    QualitySettingManager quality{stage.Services().storage, app.Part<Engine::Screen>()};
    // Counts how often the language or the volume window was asked for.
    int opened = 0;
    // The language routine sets this itself and goes on yielding until a test clears it, which
    // keeps a window open for as long as the test likes.
    bool isOpen = false;
    // What the account window answers when it is opened.
    bool logsOut = false;
    // Language stays open until isOpen is cleared, volume and socialId end at once, and playerName
    // and portrait run the real presenters. The quality view is a shared_ptr with no owner behind
    // it, so letting go of it never deletes the panel.
    GUI::PlayerSettingPresenter presenter{
        view,
        stage.Services(),
        quality,
        {.language = [this]() -> Tessel::Routine {
             ++opened;
             for (isOpen = true; isOpen;) co_yield Tessel::NextFrame;
         },
         .volume = [this] { return ++opened, Tessel::Routine(); },
         .playerName = [this] { return name.Run(false, false); },
         .portrait = [this] { return portrait.Run(); },
         .socialId = [] { return Tessel::Routine(); },
         .quality = [this] { return std::shared_ptr<GUI::IGraphicQualityView>(std::shared_ptr<void>(), &sharpness); },
         .account =
             [this](Tessel::IReturn<bool>& ret) {
                 // The answer is given before the empty routine is returned, so it is there by the
                 // time that routine ends.
                 ret.Accept(logsOut);
                 return Tessel::Routine();
             }}};
    // The visit begun by the latest Open. Its Result says whether the game has to begin anew.
    Tessel::MonadPtr<bool> visit;

    SettingPageTest() { Open(); }
    void Open() {
        visit = Tessel::Monad::Do<bool>([this](Tessel::IReturn<bool>& restarts) { return presenter.Run(restarts); });
        stage.Work.Add(visit->Do());
        Run(60);
    }
};

TEST_F(SettingPageTest, OneThingOpensAtATime) {
    view.OnClickChangeLanguage();
    // The second click comes before a frame has passed, and must be ignored although the first
    // window has hardly begun.
    view.OnClickModifyVolume();
    Run();
    EXPECT_EQ(opened, 1);
    PressBack();
    Run(30);
    EXPECT_TRUE(view.Object().IsActive()) << "not under an open window";
    // One frame lets the language routine see the flag and end; after that the page itself answers
    // to going back.
    isOpen = false;
    Run();
    PressBack();
    Run(30);
    EXPECT_FALSE(view.Object().IsActive());
    EXPECT_FALSE(visit->Result());
}

TEST_F(SettingPageTest, AnotherSharpnessBeginsAnew) {
    view.OnClickGraphicQuality();
    Run(30);
    Press(sharpness.Object(), "Window/High");
    // High is picked but refused, so the quality stays at Mid and the page stays open. The same
    // choice with Yes below changes the quality and ends the visit with true.
    Press(sharpness.Object(), "Window/No");
    Run(30);
    EXPECT_EQ(quality.DeviceGraphicsQuality(), GraphicsQuality::Mid);
    EXPECT_TRUE(view.Object().IsActive());
    view.OnClickGraphicQuality();
    Run(30);
    Press(sharpness.Object(), "Window/High");
    Press(sharpness.Object(), "Window/Yes");
    Run(60);
    EXPECT_EQ(quality.DeviceGraphicsQuality(), GraphicsQuality::High);
    EXPECT_FALSE(view.Object().IsActive());
    EXPECT_TRUE(visit->Result());
}

TEST_F(SettingPageTest, WhoeverLogsOutBeginsAnew) {
    view.OnClickAccountSetting();
    Run(30);
    EXPECT_TRUE(view.Object().IsActive());
    // Set beforehand, so that finding it false at the end shows that logging out cleared it.
    stage.Services().storage.SetHasReadGuild(true);
    logsOut = true;
    view.OnClickAccountSetting();
    Run(60);
    EXPECT_TRUE(visit->Result());
    EXPECT_FALSE(stage.Services().storage.HasReadGuild());
}

TEST_F(SettingPageTest, WhoeverHasToLogInAgainBeginsAnew) {
    // From here on each request fails this way. The page was opened by the fixture before this,
    // but the second Open below has to manage under the same failing answer.
    app.Http().answer = [](const Engine::HttpRequest&) {
        return Engine::HttpResponse{400, R"({"error": "SESSION_EXPIRED"})"};
    };
    // The visit must not end until the warning has been read. After Yes the settings page closes
    // as well, although the request failed in a window opened from it.
    const auto readWarning = [this] {
        Run(30);
        EXPECT_FALSE(visit->Result());
        Press(stage.Services().dialogs->Object(), "Warnings/Warning/Question/Window/Buttons/Yes");
        Run(60);
        EXPECT_TRUE(visit->Result());
        EXPECT_FALSE(view.Object().IsActive());
    };
    view.OnClickChangePlayerPortrait();
    Run(60);
    portraits.OnClickPortrait("h0003s3");
    Press(portraits.Object(), "Window/Yes");
    readWarning();

    Open();
    view.OnClickChangePlayerName();
    Run(60);
    Press(names.Object(), "Window/Yes");
    stage.Services().dialogs->checkPanelSmall->yesButton->Click();
    readWarning();
}

TEST_F(SettingPageTest, ExperienceIsCountedWithinTheLevel) {
    struct Case {
        int level, exp, from, next;
        const char* text;
        float part;
    };
    // The first case is 150 - 100 = 50 out of 200 - 100 = 100, so half the bar. A next of -1 means
    // that no level follows: dashes and a full bar, even at 8000 of 8000, where the difference is
    // 0.
    for (const Case& c : {Case{17, 150, 100, 200, "50/100", 0.5f}, Case{60, 9000, 8000, -1, "-/-", 1},
                          Case{59, 8000, 8000, -1, "-/-", 1}}) {
        view.UpdateExp(c.level, c.exp, c.from, c.next);
        EXPECT_EQ(Text(view.Object(), "Player/Tray/Exp"), c.text);
        EXPECT_EQ(view.Object().FindChild("Player/Tray/Bar/Track/Fill")->Rect()->AnchorMax().x, c.part);
    }
}

TEST_F(SettingsTest, TheConsoleShowsNoTokenAndSaysWhetherToBeginAnew) {
    auto& view = Make<GUI::ModalPanel>("pages/settings/console");
    const auto key = std::make_shared<const Crypto::KeyHolder>(std::string(16, ' '));
    const auto account =
        Nimbra::NimbraTools::CreateClient(app.Http(), app.Clock(), {"http://account.example", "", "", "", key})
            ->WithUser({"a secret 1234", "", ""});
    QualitySettingManager quality(stage.Services().storage, app.Part<Engine::Screen>());
    TavrinPass::LoginModel(app).Succeed("guest", "a code", {});
    // Builds a new LoginModel for each question, so the answer is what the app has kept and not
    // what one object remembers.
    const auto service = [&] { return TavrinPass::LoginModel(app).Service(); };
    GUI::DebugConsolePresenter presenter(app, view, stage.Services(), *account, "https://game.example", quality);
    const auto run = [&](const char* button) {
        const auto visit =
            Tessel::Monad::Do<bool>([&](Tessel::IReturn<bool>& restarts) { return presenter.Run(restarts); });
        stage.Work.Add(visit->Do());
        Run();
        // The token has thirteen characters: nine become stars and the last four stay readable.
        EXPECT_EQ(Text(view.Object(), "Window/Token"), "AT:*********1234");
        EXPECT_EQ(Text(view.Object(), "Window/Server"), "[DEV] game.example");
        // The choice goes round in a circle. The second run starts from the Mid that the first one
        // left, and three more presses lead back to it.
        for (int i = 0; i < 3; ++i) Press(view.Object(), "Window/Sharper");
        EXPECT_EQ(Text(view.Object(), "Window/Quality"), "Quality: Mid");
        Press(view.Object(), button);
        EXPECT_FALSE(view.Object().IsActive());
        return visit->Result();
    };
    // Close and LogOut differ in both result and effect: the first leaves the login alone and
    // answers false, the second empties it and answers true.
    EXPECT_FALSE(run("Window/Close"));
    EXPECT_EQ(service(), "guest");
    EXPECT_TRUE(run("Window/LogOut"));
    EXPECT_EQ(service(), "");
}

}  // namespace
