/*
 * Plays presses, drags and releases to the erase input logics and compares, as text, what they ask
 * of the view. View owns a real StonePanel and runs pushed actions on it at once, so a released
 * group changes the board that the next press meets. Told hands over the notes and empties them,
 * so an expectation covers just the calls since the one before. Notes that don't matter have to be
 * fetched too, or they would show up in the next expectation.
 */
#include "battle/model/stones/StoneInputLogic.h"

#include <gtest/gtest.h>

#include "battle/model/stones/StonePanel.h"

namespace BattleModel {
namespace {

// Notes what the input rules ask of the view.
class View : public IStoneInputView, ISkillInfo {
public:
    StonePanel& Panel() override { return panel; }
    // ISkillInfo is a private base, so this converts to it only inside the class.
    ISkillInfo* SkillInfo() override { return this; }
    void HighlightPickingCandidates(int, int) override {}
    void ClearPickingCandidates() override {}
    void SetNormalSelected(int row, int column, int height, int width) override {
        Note("select " + Cell(row, column) + " " + std::to_string(height) + "x" + std::to_string(width));
    }
    void ClearSelected(int row, int column, int, int, bool) override { Note("clear " + Cell(row, column)); }
    bool IsInStonePanelCollider() override { return isInside; }
    void TriggerStoneAudio(const char* name) override { Note(name); }
    void SendStoneEraseData(const StoneEraseData& data) override {
        Note("send " + NameOf(data.Type) + " " + std::to_string(data.Count));
    }
    void PushStoneAction(const StoneAction& action) override {
        Note(panel.ExecuteStoneAction(action) ? "erase" : "refused");
    }
    void ShowSkillInfo(StoneType type, int count) override {
        Note("info " + NameOf(type) + " " + std::to_string(count));
    }
    void EndShowSKillInfo() override { Note("end info"); }

    std::string Told() { return std::exchange(_told, {}); }

    static constexpr auto G = StoneType::Gold, B = StoneType::Black, W = StoneType::White;
    // G G B G G W W
    // G G B G B W W
    StonePanel panel{std::make_unique<TutorialStoneGenerator>(
        TutorialStoneGenerator::Pattern{{G, G, B, G, G, W, W}, {G, G, B, G, B, W, W}})};
    bool isInside = true;

private:
    static std::string Cell(int row, int column) { return std::to_string(row) + "," + std::to_string(column); }
    void Note(const std::string& text) { _told += (_told.empty() ? "" : "; ") + text; }
    std::string _told;
};

TEST(EraseToUseStoneInputLogic, GroupsGrowFromThePressedStone) {
    View view;
    EraseToUseStoneInputLogic logic;
    int erases = 0;
    const auto connection = logic.OnValidErase.Connect([&] { ++erases; });

    logic.OnDragIn(view, 0, 0);  // nothing was pressed
    EXPECT_EQ(view.Told(), "");
    logic.OnButtonDown(view, 1, 1);
    EXPECT_EQ(view.Told(), "stone_push; select 1,1 1x1; info Gold 1");
    // The pressed stone and the one under the pointer are opposite corners: from 1,1 to 0,0 gives
    // a 2x2 group whose top left cell is 0,0.
    logic.OnDragIn(view, 0, 0);
    EXPECT_EQ(view.Told(), "stone_combine; select 0,0 2x2; info Gold 4");
    logic.OnDragIn(view, 1, 2);  // black
    logic.OnDragIn(view, 1, 3);  // too far
    EXPECT_EQ(view.Told(), "");
    logic.OnDragIn(view, 1, 1);  // back: smaller, without a sound
    EXPECT_EQ(view.Told(), "select 1,1 1x1; info Gold 1");
    logic.OnDragIn(view, 0, 1);
    view.Told();

    // A release outside the collider tells nothing and keeps the selection, which the release
    // inside then erases.
    view.isInside = false;
    logic.OnButtonUp(view, 5, 5);
    EXPECT_EQ(view.Told(), "");
    view.isInside = true;
    // 0,1 and the pressed 1,1 make the group of two. Its data goes out before the erase.
    logic.OnButtonUp(view, 0, 1);
    EXPECT_EQ(view.Told(), "end info; send Gold 2; erase; stone_launch; clear 0,1");
    logic.OnButtonUp(view, 0, 1);  // nothing is selected any more
    EXPECT_EQ(view.Told(), "");
    EXPECT_EQ(std::pair(logic.TurnCount(), erases), std::pair(1, 1));
}

TEST(LimitedEraseToUseStoneInputLogic, LimitsTheFirstTurns) {
    View view;
    LimitedEraseToUseStoneInputLogic logic;
    // The limiter holds until a turn succeeds: the cancelled release below leaves it in force, and
    // the erase of two golds uses it up.
    logic.Limiters.push_back({.MinCount = 2, .AllowedAI = false, .ColorConstraint = Constraint::IsGold});
    EXPECT_FALSE(logic.IsAIAllowed(view));

    logic.OnButtonDown(view, 0, 3);  // outside the first two columns
    logic.OnButtonUp(view, 0, 3);
    EXPECT_EQ(view.Told(), "");
    logic.OnButtonDown(view, 0, 0);
    view.Told();
    logic.OnButtonUp(view, 0, 0);  // too few
    EXPECT_EQ(view.Told(), "stone_cancel; clear 0,0; end info");
    EXPECT_EQ(logic.TurnCount(), 0);
    logic.OnButtonDown(view, 0, 0);
    logic.OnDragIn(view, 1, 0);
    logic.OnButtonUp(view, 1, 0);
    EXPECT_EQ(logic.TurnCount(), 1);

    // No limits are left.
    EXPECT_TRUE(logic.IsAIAllowed(view));
    // A single white stone in the last column breaks the count, the colour and the column limit at
    // once, so this turn shows that none of them is left.
    logic.OnButtonDown(view, 0, 6);
    logic.OnButtonUp(view, 0, 6);
    EXPECT_EQ(logic.TurnCount(), 2);
}

}  // namespace
}  // namespace BattleModel
