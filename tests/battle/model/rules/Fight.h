/*
 * Sets up one fixed fight for tests of rules, and turns short authored text into rule objects. A
 * test reads a rule with Rule or Authored and runs it against the fight's context, which already
 * has a caster, a target and buffs filled in. The context, the targets and the manager point at
 * the same battlers, so a change made through one is seen through the others.
 */
#pragma once

#include <algorithm>
#include <regex>

#include "battle/model/buffs/Buff.h"
#include "battle/model/buffs/BuffManager.h"
#include "battle/model/core/BattleCharacter.h"
#include "battle/model/core/BattleManager.h"
#include "engine/core/Error.h"
#include "engine/data/Json.h"

namespace BattleModel {

// What authors write, only with "#Name" for the long "$type" and simple quotation marks.
template <class T>
T Authored(std::string text) {
    // Replaces every single quotation mark, so authored text can't contain an apostrophe.
    std::ranges::replace(text, '\'', '"');
    // In the replacement "$$" is a plain dollar sign and "$1" the name found: #ThisBuffOwner
    // becomes "$type": "BattleModel.ThisBuffOwner".
    text = std::regex_replace(text, std::regex("#(\\w+)"), "\"$$type\": \"BattleModel.$1\"");
    return ReadJson<T>(text, {.strict = true});
}
template <class Interface>
Box<Interface> Rule(std::string text) {
    return Authored<Box<Interface>>(std::move(text));
}

// One fight for all rules: Tansy, Latch and Sula, who has fallen, against a fox, an empty place, a knight and a box.
class Fight {
public:
    Fight() {
        // The generator is global, so without this a test would depend on those run before it.
        IBattleManager::GlobalRandom().Seed(1);
        manager.LoadFriends({Add<FriendCharacter>("tansy", 20, 100, 0.3f, StoneType::Gold),
                             Add<FriendCharacter>("latch", 30, 200, 1, StoneType::Black),
                             Add<FriendCharacter>("sula", 10, 150, 1, StoneType::White)});
        // The empty place takes index 1 among the enemies, but as it doesn't go through Add,
        // neither Get nor targets knows it.
        manager.LoadEnemies({Add<EnemyCharacter>("fox", 7, 50, 1, StoneType::None), std::make_shared<SummonSlot>(),
                             Add<EnemyCharacter>("knight", 9, 300, 0.5f, StoneType::None),
                             Add<EnemyCharacter>("box", 9, 50, 1, StoneType::None)});
        Get("sula").Die();
        // Points into this very object, so a Fight must not be copied or moved.
        context.BattleManager = &manager;
        context.CurrentTurn = BattleTurn::FriendTurn;
        context.Caster = &Get("tansy");
        context.SkillsetId = "S2";
        context.SpecifiedTarget = &Get("fox");
        // Has to follow the loading, which fills targets with tansy, latch, fox, knight and box.
        context.SkillEffectTargets = targets;
        context.EffectTag = SkillProperty::Attack | SkillProperty::NormalDamage;
        context.TriggerredBuff = &Put("warm", 3, 5, "tansy", "latch");
        context.SpecifiedBuff = &Put("sticky", 2, 1, "fox", "tansy");
        // A second warm from the same caster but on another owner and at another level, so a rule
        // that looks at the id alone finds both.
        Put("warm", 1, 2, "knight", "latch");
    }

    // Throws on an unknown id, so a misspelt name ends the test at once.
    BattleCharacter& Get(std::string_view id) const {
        for (const auto& battler : _battlers) {
            if (battler->AssetId() == id) return *battler;
        }
        throw Exception("no battler " + std::string(id));
    }
    Buff& Put(const std::string& id, int level, int duration, std::string_view owner, std::string_view caster) {
        const auto buff = std::make_shared<Buff>();
        buff->SetID(id);
        buff->SetLevel(level);
        buff->SetDuration(duration);
        // Level and duration are set before this, so the buff arrives complete. The local pointer
        // ends with the method, and the returned reference is good only while something else holds
        // the buff.
        buff->AppendTo(Get(owner), Get(caster).shared_from_this(), manager);
        return *buff;
    }

    // The order matters: the commanders are built from the members above them, and the manager
    // from all of these.
    Random random;
    BattleDataModel data;
    BattleCommandInterpreter interpreter;
    PlayerBattleCommander player{data, interpreter, random};
    AiBattleCommander enemies{data, interpreter};
    BattleManager manager{data, interpreter, player, enemies, random};
    std::vector<IBattleCharacter*> targets;
    ModelStatL2 context;

private:
    template <class T>
    BattlerPtr Add(const std::string& id, int power, int health, float healthRatio, StoneType color) {
        auto battler = std::make_shared<T>();
        battler->SetAssetId(id);
        battler->InitCharacter();
        // Health is given for armour too, so both have the same base; the ratios then set the
        // start, such as 100 * 0.3 = 30 health for tansy.
        battler->Init({id, power, health, health, 4, color}, 1, healthRatio, 0.25f);
        _battlers.push_back(battler);
        // The third battler added is sula, who is to fall and is left out. This goes by count, so
        // adding somebody before her would leave out the wrong one.
        if (_battlers.size() != 3) targets.push_back(battler.get());
        return battler;
    }

    std::vector<std::shared_ptr<BattleCharacter>> _battlers;
};

}  // namespace BattleModel
