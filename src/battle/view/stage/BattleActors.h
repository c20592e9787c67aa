#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "battle/view/stage/IBattleCharacterView.h"
#include "engine/core/Referable.h"
#include "sequencer/stage/ILevelStage.h"

namespace BattleModel {
class AssistantSkill;
}

namespace GamePlay {

// Who is there: the battlers of a level.
class BattleActors : public IStageActors {
public:
    using Views = std::vector<IBattleCharacterView*>;

    // An empty list takes in whoever stands in the scene for it.
    const Views& Friends() { return Filled(_friends); }
    // By the colours of their stones; also those who have no body.
    const Views& FriendCasters() { return Filled(_friendCasters); }
    const Views& Enemies() { return Filled(_enemies); }
    const Views& Assistants() { return Filled(_assistants); }
    // What those lend, in their order.
    const std::vector<std::shared_ptr<BattleModel::AssistantSkill>>& AssistantSkills();
    // BattleHeroData::NOBODY for an empty place.
    std::string GetAssistantName(int index);
    // To where the team is by now.
    virtual void ArrangeAssistantView() {}

    // Somebody who has no place in the line yet; none when nobody of that name can be called in.
    IBattleCharacterView* Summon(std::string_view name);
    virtual IBattleCharacterView& CreateSummonSlot() = 0;
    // The other one stands there from now on, and the old body is parked: for long, if it may be wanted again.
    void ReplaceEnemy(std::size_t index, IBattleCharacterView& view, bool isOldOneKept);

    // An empty place, too. None for nobody, and for a battler who isn't here.
    IBattleCharacterView* TargetableFromModel(const BattleModel::IBattleCharacter* model) const;
    // List by list, for a sequence. Whoever isn't here leaves an empty place.
    std::vector<std::vector<Engine::Ref<ITargetable>>> AllTargetListsToView(
        const std::vector<std::vector<BattleModel::BattlerPtr>>& lists) const;
    std::vector<ITargetable*> Battlers(bool enemies) override;

protected:
    virtual IBattleCharacterView* GetSummonEnemy(std::string_view name) = 0;
    virtual void FetchFromHierarchy([[maybe_unused]] Views& list) {}

    Views _friends, _friendCasters, _enemies, _assistants;
    Views _summoned;  // without a place
    std::vector<std::shared_ptr<BattleModel::AssistantSkill>> _assistantSkills;

private:
    const Views& Filled(Views& list) {
        if (list.empty()) FetchFromHierarchy(list);
        return list;
    }
};

}  // namespace GamePlay
