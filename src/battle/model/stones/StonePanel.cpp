/*
 * Keeps a board of stones as one list and reports changes to it as results that a view can replay.
 * An action run by ExecuteStoneAction calls the changing methods, which alter stones and add
 * results to the current set. When the action succeeds, that set is closed and queued, and
 * NextChangeResult hands the sets out oldest first. Both kinds of erase keep one order: report the
 * erased cells, slide the remaining stones left, then let Append draw new ones from the generator.
 */
#include "battle/model/stones/StonePanel.h"

#include "battle/model/stones/StoneAction.h"

namespace BattleModel {

StonePanel::StonePanel(std::unique_ptr<IStoneGenerator> generator, int width, int height)
    : _width(width), _height(height), _generator(std::move(generator)) {
    _generator->Reset();
    _stones.reserve(static_cast<std::size_t>(width * height));
    // CellOf expects this order, row after row: on a board 7 wide, row 1, column 2 is entry 9.
    // These first stones come without change results.
    for (int row = 0; row < _height; ++row) {
        for (int column = 0; column < _width; ++column) _stones.push_back(_generator->Next(row));
    }
}

std::vector<StoneType> StonePanel::GetStoneList() const {
    std::vector<StoneType> colors;
    colors.reserve(_stones.size());
    for (const auto& stone : _stones) colors.push_back(stone->StoneType());
    return colors;
}

void StonePanel::SetStoneType(int row, int column, BattleModel::StoneType type) {
    const StonePtr& stone = GetStone(row, column);
    stone->SetStoneType(type);
    PushResult(std::make_unique<StoneContentChangeResult>(row, column, stone));
}

void StonePanel::SetStoneEffect(int row, int column, Effect effect) {
    const StonePtr& stone = GetStone(row, column);
    if (stone->AttachedEffect() == Effect::Tomb) stone->RemoveEffect();
    stone->AttachEffect(effect);
    PushResult(std::make_unique<StoneContentChangeResult>(row, column, stone));
}

// Overwrites the last `count` cells, so the stones to keep must have moved left before. With width
// 7 and count 2, columns 5 and 6 are filled, and their results carry 1 and 2.
void StonePanel::Append(int row, int count) {
    for (int k = 0; k < count; ++k) {
        const int column = _width - count + k;
        SetStone(row, column, _generator->Next(row));
        PushResult(std::make_unique<AppendStoneChangeResult>(row, column, k + 1, GetStone(row, column)));
    }
}

void StonePanel::Erase(int row, int column, int height, int width) {
    for (int r = row; r < row + height; ++r) {
        for (int c = column; c < column + width; ++c) PushResult(std::make_unique<EraseStoneChangeResult>(r, c));
    }
    // Going from left to right reads a cell before it is overwritten. Erasing columns 2 and 3 of 7
    // moves 4 to 2, 5 to 3 and 6 to 4; columns 5 and 6 keep their old stones until Append replaces
    // them.
    for (int r = row; r < row + height; ++r) {
        for (int c = column; c + width < _width; ++c) {
            SetStone(r, c, GetStone(r, c + width));
            PushResult(std::make_unique<MoveStoneChangeResult>(r, c + width, -width));
        }
    }
    for (int r = row; r < row + height; ++r) Append(r, width);
}

void StonePanel::Erase(std::span<const int> rows, std::span<const int> columns) {
    // Cells are only marked here and taken out in the pass below, so they may come in any order,
    // and one listed twice still leaves a single gap.
    for (std::size_t i = 0; i < rows.size(); ++i) {
        GetStone(rows[i], columns[i])->AttachEffect(Effect::Erase);
        PushResult(std::make_unique<EraseStoneChangeResult>(rows[i], columns[i]));
    }
    std::vector<int> erased;
    for (int row = 0; row < _height; ++row) {
        int kept = 0;
        for (int column = 0; column < _width; ++column) {
            if (GetStone(row, column)->AttachedEffect() == Effect::Erase) continue;
            // `kept` is the next column to fill and never passes `column`. With columns 1 and 4 of
            // 7 erased, column 2 moves by -1 and column 5 by -2, and two gaps remain.
            if (kept != column) {
                SetStone(row, kept, GetStone(row, column));
                PushResult(std::make_unique<MoveStoneChangeResult>(row, column, kept - column));
            }
            ++kept;
        }
        erased.push_back(_width - kept);
    }
    for (int row = 0; row < _height; ++row) Append(row, erased[static_cast<std::size_t>(row)]);
}

void StonePanel::ChangeColor(std::span<const int> rows, std::span<const int> columns, BattleModel::StoneType color) {
    // A recoloured stone has to look like one newly drawn in that colour, so the generator's
    // modifiers decide whether it becomes a tomb.
    const bool isTomb = _generator->HasStoneModifier(AttachTombEffectStoneModifier::GetId(color));
    for (std::size_t i = 0; i < rows.size(); ++i) {
        SetStoneType(rows[i], columns[i], color);
        SetStoneEffect(rows[i], columns[i], isTomb ? Effect::Tomb : Effect::Normal);
    }
}

template <class Change>
void StonePanel::EachOfColor(BattleModel::StoneType type, Change change) {
    for (int row = 0; row < _height; ++row) {
        for (int column = 0; column < _width; ++column) {
            const StonePtr& stone = GetStone(row, column);
            if (stone->StoneType() != type) continue;
            change(*stone);
            PushResult(std::make_unique<StoneContentChangeResult>(row, column, stone));
        }
    }
}

void StonePanel::SetCurrentAndFutureStonesOfStoneTypeToTomb(BattleModel::StoneType type) {
    EachOfColor(type, [](Stone& stone) { stone.AttachEffect(Effect::Tomb); });
    _generator->AddStoneModifier(std::make_unique<AttachTombEffectStoneModifier>(type));
}

void StonePanel::SetCurrentAndFutureStonesOfStoneTypeToNormal(BattleModel::StoneType type) {
    EachOfColor(type, [](Stone& stone) { stone.RemoveEffect(); });
    _generator->RemoveStoneModifier(AttachTombEffectStoneModifier::GetId(type));
}

bool StonePanel::ExecuteStoneAction(const StoneAction& action) {
    if (!action.Execute(*this)) return false;
    // Only a successful action closes the set, so one set holds all that the action changed.
    PushResultSet();
    return true;
}

void StonePanel::PushResult(std::unique_ptr<IStoneChangeResult> result) {
    _currentResultSet.Items.push_back(std::move(result));
}

void StonePanel::PushResultSet() { _changeResultSetQueue.push_back(std::exchange(_currentResultSet, {})); }

// The queue must not be empty: ask IsChanged() first.
StoneChangeResultSet StonePanel::NextChangeResult() {
    StoneChangeResultSet oldest = std::move(_changeResultSetQueue.front());
    _changeResultSetQueue.pop_front();
    return oldest;
}

}  // namespace BattleModel
