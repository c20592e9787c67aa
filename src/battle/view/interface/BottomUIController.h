#pragma once

#include <span>

#include "battle/view/stage/IBattleUI.h"

namespace GamePlay {

class BottomUIGroup;
class StonePanelController;

// Whether the bar with the board and the assistants may be touched, and what a click on an assistant does.
class BottomUIController final : public Engine::Referable, public IStoneBoard {
public:
    explicit BottomUIController(BottomUIGroup& view) : _bottomUIView(view) {}

    bool IsClickable() const { return _isClickable; }
    bool IsActive() const { return _isActive; }
    bool IsAssistantChoosing() const { return _currentAssistantIndex >= 0; }
    // For whom stones are picked; -1 for nobody.
    int CurrentAssistantIndex() const { return _currentAssistantIndex; }

    // It can be touched while it is both.
    void SetClickable(bool clickable);
    void SetActive(bool active);
    // For lessons: the stones don't take touches, whatever else does.
    void SetSuppressingStones(bool suppressed);
    void SetAssistants(std::span<IBattleCharacterView* const> views);

    // Answers whether the skill was cast. One that needs stones is cast by a second click, when they are picked.
    bool AssistantButtonClick(int index);
    void SwitchToAssistantSelect(std::shared_ptr<BattleModel::AssistantStoneAction> pick, int index);
    void EndAssistantSelect();

    // ---- The board ----
    bool IsPanelExists() const override;
    std::shared_ptr<BattleModel::StonePanel> Panel() const override;
    void SetPanel(std::shared_ptr<BattleModel::StonePanel> panel) override;
    void SetStoneInputLogic(std::shared_ptr<BattleModel::StoneInputLogic> logic) override;
    BattleModel::IStonePanelController& Controller() override;
    void SetTombs(BattleModel::StoneType type, bool dead) override;

private:
    StonePanelController& Stones() const;

    BottomUIGroup& _bottomUIView;
    bool _isClickable = true, _isActive = true, _areStonesSuppressed = false;
    int _currentAssistantIndex = -1;
};

}  // namespace GamePlay
