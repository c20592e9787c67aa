/*
 * Gives scripts the words that make bodies in the scene perform, suffer, fall and get up. Bodies
 * are found by the name of their object and told directly through their view. For a skill a result
 * is put together by hand, with the caster, the skill and the targets, and the caster's own
 * coroutine plays it.
 */
#include "app/samples/RoadStage.h"
#include "app/script/Script.h"
#include "async/composable/ExecuterTable.h"
#include "battle/model/core/SkillBattleCommandResult.h"
#include "engine/core/Error.h"
#include "engine/testing/Touch.h"

namespace Tavrin::Omber {

using namespace Engine;
using BattleModel::BattlerPtr;
using GamePlay::BattleActors;
using GamePlay::IBattleCharacterView;

namespace {

// Two things can be wrong: the object may not be found, which is left to FindObject, or it may
// have no battler's view, which throws here.
IBattleCharacterView& FindBody(const std::string& name) {
    auto* view = FindObject(name).Get<IBattleCharacterView>();
    if (!view) throw Exception(name + " is no battler");
    return *view;
}

std::vector<BattlerPtr> BattlersOf(const BattleActors::Views& views) {
    std::vector<BattlerPtr> battlers;
    for (IBattleCharacterView* view : views) battlers.push_back(view->getModel());
    return battlers;
}

// On the other side, and on himself where the skill has more steps.
Routine Perform(std::string name, std::string skill) {
    // No coroutine itself: the search and the checks run at the call, and what is returned is the
    // caster's routine. A wrong name so stops the script before anything moves.
    IBattleCharacterView& caster = FindBody(name);
    // The level's actors have to be a battle's; the cast gives null for others, and then there are
    // no sides to aim at.
    auto* const actors = dynamic_cast<BattleActors*>(&ILevelStage::Current().Actors());
    if (!actors) throw Exception("there is no battle");
    auto result = std::make_shared<BattleModel::SkillBattleCommandResult>();
    result->Caster = caster.getModel();
    result->SkillID = skill;
    // The sides are seen from the caster: an enemy aims at the friends, a friend at the enemies.
    result->TargetsDetail = {BattlersOf(caster.IsEnemy() ? actors->Friends() : actors->Enemies()), {caster.getModel()}};
    return caster.PerformSkillCoroutine(std::move(result));
}

}  // namespace

void AddBodyWords(Script& script) {
    // The script waits for this routine, so the next line comes when the performance is over.
    script.Add("perform BODY SKILL", [](ScriptLine line) { return Perform(line.Text(0), line.Text(1)); });
    script.Add("begin BODY SKILL", [](ScriptLine line) -> Routine {
        // Here the routine goes to an executor of its own and the word is done at once, so that
        // later lines can run during the performance.
        ExecuterTable::AlwaysRunExecutor().Run(Perform(line.Text(0), line.Text(1)));
        co_return;
    });
    script.Add("hurt BODY by COUNT", [](ScriptLine line) -> Routine {
        // The count is cut to a whole number: 12.7 hurts by 12.
        FindBody(line.Text(0)).OnDamageUpdateView(static_cast<int>(line.Number(1)), 0, false);
        co_return;
    });
    script.Add("fell BODY", [](ScriptLine line) -> Routine {
        FindBody(line.Text(0)).OnDieUpdateView();
        co_return;
    });
    script.Add("raise BODY", [](ScriptLine line) -> Routine {
        FindBody(line.Text(0)).OnReviveUpdateView(1);
        co_return;
    });
}

}  // namespace Tavrin::Omber
