#pragma once

#include <deque>
#include <span>

#include "battle/model/stones/StoneChangeResult.h"
#include "battle/model/stones/StoneGenerator.h"

namespace BattleModel {

class StoneAction;

// The board of one side: rows of coloured stones that slide to the left into gaps, while new ones enter on the right.
// Every change is also told to the view, as a set of change results for each action.
class StonePanel {
public:
    static constexpr int DefaultStoneColumnCount = 7;
    static constexpr int DefaultStoneRowCount = 2;

    explicit StonePanel(std::unique_ptr<IStoneGenerator> generator, int width = DefaultStoneColumnCount,
                        int height = DefaultStoneRowCount);

    int Width() const { return _width; }
    int Height() const { return _height; }
    IStoneGenerator& StoneGenerator() const { return *_generator; }

    const StonePtr& GetStone(int row, int column) const { return _stones[CellOf(row, column)]; }
    BattleModel::StoneType GetStoneType(int row, int column) const { return GetStone(row, column)->StoneType(); }
    // Row after row.
    std::vector<StoneType> GetStoneList() const;

    // Without a change result.
    void SetStone(int row, int column, StonePtr stone) { _stones[CellOf(row, column)] = std::move(stone); }
    void SetStoneType(int row, int column, StoneType type);
    // Also clears or replaces a tomb.
    void SetStoneEffect(int row, int column, Effect effect);

    void Erase(int row, int column, int height, int width);
    // The cells are parallel lists of rows and columns.
    void Erase(std::span<const int> rows, std::span<const int> columns);
    void ChangeColor(std::span<const int> rows, std::span<const int> columns, StoneType color);

    void SetCurrentAndFutureStonesOfStoneTypeToTomb(StoneType type);
    void SetCurrentAndFutureStonesOfStoneTypeToNormal(StoneType type);

    // Runs a valid action and closes its set of results. False when it wasn't valid or didn't succeed.
    bool ExecuteStoneAction(const StoneAction& action);

    void PushResult(std::unique_ptr<IStoneChangeResult> result);
    void PushResultSet();
    // Whether a set waits for the view.
    bool IsChanged() const { return !_changeResultSetQueue.empty(); }
    StoneChangeResultSet NextChangeResult();

private:
    std::size_t CellOf(int row, int column) const { return static_cast<std::size_t>(row * _width + column); }
    // New stones at the right end of the row.
    void Append(int row, int count);
    template <class Change>
    void EachOfColor(StoneType type, Change change);

    int _width;
    int _height;
    std::vector<StonePtr> _stones;
    std::unique_ptr<IStoneGenerator> _generator;
    StoneChangeResultSet _currentResultSet;
    std::deque<StoneChangeResultSet> _changeResultSetQueue;
};

using IStonePanel = StonePanel;  // a battle has one kind of board

}  // namespace BattleModel
