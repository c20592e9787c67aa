#include <gtest/gtest.h>

#include "app/samples/PageTest.h"
#include "engine/ui/Image.h"
#include "engine/ui/ScrollView.h"
#include "ui/shell/TreasurePopupPanelGenerator.h"

namespace {

using namespace Tavrin::Omber;
using Engine::SceneObject;

struct TreasureTest : PageTest {
    SceneObject& page = stage.Make("pages/parts/rewards");

    void Open(const std::map<std::string, int>& things) {
        ItemPack pack;
        for (const auto& [id, count] : things) pack.Add(id, {id, count});
        stage.Work.Add(page.Get<GUI::TreasurePopupPanelGenerator>()->DisplayTreasureContent(pack));
        Run(5);
    }
    bool IsOpen() const { return page.FindChild("Chests/Treasure") != nullptr; }
    SceneObject& List() const { return *page.FindChild("Chests/Treasure/List"); }
    std::string Names() const {
        std::string names;
        for (const SceneObject* row : List().FindChild("View/Content")->Children()) {
            if (row->IsActive()) names += Text(*row, "Content/Name") + " " + Text(*row, "Content/Count") + "; ";
        }
        return names;
    }
};

TEST_F(TreasureTest, AChestOpensAndIsTaken) {
    Open({{"1001", 300}, {"110", 1}, {"no such thing", 7}});
    EXPECT_TRUE(page.FindChild("Chests/Treasure/Chest")->IsActive());
    EXPECT_FALSE(List().IsActive());
    Run(110);
    ASSERT_TRUE(List().IsActive()) << "while the chest is still there";
    EXPECT_EQ(Names(), "Duskpenny x300; Overtime Honey x1; ");
    Press(List(), "Take");
    Run(60);
    EXPECT_FALSE(page.FindChild("Chests/Treasure/Chest")->IsActive());
    ASSERT_TRUE(IsOpen()) << "nobody can have read it so soon";
    Press(List(), "Take");
    Run(30);
    EXPECT_FALSE(IsOpen());
    EXPECT_TRUE(app.Logged(Engine::LogLevel::Error).empty()) << app.Logged(Engine::LogLevel::Error).front();
}

TEST_F(TreasureTest, TheListIsAsHighAsItTakes) {
    Open({{"1001", 1}});
    Run(200);
    EXPECT_LT(List().Rect()->Height(), 450);
    EXPECT_EQ(Part<Engine::Image>(List(), "More").Color().a, 0);
    Press(List(), "Take");
    Run(30);

    std::map<std::string, int> many;
    for (int i = 100; i < 125; ++i) many[std::to_string(i)] = i;
    Open(many);
    Run(300);
    EXPECT_EQ(List().Rect()->Size(), (Engine::Vector2{900, 990}));
    const auto& more = Part<Engine::Image>(List(), "More");
    EXPECT_EQ(more.Color().a, 1);
    Part<Engine::ScrollView>(List(), "View").SetVerticalPosition(0.04f);
    EXPECT_EQ(more.Color().a, 0);
    const auto rows = List().FindChild("View/Content")->Children();
    EXPECT_TRUE(rows.back()->FindChild("Content")->IsActive());
    EXPECT_FALSE(rows.front()->FindChild("Content")->IsActive()) << "it is out of sight";
}

}  // namespace
