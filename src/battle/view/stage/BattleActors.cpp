#include "battle/view/stage/BattleActors.h"

#include <algorithm>

#include "async/util/GameObjectPool.h"
#include "battle/model/core/AssistantSkills.h"
#include "battle/model/core/BattleCharacter.h"
#include "battle/model/core/BattleDataModel.h"
#include "battle/model/core/BattleHeroData.h"
#include "engine/scene/Transform.h"

namespace GamePlay {

using namespace Engine;
using namespace BattleModel;

const std::vector<std::shared_ptr<AssistantSkill>>& BattleActors::AssistantSkills() {
    if (!_assistantSkills.empty()) return _assistantSkills;
    for (IBattleCharacterView* view : Assistants()) {
        auto* const hero = dynamic_cast<FriendCharacter*>(view->getModel().get());
        std::shared_ptr<AssistantSkill> skill = hero ? hero->AssistantSkill() : nullptr;
        if (!skill) skill = std::make_shared<AssistantWithoutSkill>();
        skill->OwnerName = view->BodyObject().Name();
        _assistantSkills.push_back(std::move(skill));
    }
    return _assistantSkills;
}

std::string BattleActors::GetAssistantName(int index) {
    const auto& skills = AssistantSkills();
    const int count = std::min<int>(std::ssize(skills), BattleDataModel::ASSISTANT_COUNT);
    return index >= 0 && index < count ? skills[static_cast<std::size_t>(index)]->OwnerName : BattleHeroData::NOBODY;
}

IBattleCharacterView* BattleActors::Summon(std::string_view name) {
    IBattleCharacterView* const view = GetSummonEnemy(name);
    if (view) _summoned.push_back(view);
    return view;
}

void BattleActors::ReplaceEnemy(std::size_t index, IBattleCharacterView& view, bool isOldOneKept) {
    SceneObject &place = _enemies.at(index)->BodyObject(), &body = view.BodyObject();
    std::erase(_summoned, &view);
    _enemies[index] = &view;
    body.SetParent(place.Parent());
    body.SetSiblingIndex(place.SiblingIndex());
    body.Transform().SetLocalPosition(place.Transform().LocalPosition());
    GameObjectPool::Instance().DepositObject(place.Name(), &place, isOldOneKept);
}

IBattleCharacterView* BattleActors::TargetableFromModel(const IBattleCharacter* model) const {
    if (!model) return nullptr;
    for (const Views* views : {&_friendCasters, &_friends, &_enemies, &_assistants, &_summoned}) {
        const auto found = std::ranges::find_if(*views, [&](auto* view) { return view->getModel().get() == model; });
        if (found != views->end()) return *found;
    }
    return nullptr;
}

std::vector<std::vector<Ref<ITargetable>>> BattleActors::AllTargetListsToView(
    const std::vector<std::vector<BattlerPtr>>& lists) const {
    std::vector<std::vector<Ref<ITargetable>>> all;
    for (const auto& list : lists) {
        auto& views = all.emplace_back();
        for (const BattlerPtr& battler : list) views.emplace_back(TargetableFromModel(battler.get()));
    }
    return all;
}

std::vector<ITargetable*> BattleActors::Battlers(bool enemies) {
    const Views& views = enemies ? _enemies : _friends;
    return {views.begin(), views.end()};
}

}  // namespace GamePlay
