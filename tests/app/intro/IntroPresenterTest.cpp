#include "app/intro/IntroPresenter.h"

#include <gtest/gtest.h>

#include "app/StorePage.h"
#include "app/intro/Accounts.h"
#include "async/executors/Executor.h"
#include "data/player/RuntimePlayerInfoManager.h"
#include "engine/io/Preferences.h"
#include "engine/testing/TestApp.h"
#include "net/http/Brenvale.h"
#include "net/http/RequestError.h"

using namespace Tavrin;
using namespace Tavrin::Omber;
using namespace Tavrin::Tessel;
using testing::ElementsAre;

namespace {

using Steps = std::vector<std::string>;

struct View : GUI::IIntroView {
    Steps& steps;
    explicit View(Steps& into) : steps(into) {}
    void DisplayEnvironmentInfo(const EnvironmentInfo&) override {}
    void DisplayProgress(std::int64_t progress, std::int64_t total) override {
        steps.push_back(std::to_string(progress) + "/" + std::to_string(total));
    }
    void EnableStartButton() override { steps.push_back("ready"); }
    Routine Enter(std::string tag) override {
        steps.push_back(tag);
        return {};
    }
    Routine Leave() override {
        steps.push_back("leaves");
        return {};
    }
    Routine CheckLeaveApplication() override {
        steps.push_back("asks");
        return {};
    }
};

struct Warnings : GUI::IWarningView {
    Steps& steps;
    explicit Warnings(Steps& into) : steps(into) {}
    Routine ShowPlainText(std::string text) override {
        steps.push_back(text);
        return {};
    }
};

struct Terms : GUI::IFirstLoginView {
    Steps& steps;
    explicit Terms(Steps& into) : steps(into) {}
    Routine Show() override {
        steps.push_back("terms");
        return {};
    }
};

struct Publisher : IPublisherLogin {
    std::function<void()> callback;
    int logins = 0;
    std::string token = "token";
    void SetAccounts(std::shared_ptr<Nimbra::INimbraClient>, std::string) override {}
    void doLogin(std::function<void()> done) override {
        ++logins;
        callback = std::move(done);
    }
    const std::string& mToken() const override { return token; }
};

struct Game : Backend::IBackendClient {
    Engine::ErrorPtr error;
    MonadPtr<std::shared_ptr<Backend::IBackendUser>> Login(std::shared_ptr<Nimbra::INimbraUser>, std::int64_t,
                                                           Analytics::IAnalytics&) override {
        using User = std::shared_ptr<Backend::IBackendUser>;
        return error ? Monad::Failed<User>(error) : Monad::Of<User>({});
    }
    MonadPtr<None> CheckStatus() override { return Monad::NoneMonad(); }
};

struct Downloader : Dunmore::IDownloader {
    int total = 0, progress = 0;
    std::int64_t bytes = 0;
    int Total() const override { return total; }
    int Progress() const override { return progress; }
    std::int64_t Size() const override { return 100; }
    std::int64_t BytesDownloaded() const override { return bytes; }
    MonadPtr<None> Download() override { return Monad::NoneMonad(); }
};

struct IntroPresenterTest : testing::Test {
    Engine::TestApp app;
    Steps steps;
    View view{steps};
    Warnings warnings{steps};
    Terms terms{steps};
    Publisher publisher;
    Accounts accounts;
    Game game;
    Downloader downloader;
    RuntimePlayerInfoManager player{app.Part<Engine::Preferences>()};
    EnvironmentInfo environment;
    IntroResult result;
    GUI::IntroServices services{.app = app,
                                .nimbra = accounts,
                                .backend = game,
                                .publisher = publisher,
                                .downloader = downloader,
                                .player = player,
                                .envInfo = environment,
                                // There is no user to prepare anything for.
                                .afterLogin = [](auto&) { return Routine(); },
                                .loadingOverlay = {}};
    GUI::IntroPresenter presenter{view, warnings, terms, services, result};
    Executor executor;

    void Frames(int count) {
        for (int i = 0; i < count; ++i) executor.Resume(0.1f);
    }
    void LogIn() {
        view.onClicked.Raise();
        publisher.callback();
        Frames(3);
    }
};

TEST_F(IntroPresenterTest, TheButtonComesWithTheEndOfTheDownload) {
    downloader.total = 2;
    downloader.progress = 1;
    executor.Add(presenter.Run(false));
    Frames(1);
    view.onBackClicked.Raise();  // forgotten when the title is ready
    downloader.bytes = 100;
    downloader.progress = 2;
    Frames(3);
    EXPECT_THAT(steps, ElementsAre("WhitePanel", "0/100", "100/100", "ready"));
    view.onBackClicked.Raise();
    Frames(2);
    EXPECT_EQ(steps.back(), "asks");
}

TEST_F(IntroPresenterTest, TermsAreAcceptedOnceAndFailuresLeadBackToTheButton) {
    executor.Add(presenter.Run(true));
    Frames(2);
    game.error = Engine::MakeError("ASLEEP");
    view.onClicked.Raise();
    publisher.callback();
    view.onBackClicked.Raise();  // while he reads the terms
    Frames(3);
    EXPECT_THAT(steps, ElementsAre("BlackPanel", "ready", "terms", "Error/ASLEEP"));
    EXPECT_EQ(app.Part<Engine::Preferences>().GetInt("intro.tosAccepted"), 1);
    game.error = nullptr;
    steps.clear();
    view.onClicked.Raise();
    publisher.callback();
    view.onClicked.Raise();  // one is enough
    EXPECT_EQ(publisher.logins, 2);
    Frames(3);
    EXPECT_THAT(steps, ElementsAre("leaves"));
    EXPECT_TRUE(executor.Finished());
    view.onClicked.Raise();  // on the way out
    EXPECT_EQ(publisher.logins, 2);
}

TEST_F(IntroPresenterTest, ALoginMayEndAfterTheTitle) {
    {
        GUI::IntroPresenter other(view, warnings, terms, services, result);
        Executor own;
        own.Add(other.Run(true));
        own.Resume(0.1f);
        own.Resume(0.1f);
        view.onClicked.Raise();
        EXPECT_EQ(publisher.logins, 1);
    }
    publisher.callback();
    EXPECT_THAT(steps, ElementsAre("BlackPanel", "ready"));
}

TEST_F(IntroPresenterTest, ATooOldProgramIsSentToTheStore) {
    executor.Add(presenter.Run(true));
    Frames(2);
    // However the server says so.
    game.error = std::make_shared<Net::RequestException>(
        std::make_shared<Net::RequestError>("CLIENT_UPGRADE_REQUIRED", "too old"));
    LogIn();
    EXPECT_EQ(steps.back(), "Error/CLIENT_UPGRADE_REQUIRED");
    ASSERT_EQ(app.Opened().size(), 1u);
    EXPECT_TRUE(app.IsQuitting());
    // It may also say where the new one is.
    auto upgrade = std::make_shared<Net::ClientUpgradeError>();
    upgrade->Error = "CLIENT_UPGRADE_REQUIRED";
    upgrade->Url[std::string(Brenvale::PLATFORM)] = "https://store.example/omber";
    OpenStorePage(app, Net::RequestException(upgrade));
    EXPECT_EQ(app.Opened().back(), "https://store.example/omber");
}

}  // namespace
