#pragma once

// Board actions: the only ways in which a battle changes a board.

#include <memory>
#include <vector>

#include "battle/model/stones/Stone.h"

namespace Engine {
class Random;
}

namespace BattleModel {

class StonePanel;
struct StoneEraseOperation;

// A filter of colours: the mask of those admitted.
enum class Constraint : std::int32_t {
    None = 0,  // admits all
    IsGold = 1,
    IsBlack = 2,
    IsNotWhite = 3,
    IsWhite = 4,
    IsNotBlack = 5,
    IsNotGold = 6,
    IsAllColor = 7,
};

const EnumTable& NamesOf(Constraint);

// The report of one erase to the battle.
struct StoneEraseData {
    StoneType Type = StoneType::None;
    int Count = 0;
};

class StoneAction {
public:
    virtual ~StoneAction() = default;
    virtual bool IsValid(const StonePanel&) const { return true; }
    virtual bool DoExecute(StonePanel& panel) const = 0;

    bool Execute(StonePanel& panel) const { return IsValid(panel) && DoExecute(panel); }
};

// Erases a rectangle of one colour: a stone, a pair or a square.
class GroupEraseStoneAction : public StoneAction {
public:
    int row = 0, column = 0, width = 0, height = 0;

    GroupEraseStoneAction() = default;
    GroupEraseStoneAction(int row, int column, int height, int width)
        : row(row), column(column), width(width), height(height) {}
    explicit GroupEraseStoneAction(const StoneEraseOperation& operation);

    int eraseCount() const { return width * height; }
    bool IsValid(const StonePanel& panel) const override;
    bool DoExecute(StonePanel& panel) const override;

private:
    bool IsOutOfBound(const StonePanel& panel) const;
    bool IsStoneColorInconsistentAcrossErasingRegion(const StonePanel& panel) const;
};

// Parallel lists of rows and columns.
struct StoneCells {
    std::vector<int> rList, cList;

    int Count() const { return static_cast<int>(rList.size()); }
    void Add(int row, int column);
    void Clear();
};

// Recolours or erases chosen cells.
class BoardModificationStoneAction : public StoneAction {
public:
    // What happens to the chosen stones: a colour stands for itself.
    enum class ChangeType : std::int32_t { Erase = 0, ToGold = 1, ToBlack = 2, ToWhite = 4 };
    friend const EnumTable& NamesOf(ChangeType);

    static bool IsFit(StoneType stone, Constraint filter);

protected:
    // Up to `most` cells that pass the filter, in the board's order; all for a negative number.
    static StoneCells FittingCells(const StonePanel& panel, Constraint filter, int most);
    static bool Modify(StonePanel& panel, const StoneCells& cells, ChangeType changeTo);
};

// The board action of an assistant, with the cells that the player or chance has chosen.
class AssistantStoneAction : public BoardModificationStoneAction {
public:
    // Who chooses the cells: the player, or chance among those that pass the filter.
    enum class Method : std::int32_t { PlayerSelect = 0, SpecifiedColor = 1 };
    friend const EnumTable& NamesOf(Method);

    int Count = 1;
    Method Selection = Method::PlayerSelect;
    Constraint Filter = Constraint::None;
    ChangeType ChangeTo = ChangeType::Erase;

    void Fields(FieldVisitor& v) {
        v("Count", Count);
        v("Selection", Selection);
        v("Filter", Filter);
        v("ChangeTo", ChangeTo);
    }

    const StoneCells& Cells() const { return _cells; }
    bool IsContains(int row, int column) const;
    int SelectedCount() const { return _cells.Count(); }
    bool IsFullSelected() const { return SelectedCount() >= Count; }
    bool IsEmpty() const { return SelectedCount() == 0; }
    void Clear() { _cells.Clear(); }
    // The same action without chosen cells.
    std::shared_ptr<AssistantStoneAction> Clone() const;
    bool IsFit(StoneType stone) const { return BoardModificationStoneAction::IsFit(stone, Filter); }

    void Record(int row, int column);
    // The last chosen cell takes the place of the removed one.
    void RemoveRecord(int row, int column);
    // Takes cells of the board that pass the filter; chance draws when there are more than enough.
    void RecordFromPanel(const StonePanel& panel, Random& random);
    void RandomSelectFromList(StoneCells candidates, Random& random);

    bool DoExecute(StonePanel& panel) const override;

private:
    StoneCells _cells;
};

// The board action of a skill: takes the first stones, in the board's order, that pass the filter.
class PreselectStoneAction : public BoardModificationStoneAction {
public:
    int targetStoneCount = 1;
    Constraint filter = Constraint::None;
    ChangeType changeTo = ChangeType::Erase;

    void Fields(FieldVisitor& v) {
        v("targetStoneCount", targetStoneCount);
        v("filter", filter);
        v("changeTo", changeTo);
    }
    bool DoExecute(StonePanel& panel) const override;
};

}  // namespace BattleModel
