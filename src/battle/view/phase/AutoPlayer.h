#pragma once

#include <string>

#include "battle/model/stones/StoneChangeResult.h"
#include "battle/view/stage/IBattleUI.h"
#include "engine/scene/Component.h"

namespace GamePlay {

// Stands in for the bar at the bottom of the screen: keeps the board, and plays the best erase whenever the player
// could play. The dialogs are those below its object, if there are any.
class AutoPlayer : public Engine::Component, public IBattleUI, public IStoneBoard, BattleModel::IStonePanelController {
public:
    void OnUpdate() override;

    void SwitchUI(ILevelPhase*) override {}
    void StartUIFunction() override {}
    void SetClickable(bool clickable) override { _isClickable = clickable; }
    void SetActive(bool active) override { _isActive = active; }
    IStoneBoard& Board() override { return *this; }
    void SwitchToAssistantSelect(std::shared_ptr<BattleModel::AssistantStoneAction>, int) override {}
    void EndAssistantSelect(int) override {}
    ::CheckPanel* CheckPanelSmall() override;
    ::InformPanel* InformPanel() override;
    GamePlayCheckContent* GamePlayCheckPanelContent() override;
    void SetBattleTurnText(const std::string&) override {}
    void DropCurtain() override {}
    void LiftCurtain() override {}

    bool IsPanelExists() const override { return _panel != nullptr; }
    std::shared_ptr<BattleModel::StonePanel> Panel() const override { return _panel; }
    void SetPanel(std::shared_ptr<BattleModel::StonePanel> panel) override { _panel = std::move(panel); }
    void SetStoneInputLogic(std::shared_ptr<BattleModel::StoneInputLogic>) override {}
    BattleModel::IStonePanelController& Controller() override { return *this; }
    void SetTombs(BattleModel::StoneType type, bool dead) override;

private:
    void PushStoneAction(const BattleModel::StoneAction& action) override;
    void OnRecieveEraseStoneChangeResult(const BattleModel::EraseStoneChangeResult&) override {}
    void OnRecieveMoveStoneChangeResult(const BattleModel::MoveStoneChangeResult&) override {}
    void OnRecieveAppendStoneChangeResult(const BattleModel::AppendStoneChangeResult&) override {}
    void OnRecieveStoneContentChangeResult(const BattleModel::StoneContentChangeResult&) override {}

    std::shared_ptr<BattleModel::StonePanel> _panel;
    bool _isClickable = false, _isActive = true;
};

}  // namespace GamePlay
