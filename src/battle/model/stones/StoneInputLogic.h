#pragma once

#include <vector>

#include "battle/model/stones/StoneAction.h"
#include "engine/core/Signal.h"

namespace BattleModel {

// Shows which skill an erase would cast.
class ISkillInfo {
public:
    virtual ~ISkillInfo() = default;
    virtual void ShowSkillInfo(StoneType type, int count) = 0;
    virtual void EndShowSKillInfo() = 0;
};

// The board's view, as the input rules know it.
class IStoneInputView {
public:
    virtual ~IStoneInputView() = default;
    virtual StonePanel& Panel() = 0;
    // None when the screen has no such panel.
    virtual ISkillInfo* SkillInfo() = 0;

    virtual void HighlightPickingCandidates(int row, int column) = 0;
    virtual void ClearPickingCandidates() = 0;
    virtual void SetNormalSelected(int row, int column, int height, int width) = 0;
    virtual void ClearSelected(int row, int column, int height, int width, bool clearState) = 0;
    // For an assistant's skill: one stone more, and one that it has no use for.
    virtual void SetAssistantSkillSelected([[maybe_unused]] int row, [[maybe_unused]] int column) {}
    virtual void SelectStoneFail([[maybe_unused]] int row, [[maybe_unused]] int column) {}
    // Whether the touch is over the board.
    virtual bool IsInStonePanelCollider() = 0;
    virtual void TriggerStoneAudio(const char* name) = 0;

    virtual void SendStoneEraseData(const StoneEraseData& data) = 0;
    virtual void PushStoneAction(const StoneAction& action) = 0;
};

// What presses and drags on the board mean.
class StoneInputLogic {
public:
    virtual ~StoneInputLogic() = default;

    // Whether automatic play may act.
    virtual bool IsAIAllowed(IStoneInputView&) { return true; }
    virtual void OnDragIn(IStoneInputView&, [[maybe_unused]] int row, [[maybe_unused]] int column) {}
    virtual void OnDragOut(IStoneInputView&, [[maybe_unused]] int row, [[maybe_unused]] int column) {}
    virtual void OnDrag(IStoneInputView&, [[maybe_unused]] int row, [[maybe_unused]] int column) {}
    virtual void OnButtonDown(IStoneInputView&, [[maybe_unused]] int row, [[maybe_unused]] int column) {}
    virtual void OnButtonUp(IStoneInputView&, [[maybe_unused]] int row, [[maybe_unused]] int column) {}
    virtual bool IsFullSelected() { return false; }
    virtual int SelectedCount(IStoneInputView& view) = 0;
    virtual void ClearSelected(IStoneInputView&) {}
    virtual void SelectStone(IStoneInputView& view, int row, int column, int height, int width) {
        view.SetNormalSelected(row, column, height, width);
    }

    void UnselectStone(IStoneInputView& view, int row, int column, int height, int width, bool clearState) {
        view.ClearSelected(row, column, height, width, clearState);
    }
    void UnselectStone(IStoneInputView& view, int row, int column, bool clearState) {
        UnselectStone(view, row, column, 1, 1, clearState);
    }
};

// The usual turn: press a stone, drag to a pair or a square of its colour, and let go.
class EraseToUseStoneInputLogic : public StoneInputLogic {
public:
    Signal<> OnValidErase;  // after each accepted erase

    // Accepted erases so far.
    int TurnCount() const { return _turnCount; }
    // As if this one stone had been pressed.
    void ResetCurrentErase(int row, int column);

    void OnDragIn(IStoneInputView& view, int row, int column) override;
    void OnButtonDown(IStoneInputView& view, int row, int column) override;
    void OnButtonUp(IStoneInputView& view, int row, int column) override;
    int SelectedCount(IStoneInputView&) override { return _currentValidErase.eraseCount(); }
    void ClearSelected(IStoneInputView& view) override;

protected:
    virtual bool IsStoneValid(IStoneInputView&, [[maybe_unused]] int row, [[maybe_unused]] int column) { return true; }
    virtual bool IsEraseValid(IStoneInputView&, const GroupEraseStoneAction&) { return true; }

private:
    // The rectangle from the first cell to this one becomes the current one, if it is legal.
    bool TrySetNewErase(IStoneInputView& view, int row, int column);
    void SelectCurrentValidErase(IStoneInputView& view);
    void Deselect(IStoneInputView& view);

    int _firstR = -1, _firstC = -1;
    GroupEraseStoneAction _currentValidErase;
    int _turnCount = 0;
};

// What one turn of a tutorial admits.
struct LimiterPerTurn {
    int Left = 0, Right = 1, Top = 0, Bottom = 1;  // cells, both ends included
    int MinCount = 1, MaxCount = 4;                // stones in one erase
    bool AllowedAI = true;
    Constraint ColorConstraint = Constraint::IsAllColor;
};

// The usual turn with limits for the first turns; later ones are free.
class LimitedEraseToUseStoneInputLogic : public EraseToUseStoneInputLogic {
public:
    std::vector<LimiterPerTurn> Limiters;

    bool IsAIAllowed(IStoneInputView&) override;

protected:
    bool IsStoneValid(IStoneInputView& view, int row, int column) override;
    bool IsEraseValid(IStoneInputView& view, const GroupEraseStoneAction& action) override;

private:
    const LimiterPerTurn* Current() const;
};

}  // namespace BattleModel
