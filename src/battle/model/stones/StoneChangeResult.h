#pragma once

// What happened on a board, cell by cell, for the view that animates it.

#include <memory>
#include <vector>

#include "battle/model/stones/Stone.h"

namespace BattleModel {

class StoneAction;

struct EraseStoneChangeResult;
struct MoveStoneChangeResult;
struct AppendStoneChangeResult;
struct StoneContentChangeResult;

// The board's view, as the model knows it.
class IStonePanelController {
public:
    virtual ~IStonePanelController() = default;
    virtual void OnRecieveEraseStoneChangeResult(const EraseStoneChangeResult& result) = 0;
    virtual void OnRecieveMoveStoneChangeResult(const MoveStoneChangeResult& result) = 0;
    virtual void OnRecieveAppendStoneChangeResult(const AppendStoneChangeResult& result) = 0;
    virtual void OnRecieveStoneContentChangeResult(const StoneContentChangeResult& result) = 0;
    // Runs the action on the view's board and shows what it changes.
    virtual void PushStoneAction(const StoneAction& action) = 0;
};

struct IStoneChangeResult {
    int Row = 0;
    int Column = 0;

    IStoneChangeResult(int row, int column) : Row(row), Column(column) {}
    virtual ~IStoneChangeResult() = default;
    // Calls the view's handler for this kind.
    virtual void ApplyTo(IStonePanelController& controller) const = 0;
};

// The stone at the cell is gone.
struct EraseStoneChangeResult : IStoneChangeResult {
    using IStoneChangeResult::IStoneChangeResult;
    void ApplyTo(IStonePanelController& controller) const override {
        controller.OnRecieveEraseStoneChangeResult(*this);
    }
};

// The stone that was at the cell moved to the left.
struct MoveStoneChangeResult : IStoneChangeResult {
    int RowShift = 0;
    int ColumnShift;

    MoveStoneChangeResult(int row, int column, int columnShift)
        : IStoneChangeResult(row, column), ColumnShift(columnShift) {}
    void ApplyTo(IStonePanelController& controller) const override { controller.OnRecieveMoveStoneChangeResult(*this); }
};

// A new stone stands at the cell.
struct AppendStoneChangeResult : IStoneChangeResult {
    int OutsideColumn;  // its place in the run of stones that entered the row, from 1
    StonePtr Stone;

    AppendStoneChangeResult(int row, int column, int outsideColumn, StonePtr stone)
        : IStoneChangeResult(row, column), OutsideColumn(outsideColumn), Stone(std::move(stone)) {}
    void ApplyTo(IStonePanelController& controller) const override {
        controller.OnRecieveAppendStoneChangeResult(*this);
    }
};

// The stone at the cell changed its colour or effect.
struct StoneContentChangeResult : IStoneChangeResult {
    StonePtr Stone;

    StoneContentChangeResult(int row, int column, StonePtr stone)
        : IStoneChangeResult(row, column), Stone(std::move(stone)) {}
    void ApplyTo(IStonePanelController& controller) const override {
        controller.OnRecieveStoneContentChangeResult(*this);
    }
};

// All that one action changed, shown together.
struct StoneChangeResultSet {
    std::vector<std::unique_ptr<IStoneChangeResult>> Items;

    bool IsEmpty() const { return Items.empty(); }
};

}  // namespace BattleModel
