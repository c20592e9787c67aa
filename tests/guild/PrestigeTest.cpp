#include <gtest/gtest.h>

#include "app/samples/PageTest.h"
#include "engine/math/Random.h"
#include "engine/ui/Image.h"
#include "engine/ui/Slider.h"
#include "guild/model/FakeGuildSystem.h"
#include "guild/prestige/DonationStrategy.h"
#include "guild/prestige/GuildAssistantPagePanel.h"
#include "guild/prestige/GuildAssistantPresenter.h"
#include "net/backend/IBackendUser.h"
#include "ui/shell/CommonDialogs.h"
#include "ui/shell/HeroSelectionScroll.h"

namespace {

using namespace Tavrin;
using namespace Tavrin::Omber;
using namespace Tavrin::Omber::GUI::Guild;
using Engine::SceneObject;

struct Giver final : ILocalPlayerData {
    int coin = 0, ring = 0, prestige = 0;
    std::string oid;
    HeroPack heroes;
    mutable Engine::Signal<const std::optional<std::string>&> guildChanged;
    mutable Engine::Signal<const std::string&> changed;

    const std::string& OID() const override { return oid; }
    std::string GuildId() const override { return {}; }
    int Prestige() const override { return prestige; }
    int Coin() const override { return coin; }
    int Ring() const override { return ring; }
    int Medal() const override { return 0; }
    const HeroPack& Heroes() const override { return heroes; }
    Engine::Signal<const std::optional<std::string>&>& OnGuildChanged() const override { return guildChanged; }
    Engine::Signal<const std::string&>& OnPlayerNameChanged() const override { return changed; }
    Engine::Signal<const std::string&>& OnAvatarChanged() const override { return changed; }
};

TEST(DonationTest, NobodyGivesMoreThanHeHasOrMay) {
    const DonateCoin coins;
    const DonateRing rings;
    const struct {
        const IDonationStrategy& strategy;
        int owned, prestige, units;
    } cases[] = {{coins, 1234, 100, 24},     {coins, 5000, 79'999'990, 10}, {coins, 5000, 80'000'001, 0},
                 {rings, 3, 79'999'975, 3},  {rings, 10, 79'999'975, 3},    {rings, 10, 79'999'999, 1},
                 {rings, 10, 80'000'000, 0}, {rings, 10, 2'000'000'000, 0}, {coins, 2'000'000'000, 0, 40'000'000}};
    for (const auto& [strategy, owned, prestige, units] : cases) {
        Giver player;
        player.coin = player.ring = owned;
        player.prestige = prestige;
        EXPECT_EQ(strategy.MaximumUnits(player), units) << owned << " " << prestige;
    }
    EXPECT_EQ(coins.ComputeDonationCount(24), 1200);
    EXPECT_EQ(coins.ComputeExpectedPrestige(24, {0.02f, 1}), 24);
    EXPECT_EQ(coins.ComputeExpectedPrestige(3, {0.015f, 1}), 2);
    EXPECT_EQ(rings.ComputeExpectedPrestige(3, {0, 10}), 30);
}

struct PrestigeTest : PageTest {
    Engine::Random random{7};
    const std::shared_ptr<FakeGuildSystem> guilds =
        std::make_shared<FakeGuildSystem>(stage.Services().user.Player(), stage.Services().data, random, app.Clock());
    const GuildModelParams params{std::make_shared<GuildCache>(), guilds, guilds};
    SceneObject& prestige = stage.Make("pages/guild/prestige");
    SceneObject& page = *prestige.FindChild("Page");
    SceneObject& heroes = *page.FindChild("Lent/Heroes");
    GuildAssistantPresenter presenter{[this] {
                                          return std::shared_ptr<IGuildAssistantView>(
                                              std::shared_ptr<void>(), prestige.Get<GuildAssistantPagePanel>());
                                      },
                                      stage.Services(), params};
    Tessel::MonadPtr<Gyre::Block> visit;
    bool isOver = false;
    int changes = 0;

    void Open() {
        presenter.GuildAssistantSetChanged.Connect([this](const GuildStatusData&) { ++changes; });
        visit = Tessel::Monad::Do<Gyre::Block>([this](auto& leave) { return presenter.Run("", leave); });
        stage.Work.Add([](PrestigeTest& test) -> Tessel::Routine {
            co_yield test.visit->Do();
            test.isOver = true;
        }(*this));
        Run(60);
    }
    void JoinGuild() {
        stage.Work.Add(guilds->CreateGuild("Second Helpings", "en_US")->Do());
        Run(5);
    }
    void Touch(int card) {
        heroes.Get<GUI::HeroSelectionScroll>()->OnClickCard.Raise(card);
        Run(30);
    }
    GuildMemberData& Member() { return guilds->Player().DetailData->Member; }
    std::string Lent() {
        return Member().GuildAssistant->Hero->HeroId + " " + Member().GuildAssistant->UsingSkillSetId;
    }
    std::string LentCard(int card) {
        return heroes.FindChild("View/Content/Hero#" + std::to_string(card + 2) + "/Used")->IsActive() ? "used"
                                                                                                       : "free";
    }
};

TEST_F(PrestigeTest, ChoosesWhomTheGuildMayTakeAlong) {
    JoinGuild();
    Open();
    const SceneObject& figure = *page.FindChild("Stump/Hero/Body");
    EXPECT_FALSE(figure.Get<Engine::Image>()->IsEnabled());
    Touch(0);
    const std::string first = Lent();
    EXPECT_TRUE(figure.Get<Engine::Image>()->IsEnabled());
    EXPECT_EQ(LentCard(0), "used");

    // In another coat, and as long as there is one.
    const SceneObject& sets = *page.FindChild("Stump/SkillSets");
    ASSERT_TRUE(sets.IsActive());
    const std::string coat = Text(sets, "Window/Name");
    Press(sets, "Earlier");
    Press(sets, "Later");
    Run(60);
    EXPECT_NE(Lent(), first);
    EXPECT_NE(Text(sets, "Window/Name"), coat);

    Press(sets, "Earlier");  // and changes his mind at once
    Touch(1);
    EXPECT_EQ(LentCard(0) + LentCard(1), "freeused");
    const int sent = changes;
    Touch(1);
    EXPECT_TRUE(Member().GuildAssistant->Hero->IsEmpty()) << "she came home";
    EXPECT_EQ(changes, sent + 1);
    EXPECT_FALSE(figure.Get<Engine::Image>()->IsEnabled());
    EXPECT_FALSE(sets.IsActive());

    heroes.Get<GUI::HeroSelectionScroll>()->OnClickCard.Raise(0);
    presenter.Interrupt("");
    Run(60);
    EXPECT_FALSE(Member().GuildAssistant->Hero->IsEmpty()) << "he went on at once";
    EXPECT_TRUE(isOver);
}

// The choice waits while he looks at what he could give, and he goes on before the page has its news.
TEST_F(PrestigeTest, LendsHimAlsoWhenHeWasInterruptedMeanwhile) {
    JoinGuild();
    Open();
    heroes.Get<GUI::HeroSelectionScroll>()->OnClickCard.Raise(0);
    Press(page, "Given/Coins/Plus");
    Run(20);
    ASSERT_TRUE(Member().GuildAssistant->Hero->IsEmpty());
    presenter.Interrupt("");
    Press(*prestige.FindChild("Popups/Donate"), "Window/Buttons/No");
    Run(60);
    EXPECT_FALSE(Member().GuildAssistant->Hero->IsEmpty());
    EXPECT_TRUE(isOver);
}

TEST_F(PrestigeTest, GivesWhatWasChosenAndSaysThanks) {
    JoinGuild();
    Open();
    SceneObject& donate = *prestige.FindChild("Popups/Donate");
    const int coins = guilds->Player().CoinCount;
    Press(page, "Given/Coins/Plus");
    Run(20);
    ASSERT_TRUE(donate.IsActive());
    const auto canPress = [&](const char* button) { return Part<Engine::Button>(donate, button).IsInteractable(); };
    EXPECT_FALSE(canPress("Window/Buttons/Yes"));
    EXPECT_FALSE(canPress("Window/Fewer"));
    for (int i = 0; i < 3; ++i) Press(donate, "Window/More");
    Press(donate, "Window/Fewer");
    EXPECT_EQ(Text(donate, "Window/Exchange/Amount") + " " + Text(donate, "Window/Exchange/Gain"), "100 50");
    EXPECT_TRUE(canPress("Window/Fewer"));
    auto& slider = Part<Engine::Slider>(donate, "Window/Slider");
    slider.SetValue(1e6f);
    EXPECT_FALSE(canPress("Window/More"));
    slider.SetValue(4.2f);
    EXPECT_TRUE(canPress("Window/More"));
    EXPECT_EQ(Text(donate, "Window/Exchange/Amount"), "200");
    Press(donate, "Window/Buttons/Yes");
    Run(30);
    EXPECT_EQ(guilds->Player().CoinCount, coins - 200);
    Press(stage.Services().dialogs->Object(), "Questions/MediumNotice/Window/Buttons/Yes");
    Run(60);
    EXPECT_FALSE(donate.IsActive());
    EXPECT_EQ(Text(page, "Given/Coins/Amount"), "200");
    EXPECT_EQ(Text(page, "Given/Prestige/Text"), "100/300");

    for (const char* way : {"Window/Buttons/No", "Window/Close", "the back key"}) {
        Press(page, "Given/Rings/Plus");
        Run(20);
        Press(donate, "Window/More");
        donate.FindChild(way) ? Press(donate, way) : PressBack();
        Run(30);
        EXPECT_FALSE(donate.IsActive()) << way;
        EXPECT_EQ(Text(page, "Given/Rings/Amount"), "0") << way;
    }
}

TEST_F(PrestigeTest, WhoeverHasNoGuildOnlyLooks) {
    Open();
    EXPECT_EQ(Text(page, "Given/Coins/Amount"), "--");
    EXPECT_TRUE(heroes.FindChild("Lock")->IsActive());
    for (const char* button : {"Given/Coins/Plus", "Given/Rings/Plus", "Top/Leave"}) {
        EXPECT_FALSE(page.FindChild(button)->IsActive()) << button;
    }
    Touch(0);
    EXPECT_EQ(changes, 0);
}

TEST_F(PrestigeTest, LeavesTheGuildOnlyWhenSure) {
    JoinGuild();
    Open();
    const SceneObject& dialogs = stage.Services().dialogs->Object();
    Press(page, "Top/Leave");
    Run(20);
    Press(dialogs, "Questions/Question/Window/Buttons/No");
    Run(30);
    EXPECT_FALSE(Member().GuildId.empty());
    Press(page, "Top/Leave");
    Run(20);
    Press(dialogs, "Questions/Question/Window/Buttons/Yes");
    Run(60);
    EXPECT_TRUE(Member().GuildId.empty());
    EXPECT_TRUE(isOver);
}

TEST_F(PrestigeTest, AnotherPageThatIsWantedDuringTheCheckComes) {
    JoinGuild();
    visit = Tessel::Monad::Do<Gyre::Block>([this](auto& leave) { return presenter.Run("", leave); });
    const auto job = stage.Work.Add(visit->Do());
    stage.Work.Resume(0);
    presenter.Interrupt("");
    Run(3);
    EXPECT_TRUE(job->Finished()) << "this one needn't come first";
    EXPECT_FALSE(visit->Error());
    EXPECT_FALSE(prestige.IsActive());
}

}  // namespace
