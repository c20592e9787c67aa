#include <gtest/gtest.h>

#include "app/samples/PageTest.h"
#include "engine/ui/Image.h"
#include "metagame/heroes/EditTeamPresenter.h"
#include "metagame/heroes/HeroPagePanel.h"
#include "metagame/heroes/HeroPagePresenter.h"
#include "metagame/heroes/HeroTeamArrangement.h"
#include "metagame/heroes/ItemSelectPresenter.h"
#include "ui/shell/NoTips.h"

namespace {

using namespace Tavrin;
using namespace Tavrin::Omber;
using namespace Tavrin::Omber::GUI;
using Engine::SceneObject;

struct Tips : NoTips {
    bool isNew = true;
    bool CheckCharacterTipStatus() const override { return isNew; }
};

// A tab that fails, things and teams.
struct HeroPageTest : PageTest {
    struct Broken : ITabPresenter {
        Tessel::Routine Run(std::string, Tessel::IReturn<Gyre::Block>& ret) override {
            ret.Fail(Engine::MakeError("REFUSED"));
            return {};
        }
        void Interrupt(std::string) override {}
    };

    SceneObject& page = stage.Make("pages/heroes");
    HeroTeamArrangementPanel& teamPanel = Part<HeroTeamArrangementPanel>(page, "Page/Teams");
    Tips tips;
    ItemSelectPresenter things{Part<ItemSelectPanel>(page, "Page/Things"), stage.Services()};
    HeroSelectInfo heroSelectInfo{stage.Services().data.Heroes, stage.Services().data.HeroSkills};
    EditTeamPresenter editTeam{teamPanel.EditTeam(), teamPanel.SkillSets(), stage.Services(), heroSelectInfo};
    HeroTeamArrangementPresenter teams{teamPanel, editTeam};
    Broken broken;
    HeroPagePresenter presenter{
        *page.Get<HeroPagePanel>(), *page.Get<HeroPagePanel>(), tips, {&things, &teams, &broken}};
    Tessel::MonadPtr<Gyre::Block> visit;

    void Enter(int frames = 40) {
        visit = Tessel::Monad::Do<Gyre::Block>(
            [this](Tessel::IReturn<Gyre::Block>& ret) { return presenter.Run("", ret); });
        stage.Work.Add(visit->Do());
        Run(frames);
    }
    void Leave() {
        presenter.Interrupt("HeroInformationPanel");
        Run(30);
        ASSERT_TRUE(visit->Result());
        stage.Work.Add(visit->Result()());
        Run(30);
        EXPECT_FALSE(page.IsActive());
    }
    std::string Seen() const {
        std::string seen;
        for (const char* tab : {"List", "Things", "Teams"}) {
            if (page.FindChild(std::string("Page/") + tab)->IsActive()) seen += tab;
        }
        return seen;
    }
    bool HasDot() const { return Part<Engine::Image>(page, "Page/Tabs/New").IsEnabled(); }
};

TEST_F(HeroPageTest, RemembersItsTab) {
    Enter();
    EXPECT_EQ(Seen(), "Things");
    EXPECT_TRUE(HasDot());
    Press(page, "Page/Tabs/Things");
    Run(40);
    EXPECT_EQ(Seen(), "Teams");
    EXPECT_TRUE(page.FindChild("Page/Tabs/Things/On")->IsActive());
    tips.isNew = false;
    Leave();
    Enter();
    EXPECT_EQ(Seen(), "Teams");
    EXPECT_FALSE(HasDot());
    Leave();
}

TEST_F(HeroPageTest, ATabPressedTooEarlyIsOpenedAllTheSame) {
    Enter(3);
    Press(page, "Page/Tabs/Things");
    Run(20);
    Press(page, "Page/Tabs/Heroes");
    Run(60);
    EXPECT_EQ(Seen(), "Things") << "the last press counts";
    Leave();
    Enter(3);
    Leave();
}

TEST_F(HeroPageTest, EndsWithTheErrorOfATab) {
    Enter();
    Press(page, "Page/Tabs/Teams");
    Run(40);
    EXPECT_EQ(visit->Error()->Text(), "REFUSED");
}

}  // namespace
