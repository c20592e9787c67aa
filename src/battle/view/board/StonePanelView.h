#pragma once

#include <memory>

#include "async/composable/CoroutineExecuter.h"
#include "battle/view/board/StonePanelController.h"
#include "engine/data/AssetRef.h"
#include "engine/scene/Component.h"

namespace Engine {
class Template;
}

namespace GamePlay {

class StoneButtonView;

// The board on the screen. It makes the stones, steps them and their controller, and sees to it that every press ends.
class StonePanelView final : public Engine::Component, public IPanelView<StoneButton> {
public:
    static constexpr int ColumnCount = 7, RowCount = 2;

    // Once, before anything else.
    void Init(BattleModel::ISkillInfo* skillInfo);
    StonePanelController& Controller() { return _stonePanelController; }

    void CreateButtonAt(int row, int column, std::shared_ptr<StoneButton> button) override;
    Engine::Vector3 GetStonePosition(int row, int column) const override;
    void AddPanelWork(Tavrin::Tessel::Routine work) override { _executer.Run(std::move(work)); }
    void TriggerStoneAction(const BattleModel::StoneEraseData& data) override;
    void TriggerStoneAudio(const char* name) override;
    void SetSelectingMask(bool) override {}
    BattleModel::ISkillInfo* SkillInfo() override { return _skillInfo.Get(); }

    // The stone at a cell; none while there is none. For lessons and scripts.
    StoneButtonView* StoneAt(int row, int column) const;
    // Plays one turn for the player.
    void AutoClick();

    // For the stones: over the dark that lies over all others, and over every stone.
    void Raise(Engine::SceneObject& stone, bool raised);
    void PutAboveStones(Engine::SceneObject& link);

    void Fields(Engine::FieldVisitor& v) override;
    void OnUpdate() override;

private:
    bool IsFingerOnBoard() const;

    Engine::AssetRef<Engine::Template> stoneButtonView;
    float totalWidth = 0, totalHeight = 0;
    std::vector<BattleModel::Stone> tempStoneList;  // a board to try out
    bool _isManuallySet = false;                    // whether to use it
    // The same place three times, one over the other.
    Engine::Ref<Engine::SceneObject> anchorTransform, _raisedAnchor, _linkAnchor;

    Engine::Ref<BattleModel::ISkillInfo> _skillInfo;
    StonePanelController _stonePanelController{ColumnCount, RowCount};
    Dravel::CoroutineExecuter _executer{*this};
};

}  // namespace GamePlay
