#include "battle/model/stones/StoneAction.h"

#include <algorithm>

#include "battle/model/stones/StonePanel.h"
#include "battle/model/stones/StoneSimulator.h"
#include "engine/data/EnumNames.h"

namespace BattleModel {

ENUM_NAMES(Constraint, Number, None, IsGold, IsBlack, IsNotWhite, IsWhite, IsNotBlack, IsNotGold, IsAllColor)

ENUM_NAMES(BoardModificationStoneAction::ChangeType, Number, Erase, ToGold, ToBlack, ToWhite)

ENUM_NAMES(AssistantStoneAction::Method, Number, PlayerSelect, SpecifiedColor)

// ---- GroupEraseStoneAction -----------------------------------------------------------------------------------------

GroupEraseStoneAction::GroupEraseStoneAction(const StoneEraseOperation& operation)
    : row(operation.x), column(operation.y), width(1), height(1) {
    const bool isSquare = operation.EraseType == StoneEraseOperation::ERASE_4;
    const bool isPair = operation.EraseType == StoneEraseOperation::ERASE_2;
    const bool isDown = operation.z == StoneEraseOperation::ERASE_DOWN;
    if (isSquare || (isPair && !isDown)) width = 2;
    if (isSquare || (isPair && isDown)) height = 2;
}

bool GroupEraseStoneAction::IsValid(const StonePanel& panel) const {
    return !IsOutOfBound(panel) && !IsStoneColorInconsistentAcrossErasingRegion(panel);
}

bool GroupEraseStoneAction::IsOutOfBound(const StonePanel& panel) const {
    const auto isSide = [](int length) { return length == 1 || length == 2; };
    return row < 0 || column < 0 || !isSide(width) || !isSide(height) || row > panel.Height() - height ||
           column > panel.Width() - width;
}

bool GroupEraseStoneAction::IsStoneColorInconsistentAcrossErasingRegion(const StonePanel& panel) const {
    const StoneType color = panel.GetStoneType(row, column);
    for (int r = row; r < row + height; ++r) {
        for (int c = column; c < column + width; ++c) {
            if (panel.GetStoneType(r, c) != color) return true;
        }
    }
    return false;
}

bool GroupEraseStoneAction::DoExecute(StonePanel& panel) const {
    panel.Erase(row, column, height, width);
    return true;
}

// ---- BoardModificationStoneAction ----------------------------------------------------------------------------------

void StoneCells::Add(int row, int column) {
    rList.push_back(row);
    cList.push_back(column);
}

void StoneCells::Clear() {
    rList.clear();
    cList.clear();
}

bool BoardModificationStoneAction::IsFit(StoneType stone, Constraint filter) {
    return filter == Constraint::None || (static_cast<int>(stone) & static_cast<int>(filter)) != 0;
}

StoneCells BoardModificationStoneAction::FittingCells(const StonePanel& panel, Constraint filter, int most) {
    StoneCells cells;
    for (int row = 0; row < panel.Height(); ++row) {
        for (int column = 0; column < panel.Width(); ++column) {
            if (cells.Count() == most) return cells;
            if (IsFit(panel.GetStoneType(row, column), filter)) cells.Add(row, column);
        }
    }
    return cells;
}

bool BoardModificationStoneAction::Modify(StonePanel& panel, const StoneCells& cells, ChangeType changeTo) {
    if (changeTo == ChangeType::Erase) {
        panel.Erase(cells.rList, cells.cList);
    } else {
        panel.ChangeColor(cells.rList, cells.cList, static_cast<StoneType>(changeTo));
    }
    return true;
}

// ---- AssistantStoneAction ------------------------------------------------------------------------------------------

bool AssistantStoneAction::IsContains(int row, int column) const {
    for (std::size_t i = 0; i < _cells.rList.size(); ++i) {
        if (_cells.rList[i] == row && _cells.cList[i] == column) return true;
    }
    return false;
}

std::shared_ptr<AssistantStoneAction> AssistantStoneAction::Clone() const {
    auto clone = std::make_shared<AssistantStoneAction>(*this);
    clone->Clear();
    return clone;
}

void AssistantStoneAction::Record(int row, int column) {
    if (!IsFullSelected()) _cells.Add(row, column);
}

void AssistantStoneAction::RemoveRecord(int row, int column) {
    for (std::size_t i = 0; i < _cells.rList.size(); ++i) {
        if (_cells.rList[i] != row || _cells.cList[i] != column) continue;
        _cells.rList[i] = _cells.rList.back();
        _cells.cList[i] = _cells.cList.back();
        _cells.rList.pop_back();
        _cells.cList.pop_back();
        return;
    }
}

void AssistantStoneAction::RecordFromPanel(const StonePanel& panel, Random& random) {
    RandomSelectFromList(FittingCells(panel, Filter, -1), random);
}

void AssistantStoneAction::RandomSelectFromList(StoneCells candidates, Random& random) {
    const int chosen = std::clamp(Count, 0, candidates.Count());
    if (chosen < candidates.Count()) {
        for (int n = candidates.Count(); n > 1; --n) {
            const auto last = static_cast<std::size_t>(n - 1), other = static_cast<std::size_t>(random.Range(0, n));
            std::swap(candidates.rList[last], candidates.rList[other]);
            std::swap(candidates.cList[last], candidates.cList[other]);
        }
    }
    candidates.rList.resize(static_cast<std::size_t>(chosen));
    candidates.cList.resize(static_cast<std::size_t>(chosen));
    _cells = std::move(candidates);
}

bool AssistantStoneAction::DoExecute(StonePanel& panel) const { return Modify(panel, _cells, ChangeTo); }

// ---- PreselectStoneAction ------------------------------------------------------------------------------------------

bool PreselectStoneAction::DoExecute(StonePanel& panel) const {
    return Modify(panel, FittingCells(panel, filter, targetStoneCount), changeTo);
}

}  // namespace BattleModel
