#include "app/samples/PageTest.h"
#include "data/design/GameData.h"
#include "data/player/LocalStorage.h"
#include "guild/model/FakeGuildSystem.h"
#include "guild/tab/GuildPageHosts.h"
#include "guild/tab/GuildPresenter.h"
#include "net/backend/IBackendUser.h"
#include "net/http/RequestError.h"
#include "ui/shell/FunctionBar.h"
#include "ui/shell/IWarningView.h"
#include "ui/shell/PageQueue.h"

using namespace Tavrin::Omber::GUI;
using namespace Tavrin::Omber::GUI::Guild;
using Tavrin::Gyre::Block;
using Tavrin::Tessel::IReturn;
using Tavrin::Tessel::NextFrame;
using Tavrin::Tessel::Routine;

namespace {

// Says when it is there: "+home … -home".
template <class Base>
struct Page : Base {
    std::string& trace;
    std::string name;
    PageQueue queue;
    Engine::ErrorPtr error;

    Page(std::string& trace, std::string name) : trace(trace), name(std::move(name)) {}
    Routine Run(std::string, IReturn<Block>& ret) override {
        queue.Open();
        trace += "+" + name + " ";
        co_yield queue.Serve();
        if (error) {
            ret.Fail(std::exchange(error, nullptr));
            co_return;
        }
        ret.Accept([this]() -> Routine {
            trace += "-" + name + " ";
            co_return;
        });
    }
    void Interrupt(std::string) override { queue.Interrupt(); }
    void Fail(const char* code) {
        error = std::make_shared<const Tavrin::Net::RequestException>(
            std::make_shared<const Tavrin::Net::RequestError>(code, ""));
        queue.Interrupt();
    }
};

struct Frame : IGuildManagementView, Engine::Referable, ILoadingOverlayView {
    std::string& trace;
    std::string dots = "....";
    int loading = 0;

    explicit Frame(std::string& trace) : trace(trace) {}
    Routine PreEnter() override { return {}; }
    Routine Enter(bool enrolled) override {
        trace += enrolled ? "(member) " : "(guest) ";
        return {};
    }
    Routine Leave() override {
        trace += "left ";
        return {};
    }
    ILoadingOverlayView& LoadingIcon() override { return *this; }
    void SetTabTipIconStatus(int index, bool active) override {
        dots[static_cast<std::size_t>(index)] = active ? 'x' : '.';
    }
    void Select(int) override {}
    void Show() override { ++loading; }
    void Hide() override { --loading; }
};

struct GuildTabTest : PageTest {
    struct Warnings : IWarningView {
        std::string& trace;
        explicit Warnings(std::string& trace) : trace(trace) {}
        Routine ShowPlainText(std::string) override {
            trace += "warning ";
            return {};
        }
    };

    FunctionBar bar;
    std::string trace;
    Warnings warnings{trace};
    Frame frame{trace};
    const std::shared_ptr<FakeGuildSystem> guilds = std::make_shared<FakeGuildSystem>(
        stage.Services().user.Player(), stage.Services().data, app.Random(), app.Clock());
    const std::shared_ptr<IGuildModel> model = guilds;
    Page<ITabPresenter> home{trace, "home"}, team{trace, "team"};
    Page<IGuildAssistantPresenter> prestige{trace, "prestige"};
    Page<IGuildStorePresenter> market{trace, "market"};
    Engine::Signal<const GuildStatusData&> entered;
    Engine::Signal<const GuildData&> changed;
    GuildPresenter presenter{{.view = frame,
                              .model = model,
                              .functionalView = bar,
                              .storage = stage.Services().storage,
                              .warningView = warnings,
                              .home = home,
                              .team = team,
                              .assistant = prestige,
                              .store = market,
                              .guildEnteredChanged = entered,
                              .guildDataChanged = changed}};
    std::shared_ptr<Tavrin::Tessel::IMonad<Block>> visit;

    void Enter() {
        visit = Tavrin::Tessel::Monad::Do<Block>([this](IReturn<Block>& ret) { return presenter.Run({}, ret); });
        stage.Work.Add(visit->Do());
        Run(10);
    }
    std::string Happened(int frames = 10) {
        Run(frames);
        return std::exchange(trace, {});
    }
    void Do(const std::shared_ptr<Tavrin::Tessel::AnyMonad>& job) { stage.Work.Add(job->Do()); }
};

TEST_F(GuildTabTest, EachFindsHisPages) {
    Enter();
    EXPECT_EQ(Happened(), "(guest) +home ");
    frame.OnSelect.Raise(3);
    EXPECT_EQ(Happened(), "") << "there is no market";
    frame.OnSelect.Raise(1);
    EXPECT_EQ(Happened(), "-home +prestige ");
    Do(guilds->CreateGuild("Owls", ""));
    EXPECT_EQ(Happened(), "-prestige left (member) +home ") << "now there is a guild";
    frame.OnSelect.Raise(3);
    frame.OnSelect.Raise(1);
    EXPECT_EQ(Happened(), "-home +team ") << "the last one counts";
    team.Fail("DO_NOT_HAVE_GUILD");
    EXPECT_EQ(Happened(), "left warning (member) +home ");
    presenter.Interrupt({});
    EXPECT_EQ(Happened(), "-home ");
    EXPECT_FALSE(visit->Error());
    EXPECT_FALSE(changed.HasHandlers());
    EXPECT_EQ(frame.loading, 0);

    Enter();
    Happened();
    home.Fail("SESSION_ERROR");
    EXPECT_EQ(Happened(), "left warning ");
    EXPECT_EQ(visit->Error()->Code(), "SESSION_ERROR");
    EXPECT_FALSE(changed.HasHandlers());
}

TEST_F(GuildTabTest, APageComesAnewInAnotherLanguage) {
    Enter();
    frame.OnSelect.Raise(1);
    Happened();
    app.SetLanguage("Korean");
    EXPECT_EQ(Happened(), "-prestige +prestige ");
    presenter.Interrupt({});
    Happened();
    app.SetLanguage("English");
    EXPECT_EQ(Happened(), "");
}

TEST_F(GuildTabTest, TheDotsSayWhatWaits) {
    auto& storage = stage.Services().storage;
    Enter();
    EXPECT_FALSE(bar.hasGuildTip);
    EXPECT_TRUE(storage.HasReadGuild());
    Do(guilds->CreateGuild("Owls", ""));
    Run(20);
    EXPECT_EQ(frame.dots, "..xx");
    EXPECT_TRUE(bar.hasGuildTip);
    EXPECT_FALSE(storage.HasReadGuild()) << "the menu asks it when it comes back";

    GuildItemData item;
    item.ShelfNo = 2;
    market.StoreItemStatusChanged.Raise(item);
    EXPECT_EQ(frame.dots, "..xx");
    item.ShelfNo = 0;
    market.StoreItemStatusChanged.Raise(item);
    EXPECT_EQ(frame.dots, "..x.");
    changed.Raise({.CanLevelUp = true});
    EXPECT_EQ(frame.dots, "x.x.");
    changed.Raise({});
    prestige.GuildAssistantSetChanged.Raise({});
    entered.Raise({});
    EXPECT_EQ(frame.dots, "....");
    EXPECT_FALSE(bar.hasGuildTip);
    EXPECT_TRUE(storage.HasReadGuild());
}

// A page whose question takes its time.
struct SlowPage final : GuildPageHost<> {
    std::string& trace;
    int& asked;
    SlowPage(GuildTabTest& test, int& asked)
        : GuildPageHost(test.model, test.warnings, &test.frame), trace(test.trace), asked(asked) {}
    Tavrin::Tessel::MonadPtr<bool> Check() override {
        ++asked;
        return Tavrin::Tessel::Monad::Do<bool>([](IReturn<bool>& ret) -> Routine {
            for (int i = 0; i < 30; ++i) co_yield NextFrame;
            ret.Accept(true);
        });
    }
    Routine RunPage(bool, IReturn<Block>&) override {
        trace += "shown ";
        co_return;
    }
    void InterruptPage() override {}
};

TEST_F(GuildTabTest, WhoeverGoesOnDoesntWait) {
    int asked = 0;
    SlowPage page(*this, asked);
    const auto run = Tavrin::Tessel::Monad::Do<Block>([&](IReturn<Block>& ret) { return page.Run({}, ret); });
    stage.Work.Add(run->Do());
    Run(3);
    EXPECT_EQ(frame.loading, 1);
    page.Interrupt({});
    EXPECT_EQ(Happened(2), "");
    EXPECT_EQ(frame.loading, 0);
    EXPECT_FALSE(run->Error());
    stage.Work.Add(run->Do());
    EXPECT_EQ(Happened(40), "shown ");
    EXPECT_EQ(asked, 2);
}

}  // namespace
