/*
 * Checks the board of stones, the marks on its stones and the generators that deal them. Boards
 * are compared in two forms: Letters gives the colours row after row, while Telling drains the
 * queued change results and writes out each step shown to the view. Actions run by
 * ExecuteStoneAction can be told right away, while direct calls such as Erase are followed by
 * PushResultSet, which closes their changes into one set. Fixed patterns and scripted draws make
 * the outcomes exact.
 */
#include "battle/model/stones/StonePanel.h"

#include <gtest/gtest.h>

#include "battle/model/stones/StoneAction.h"
#include "engine/core/Error.h"

namespace BattleModel {
namespace {

constexpr auto G = StoneType::Gold, B = StoneType::Black, W = StoneType::White;

// Deals what it is told, row by row, and notes nothing else.
struct Dealer : TutorialStoneGenerator {
    Dealer(std::vector<StoneType> upper, std::vector<StoneType> lower)
        : TutorialStoneGenerator({std::move(upper), std::move(lower)}) {}
};

// Tells what a board shows its view, a word for each change: -row,column erased; ~ moved; + appended; ! changed.
class Telling : IStonePanelController {
public:
    // Takes the queued result sets one by one until none is left, so a second call tells only what
    // changed in between. A semicolon ends each set.
    static std::string Of(StonePanel& panel) {
        Telling telling;
        while (panel.IsChanged()) {
            for (const auto& item : panel.NextChangeResult().Items) item->ApplyTo(telling);
            telling._text += ";";
        }
        return telling._text;
    }

private:
    void Add(char kind, const IStoneChangeResult& result, const std::string& more = {}) {
        _text += " " + std::string(1, kind) + std::to_string(result.Row) + "," + std::to_string(result.Column) + more;
    }
    static std::string Look(const Stone& stone) {
        return ":" + NameOf(stone.StoneType()).substr(0, 1) + (stone.AttachedEffect() == Effect::Tomb ? "t" : "");
    }
    void OnRecieveEraseStoneChangeResult(const EraseStoneChangeResult& result) override { Add('-', result); }
    void OnRecieveMoveStoneChangeResult(const MoveStoneChangeResult& result) override {
        // The cell is where the stone stood, and the shift brings its own sign: ~0,3-2 goes from
        // column 3 to column 1.
        Add('~', result, std::to_string(result.ColumnShift));
    }
    void OnRecieveAppendStoneChangeResult(const AppendStoneChangeResult& result) override {
        Add('+', result, "#" + std::to_string(result.OutsideColumn) + Look(*result.Stone));
    }
    void OnRecieveStoneContentChangeResult(const StoneContentChangeResult& result) override {
        Add('!', result, Look(*result.Stone));
    }
    void PushStoneAction(const StoneAction&) override {}

    std::string _text;
};

std::string Letters(const StonePanel& panel) {
    std::string letters;
    for (const StoneType type : panel.GetStoneList()) letters += NameOf(type)[0];
    return letters;
}

class StonePanelTest : public testing::Test {
protected:
    // Seven stones of each row are on the board and the eighth waits. As the last of its row it is
    // dealt again and again, so refills are black above and white below.
    StonePanel panel{
        std::make_unique<Dealer>(std::vector{G, B, B, W, W, G, G, B}, std::vector{G, B, B, G, W, W, G, W})};
};

TEST_F(StonePanelTest, ErasedGroupsCloseToTheLeftAndRefillOnTheRight) {
    ASSERT_EQ(Letters(panel), "GBBWWGGGBBGWWG");
    EXPECT_FALSE(panel.IsChanged());  // dealing is no change

    panel.ExecuteStoneAction(GroupEraseStoneAction(0, 1, 2, 2));
    EXPECT_EQ(Letters(panel), "GWWGGBBGGWWGWW");
    EXPECT_EQ(Telling::Of(panel),
              " -0,1 -0,2 -1,1 -1,2"
              " ~0,3-2 ~0,4-2 ~0,5-2 ~0,6-2 ~1,3-2 ~1,4-2 ~1,5-2 ~1,6-2"
              " +0,5#1:B +0,6#2:B +1,5#1:W +1,6#2:W;");

    // These are the two blacks just dealt. Nothing stands to their right, so no stone moves.
    panel.ExecuteStoneAction(GroupEraseStoneAction(0, 5, 1, 2));
    EXPECT_EQ(Telling::Of(panel), " -0,5 -0,6 +0,5#1:B +0,6#2:B;");
}

TEST_F(StonePanelTest, ListedCellsGoTogetherWhateverTheirOrder) {
    // A stone moves by the number of gaps to its left: with 0,1 and 0,3 gone, 0,2 shifts by one
    // and 0,4 by two.
    panel.Erase(std::vector{1, 0, 0}, std::vector{5, 1, 3});
    panel.PushResultSet();
    EXPECT_EQ(Telling::Of(panel),
              " -1,5 -0,1 -0,3"
              " ~0,2-1 ~0,4-2 ~0,5-2 ~0,6-2 ~1,6-1"
              " +0,5#1:B +0,6#2:B +1,6#1:W;");
    EXPECT_EQ(Letters(panel), "GBWGGBBGBBGWGW");
}

TEST_F(StonePanelTest, OnlyLegalGroupsAreErased) {
    // An illegal group mixes colours, is empty or leaves the board. In the last case the column is
    // so large that adding the width to it would overflow an int.
    struct {
        int row, column, height, width;
        bool legal;
    } const groups[] = {{0, 0, 1, 1, true},  {0, 0, 2, 1, true},          {0, 1, 1, 2, true},   {0, 1, 2, 2, true},
                        {0, 0, 1, 2, false}, {0, 2, 2, 2, false},         {0, 3, 1, 3, false},  {0, 0, 0, 0, false},
                        {0, 6, 1, 2, false}, {1, 6, 2, 1, false},         {-1, 0, 1, 1, false}, {0, -1, 1, 1, false},
                        {2, 0, 1, 1, false}, {0, 2147483647, 1, 2, false}};
    const std::string before = Letters(panel);
    for (const auto& group : groups) {
        const GroupEraseStoneAction action(group.row, group.column, group.height, group.width);
        EXPECT_EQ(action.IsValid(panel), group.legal) << group.row << "," << group.column;
        // Legal groups are only asked about, since erasing one would change the board for the
        // cases after it.
        if (!group.legal) EXPECT_FALSE(panel.ExecuteStoneAction(action));
    }
    EXPECT_EQ(Letters(panel), before);
    EXPECT_FALSE(panel.IsChanged());
}

TEST_F(StonePanelTest, ModificationsChooseByColorInTheBoardsOrder) {
    PreselectStoneAction toGold;
    // Whites stand at 0,3, 0,4, 1,4 and 1,5. Row by row, the first three turn gold and 1,5 stays
    // white.
    toGold.targetStoneCount = 3;
    toGold.filter = Constraint::IsWhite;
    toGold.changeTo = PreselectStoneAction::ChangeType::ToGold;
    panel.ExecuteStoneAction(toGold);
    EXPECT_EQ(Letters(panel), "GBBGGGGGBBGGWG");

    toGold.filter = Constraint::IsAllColor;
    toGold.targetStoneCount = 0;
    panel.ExecuteStoneAction(toGold);
    EXPECT_EQ(Letters(panel), "GBBGGGGGBBGGWG");

    Random random;
    AssistantStoneAction assistant;
    assistant.Count = 5;
    assistant.Filter = Constraint::IsNotGold;
    assistant.ChangeTo = AssistantStoneAction::ChangeType::ToWhite;
    assistant.RecordFromPanel(panel, random);  // no more than five fit: nothing is drawn
    // An untouched Random still gives the first number of a fresh one. The check itself draws that
    // number, so it has to come after RecordFromPanel.
    EXPECT_EQ(random.Next(), Random().Next());
    EXPECT_EQ(assistant.Cells().cList, (std::vector{1, 2, 1, 2, 5}));

    assistant.Count = 2;
    // Zeros for the draws pick 0,2 and 1,1 out of the five candidates. This recording replaces the
    // five cells of the one before.
    random.Script({0, 0, 0, 0});
    assistant.RecordFromPanel(panel, random);
    EXPECT_EQ(assistant.Cells().rList, (std::vector{0, 1}));
    EXPECT_EQ(assistant.Cells().cList, (std::vector{2, 1}));
    panel.ExecuteStoneAction(assistant);
    EXPECT_EQ(Letters(panel), "GBWGGGGGWBGGWG");
}

TEST(AssistantStoneAction, TakesThePlayersPicksUntilItIsFull) {
    AssistantStoneAction action;
    action.Count = 3;
    for (int column = 0; column < 4; ++column) action.Record(0, column);
    EXPECT_TRUE(action.IsFullSelected());
    EXPECT_FALSE(action.IsContains(0, 3));
    // The last record fills the gap, so columns 0, 1, 2 become 2, 1. Removing 1,1, which was not
    // recorded, changes nothing.
    action.RemoveRecord(0, 0);
    action.RemoveRecord(1, 1);
    EXPECT_EQ(action.Cells().cList, (std::vector{2, 1}));
    EXPECT_TRUE(action.Clone()->IsEmpty());
    EXPECT_EQ(action.Clone()->Count, 3);
}

// ---- Marks ---------------------------------------------------------------------------------------------------------

TEST(Stone, StrongerEffectsReplaceWeakerOnes) {
    using enum Effect;
    // Normal is a special case: it clears Frozen but not Tomb. AttachEffect returns true just when
    // the mark changed, so Tomb on Tomb gives false.
    struct {
        Effect before, attached, after;
    } const cases[] = {{Normal, Weaken, Weaken},   {Weaken, Strengthen, Weaken}, {Weaken, Curse, Weaken},
                       {Strengthen, Curse, Curse}, {Frozen, Petrified, Frozen},  {Curse, Petrified, Petrified},
                       {Petrified, Tomb, Tomb},    {Tomb, Normal, Tomb},         {Frozen, Normal, Normal},
                       {Tomb, Tomb, Tomb}};
    for (const auto& each : cases) {
        Stone stone(G, each.before);
        EXPECT_EQ(stone.AttachEffect(each.attached), each.before != each.after);
        EXPECT_EQ(stone.AttachedEffect(), each.after);
    }
}

TEST(StonePanel, ColorsOfTheFallenAreTombsUntilTheyReturn) {
    Random random;
    StonePanel panel(std::make_unique<StoneGenerator>(random), 3, 1);
    // Overwrites the chance colours of the generator, so the board reads gold, black, black.
    for (int column = 0; column < 3; ++column)
        panel.SetStone(0, column, std::make_shared<Stone>(column ? B : G, Effect::Normal));

    const auto told = [&] {
        panel.PushResultSet();
        return Telling::Of(panel);
    };

    panel.SetCurrentAndFutureStonesOfStoneTypeToTomb(B);
    panel.SetCurrentAndFutureStonesOfStoneTypeToTomb(B);
    EXPECT_EQ(told(), " !0,1:Bt !0,2:Bt !0,1:Bt !0,2:Bt;");
    random.Script({1});  // the next stone is black
    panel.Erase(0, 0, 1, 1);
    EXPECT_EQ(told(), " -0,0 ~0,1-1 ~0,2-1 +0,2#1:Bt;");
    // Recoloured stones are what their new colour is.
    panel.ChangeColor(std::vector{0, 0}, std::vector{0, 1}, W);
    EXPECT_EQ(told(), " !0,0:W !0,0:W !0,1:W !0,1:W;");
    panel.ChangeColor(std::vector{0}, std::vector{1}, B);
    EXPECT_EQ(told(), " !0,1:Bt !0,1:Bt;");

    panel.SetCurrentAndFutureStonesOfStoneTypeToNormal(B);
    EXPECT_EQ(told(), " !0,1:B !0,2:B;");
    // The mark for future stones is a modifier kept by the generator, so it has to go together
    // with the marks on the board.
    EXPECT_FALSE(panel.StoneGenerator().HasStoneModifier(AttachTombEffectStoneModifier::GetId(B)));
}

// ---- New stones ----------------------------------------------------------------------------------------------------

TEST(StoneGenerator, FavoursColorsThatLagBehind) {
    using Counts = ColorCounts;
    // Each stone that a colour lags behind the most frequent one doubles its weight: gaps of 0, 2
    // and 1 turn 1, 1, 3 into 1, 1 x 4 and 3 x 2.
    EXPECT_EQ(StoneGenerator::CalculateSkewedWeight({5, 3, 4}, {1, 1, 3}), (Counts{1, 4, 6}));
    // A gap of 900 would double far beyond an int, so the weight stops at 1 << 30.
    EXPECT_EQ(StoneGenerator::CalculateSkewedWeight({900, 0, 900}, {1, 1, 1}), (Counts{1, 1 << 30, 1}));

    Random random;
    StoneGenerator generator(random);
    // A draw walks along the weights of gold, black and white. In the third deal, with one gold
    // and one white out, 3 passes 1 + 2 and lands on white.
    random.Script({2, 0, 3, 2});  // of 3; of 2 + 2 + 1; of 1 + 2 + 1; of 1 + 2 + 2
    std::string dealt;
    for (int i = 0; i < 4; ++i) dealt += NameOf(generator.Next(0)->StoneType())[0];
    EXPECT_EQ(dealt, "WGWB");
    // However unlucky the draws, colours stay close to each other.
    for (int i = 0; i < 3000; ++i) generator.Next(0);
    // 4 + 3000 stones make about 1001 for each colour.
    for (const int count : generator.GetStoneCountCopy()) EXPECT_NEAR(count, 1001, 12);
}

TEST(TutorialStoneGenerator, RepeatsTheLastColorOfARow) {
    StonePanel panel(std::make_unique<TutorialStoneGenerator>(TutorialStoneGenerator::Pattern{{W, G}, {B}}), 4);
    EXPECT_EQ(Letters(panel), "WGGGBBBB");
    // A row without stones has no last colour to repeat, and a pattern needs both rows.
    EXPECT_THROW(TutorialStoneGenerator({{W}, {}}), Exception);
    EXPECT_THROW(TutorialStoneGenerator({{W}}), Exception);
}

}  // namespace
}  // namespace BattleModel
