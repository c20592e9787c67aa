#pragma once

#include <memory>

#include "battle/model/stones/StoneInputLogic.h"

namespace GamePlay {

// Picks stones for an assistant's skill: each tap takes one, or gives it back.
class AssistantNeedPlayerSelectStoneInputLogic final : public BattleModel::StoneInputLogic {
public:
    using View = BattleModel::IStoneInputView;

    explicit AssistantNeedPlayerSelectStoneInputLogic(std::shared_ptr<BattleModel::AssistantStoneAction> pick);

    void OnDragIn(View& view, int row, int column) override;
    void OnDragOut(View& view, int row, int column) override;
    void OnButtonDown(View& view, int row, int column) override;
    void OnButtonUp(View& view, int row, int column) override;
    bool IsFullSelected() override { return _action->IsFullSelected(); }
    int SelectedCount(View&) override { return _action->SelectedCount(); }
    void SelectStone(View& view, int row, int column, int, int) override {
        view.SetAssistantSkillSelected(row, column);
    }

private:
    // Whether one more of this colour can be taken.
    bool IsWanted(View& view, int row, int column) const;
    bool IsFit(View& view, int row, int column) const;
    bool IsLastRecorded() const { return _action->IsContains(_lastR, _lastC); }

    std::shared_ptr<BattleModel::AssistantStoneAction> _action;
    int _lastR = -1, _lastC = -1;
};

}  // namespace GamePlay
