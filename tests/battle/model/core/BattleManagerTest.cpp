/*
 * Plays small battles step by step and checks the order of turns, casts, deaths and buffs, mostly
 * by the text that the trace makes of the results. Battlers are written on the spot, the enemies
 * go first, and the friends' turn then waits until a command with erased stones is issued. Taking
 * a step through the helpers also empties the result queue, so a test that needs the results
 * themselves has to call the manager directly. Near the end come the forecast of a skill for the
 * view, summoning, and the table that hands out results by key.
 */
#include "battle/model/core/BattleManager.h"

#include <gtest/gtest.h>

#include "battle/model/core/Battle.h"
#include "battle/model/core/SkillBattleCommandResult.h"
#include "battle/model/rules/Conditions.h"

namespace BattleModel {
namespace {

using State = BattleManager::BattleState;

// kAim has no braces because Skill puts them around its target; kFoes brings its own, as it is set
// directly behind a member's name.
const std::string kAim = "#EnemyAssignee, 'reference': {#ThisSkillCaster}";
const std::string kHit = "{#HpDamageSkillEffect, '_keyString': 'hit'}";
const std::string kFoes = "{#OppositeTeamChars, 'reference': {#ThisSkillCaster}}";

std::string Buffs(const std::string& id) { return "'passiveBuffs': [{'BuffId': '" + id + "'}]"; }
// A buff that does one thing at one timing.
std::string At(const std::string& timing, const std::string& operation, const std::string& more = "") {
    // What is passed as "more" stands before '_actionTable' and has to end with its own comma.
    return "{" + more + "'_actionTable': {'" + timing + "': {'Actions': [{'Actions': [{'TargetField': {" + operation +
           "}}]}]}}}";
}
std::string ToOwner(const std::string& operation) {
    return "#OperateCharacter, 'character': {#ThisBuffOwner}, 'operation': {" + operation + "}";
}

class BattleManagerTest : public testing::Test, protected Battle {
protected:
    // Casts "hit" with set "S1", and rests for two turns.
    std::shared_ptr<BattleCharacter> Fighter(const std::string& id, const std::string& kind, int power, int hp,
                                             const std::string& more = "'rank': 0") {
        // "more" follows a comma at the end of the members, so it mustn't be empty; the rank of 0
        // in the defaults is there to fill the place.
        return Make(
            id, kind,
            "'power': " + std::to_string(power) + ", 'hp': " + std::to_string(hp) +
                ", 'defaultCoolDown': 2, 'stoneType': 'Gold', 'reviveCount': 2, 'skillSets': {'S1': {'ComboList': "
                "[{'SkillList': [{'SkillID': 'hit'}]}]}}, 'skills': {'hit': " +
                Skill(kAim, kHit) + "}, " + more);
    }
    std::shared_ptr<BattleCharacter> Friend(const std::string& id, int power, int hp,
                                            const std::string& more = "'rank': 0") {
        return Fighter(id, "FriendCharacter", power, hp, more);
    }
    std::shared_ptr<BattleCharacter> Foe(const std::string& id, int power, int hp,
                                         const std::string& more = "'rank': 0") {
        return Fighter(id, "EnemyCharacter", power, hp, more);
    }
    std::string Erase(int count) {
        // Fighters have the stone type Gold, so this calls on the friends made by Friend; the
        // count chooses the skill set.
        player.IssueStoneConsumeCommand({StoneType::Gold, count});
        return Step();
    }
    // Up to the friends' first decision.
    void Enter(std::vector<BattlerPtr> friends, std::vector<BattlerPtr> foes) {
        // The enemies' first turn is over when this returns, so foes without an initial cool-down
        // have already struck. Some tests count on that to have a fallen friend.
        Begin(std::move(friends), std::move(foes));
        while (manager.CurrentTurn() != BattleTurn::FriendTurn || manager.State() == State::Prepare) Step();
    }
};

TEST_F(BattleManagerTest, LetsOneEnemyActInEachStep) {
    Begin({Friend("a", 5, 100)}, {Foe("x", 1, 100), Foe("y", 2, 100), Foe("z", 3, 100)});
    const char* const actors[] = {"x casts hit", "y casts hit", "z casts hit"};
    for (const char* actor : actors) {
        EXPECT_EQ(manager.CurrentTurn(), BattleTurn::EnemyTurn);
        const std::string told = Step();
        // The step must name its own actor and neither of the others, so two enemies acting at
        // once would fail here.
        for (const char* other : actors) EXPECT_EQ(told.contains(other), other == actor) << told;
    }
    // The step of the last enemy also ends their turn; no further one is needed to reach the
    // friends.
    EXPECT_EQ(manager.CurrentTurn(), BattleTurn::FriendTurn);
    EXPECT_EQ(manager.State(), State::TurnExecuting);
    EXPECT_EQ(manager.BattleTurnCounter(), 0);
    EXPECT_EQ(Step(), "") << "waits for the player";
    Erase(1);
    EXPECT_EQ(manager.BattleTurnCounter(), 1);
    // x rested for 2 turns after its cast, and one of them has passed.
    EXPECT_EQ(data.Enemies[0]->CoolDown(), 1);
}

TEST_F(BattleManagerTest, CastsTheSetOfTheErasedStones) {
    const std::string sets =
        "'skillSets': {'S1': {'ComboList': [{'SkillList': [{'SkillID': 'one'}]}]}, 'S3': {'ComboList': [{'SkillList': "
        "[{'SkillID': 'none'}, {'SkillID': 'nobody'}, {'SkillID': 'four'}]}]}}, 'skills': {'one': " +
        Skill(kAim, kHit) + ", 'four': " + Skill(kAim, kHit) +
        ", 'nobody': " + "[{'IsMultiple': true, 'multiTargets': {#CharGroupWhere, 'group': " + kFoes +
        ", 'condition': {#InverseC, 'condition': {#AlwaysTrueC}}}, 'skillEffects': [" + kHit + "]}]}";
    Enter({Make("a", "FriendCharacter", "'power': 5, 'hp': 9, 'stoneType': 'Gold', " + sets)}, {Foe("x", 1, 99)});
    EXPECT_TRUE(Erase(1).contains("a casts one"));
    // There is no S2, and the smaller S1 doesn't step in for it.
    EXPECT_FALSE(Erase(2).contains("casts one")) << "no such set";
    // Four stones call S3. Its first skill isn't defined and its second finds no target, as its
    // condition is never met; neither may keep the third from being cast.
    const std::string told = Erase(4);
    EXPECT_TRUE(told.contains("a casts four")) << "what can't be cast is left out\n" << told;
    EXPECT_FALSE(told.contains("nobody"));
    // The stones are of another type than the hero's. Nothing is checked but that the step gets
    // through.
    player.IssueStoneConsumeCommand({StoneType::White, 4});
    Step();
}

TEST_F(BattleManagerTest, MakesAllTransitionsBeforeTheFirstOneCounts) {
    // Takes half of the current health. Both hits are reckoned from the full 100, so 50 + 50 leave
    // nothing; reckoned one after the other, 50 + 25 would leave 25.
    const std::string hit = "{#HpDamageRatioCurrentSkillEffect, '_skillModifier': {'_parameter': null, '_ratio': 0.5}}";
    const auto twice = Make("a", "FriendCharacter",
                            "'hp': 9, 'stoneType': 'Gold', 'skillSets': {'S1': {'ComboList': [{'SkillList': "
                            "[{'SkillID': 'hit'}]}]}}, 'skills': {'hit': [{'IsMultiple': true, 'multiTargets': " +
                                kFoes + ", 'skillEffects': [" + hit + ", " + hit + "]}]}");
    Enter({twice}, {Foe("x", 0, 100), Foe("y", 0, 40)});
    Erase(1);
    EXPECT_EQ(data.Enemies[0]->Hp(), 0);
    EXPECT_EQ(data.Enemies[1]->Hp(), 0);
}

TEST_F(BattleManagerTest, TheFallenFallAfterTheAction) {
    Define("farewell",
           At("BeforeAnyoneDie", ToOwner("#AddBuff, 'buffToAdd': {'BuffId': 'grief'}"), "'_tag': 'Forever',"));
    Define("grief", "{}");
    Define("stubborn", "{'_tag': 'Undead', '_duration': 2}");
    // One hit of 50 is enough for either foe, but y carries a buff that keeps it standing at 0
    // health for two turns.
    Enter({Friend("a", 50, 100, Buffs("farewell"))}, {Foe("x", 1, 40), Foe("y", 1, 40, Buffs("stubborn"))});
    std::string told = Erase(1);
    // Keeps only a's action, from its cast up to the next mention of a turn, so that later events
    // can't disturb the comparison of places.
    told = told.substr(told.find("a casts hit"), told.find("Turn") - told.find("a casts hit"));
    // The buffs that react to a death come first, then the focus moves on, and only then is the
    // fall itself told.
    EXPECT_LT(told.find("a gets grief"), told.find("the friends aim at y")) << told;
    EXPECT_LT(told.find("the friends aim at y"), told.find("x falls")) << told;

    Step();
    ASSERT_EQ(manager.CurrentTurn(), BattleTurn::FriendTurn);
    EXPECT_FALSE(Erase(1).contains("y falls")) << "its buff holds it";
    EXPECT_EQ(data.Enemies[1]->Hp(), 0);
    EXPECT_TRUE(Step().contains("y falls")) << "without it, the next skill settles it";
    // With y the last enemy is gone, which ends the battle.
    EXPECT_EQ(manager.State(), State::Finished);
}

TEST_F(BattleManagerTest, FollowUpCastsHaveAnEndButDeathsDont) {
    // If nothing stopped it, one cast would lead to 4, these to 16 and so on.
    std::string casts;  // four at each end of a cast: more and more
    for (int i = 0; i < 4; ++i) {
        casts += (i ? ", " : "") + ("{'TargetField': {" + ToOwner("#CastSkillSet, 'skillsetId': 'S1'") + "}}");
    }
    Define("echo",
           "{'_tag': 'Forever', '_actionTable': {'OnEachSkillSetEnd': {'Actions': [{'Actions': [" + casts + "]}]}}}");
    // Keeps the foes from casting, so the text holds only a's casts.
    const std::string asleep = "'initialCoolDown': 9";
    Enter({Friend("a", 1, 100, Buffs("echo"))}, {Foe("x", 1, 15, asleep), Foe("y", 1, 500, asleep)});
    const std::string told = Erase(1);
    std::size_t count = 0;
    for (std::size_t at = told.find("a casts"); at != told.npos; at = told.find("a casts", at + 1)) ++count;
    // One cast for the stones, then 20 follow-ups, where the chain is cut.
    EXPECT_EQ(count, 1u + 20u);
    // With a power of 1 against 15 health, x can only die by the follow-ups; its fall is told all
    // the same.
    EXPECT_TRUE(told.contains("x falls")) << told;
}

TEST_F(BattleManagerTest, BuffsThatCauseEachOtherForEverAreStopped) {
    // The buff removes itself on arrival and lays itself anew, which is an arrival again.
    // Returning from Step at all is the main point of this test.
    Define("a", "{'_actionTable': {'OnBuffAdd': {'Actions': [{'Actions': [{'TargetField': {" +
                    ToOwner("#RemoveBuff, 'buffId': 'a'") + "}}, {'TargetField': {" +
                    ToOwner("#AddBuff, 'buffToAdd': {'BuffId': 'a'}") + "}}]}]}}}");
    Define("start", At("OnTurnBegin", ToOwner("#AddBuff, 'buffToAdd': {'BuffId': 'a'}")));
    Begin({Friend("a", 1, 100, Buffs("start"))}, {Foe("x", 1, 100)});
    Step();
    EXPECT_EQ(manager.CurrentTurn(), BattleTurn::FriendTurn);
}

TEST_F(BattleManagerTest, WhatFollowsAFinishedBuffComesWithTheNextTurn) {
    Define("egg", "{}");
    Define("bird", "{}");
    Define("nest", At("OnBuffFinish", ToOwner("#AddBuff, 'buffToAdd': {'BuffId': 'bird'}"), "'_tag': 'Forever',"));
    Enter({Friend("a", 1, 99, "'passiveBuffs': [{'BuffId': 'egg'}, {'BuffId': 'nest'}]")}, {Foe("x", 0, 99)});
    // Erase won't do here: its Step would empty the result queue, which is read below.
    player.IssueStoneConsumeCommand({StoneType::Gold, 1});
    manager.NextStep();
    std::string course;
    for (const auto& result : manager.ResultQueue) {
        // Notes the ends of turns and the first buff of a refresh, and passes over refreshes
        // without records.
        if (dynamic_cast<const TurnEndTransitionResult*>(result.get())) course += "end ";
        const auto* buffs = dynamic_cast<const BuffRefreshTransitionResult*>(result.get());
        if (buffs && !buffs->Records.empty()) course += buffs->Records[0].ID + " ";
    }
    // The egg runs out with the friends' turn, but the bird appears only after that turn's end.
    // The second end is the enemies': x is resting, so their turn passes within the same step.
    EXPECT_EQ(course, "end bird end ");
    EXPECT_EQ(data.Friends[0]->GetBuff("egg"), nullptr);
}

TEST_F(BattleManagerTest, AFallenFriendRisesWithStones) {
    Define("warm", "{'_tag': 'Forever'}");
    Define("once", "{'_tag': 'Forever, DoNotAddBackOnRevive'}");
    // x strikes a for 40 against 31 health while the battle is entered; b lives on and keeps the
    // battle going.
    Enter({Friend("a", 1, 31, "'passiveBuffs': [{'BuffId': 'warm'}, {'BuffId': 'once'}]"), Friend("b", 1, 99)},
          {Foe("x", 40, 999)});
    EXPECT_TRUE(data.Friends[0]->IsDead());
    EXPECT_TRUE(Erase(1).contains("a rises in 1 stone"));
    // A 'reviveCount' of 2 is worked off by one stone in each of the two turns. Half of 31 is cut
    // to 15.
    EXPECT_TRUE(Erase(1).contains("a rises with 15 health"));
    EXPECT_NE(data.Friends[0]->GetBuff("warm"), nullptr);
    EXPECT_EQ(data.Friends[0]->GetBuff("once"), nullptr);
}

TEST_F(BattleManagerTest, RestartsWithTheFriends) {
    Enter({Friend("a", 1, 30)}, {Foe("x", 40, 999)});
    EXPECT_TRUE(manager.IsPlayerAllDead() && manager.IsAnyPlayerDead());
    manager.RestartBattle();
    Step();
    EXPECT_EQ(data.Friends[0]->Hp(), 30);
    // This time the friends begin. If x had gone first again, its 40 would have killed a once
    // more.
    EXPECT_EQ(manager.CurrentTurn(), BattleTurn::FriendTurn);
    EXPECT_EQ(manager.BattleTurnCounter(), 0);
}

TEST_F(BattleManagerTest, EndsByItsConditionOrWithoutEnemies) {
    Begin({Friend("a", 1, 30)}, {});
    Step();
    EXPECT_EQ(manager.State(), State::Finished);
    manager.LoadEnemies({Foe("x", 1, 999)});
    manager.EndCondition = AlwaysTrue();
    // Leaves the finished state, so that the next check sees the condition at work and not the
    // earlier ending.
    manager.ResetBattleState();
    Step();
    EXPECT_EQ(manager.State(), State::Finished);
    EXPECT_FALSE(manager.IsEnemyAllDead());
}

TEST_F(BattleManagerTest, WhoeverTauntsHoldsTheFocus) {
    // Staying on the dead is what makes this telling: y keeps its taunt after its fall and still
    // mustn't hold the focus.
    Define("taunt", "{'_tag': 'Taunt, Forever, NotRemoveWhenDie'}");
    // These pointers keep the foes alive when the list is replaced below, so z is then a living
    // battler that merely isn't in the battle.
    const auto x = Foe("x", 1, 99), y = Foe("y", 1, 5, Buffs("taunt")), z = Foe("z", 1, 99);
    Enter({Friend("a", 9, 99), Friend("b", 1, 99)}, {x, y, z});
    manager.SetAssignedEnemy(x.get());
    // x was chosen, but the taunt of y goes before the choice. The focus on friends isn't touched
    // by it.
    EXPECT_EQ(manager.LeftTeamEnemyAssignee(), y.get());
    manager.SetAssignedFriend(data.Friends[1].get());
    EXPECT_EQ(manager.LeftTeamFriendAssignee(), data.Friends[1].get());
    Erase(1);
    ASSERT_TRUE(y->IsDead());
    EXPECT_NE(y->GetBuff("taunt"), nullptr);
    EXPECT_EQ(manager.LeftTeamEnemyAssignee(), x.get());
    manager.SetAssignedEnemy(z.get());
    EXPECT_EQ(manager.LeftTeamEnemyAssignee(), z.get());

    // z holds the focus until now, so a focus that checked only for life would stay with it.
    manager.LoadEnemies({x});
    manager.ResetBattleState();
    Step();
    EXPECT_EQ(manager.LeftTeamEnemyAssignee(), x.get()) << "z lives, but elsewhere";
}

TEST_F(BattleManagerTest, TellsBeforehandWhatASkillDoes) {
    const std::string sets =
        "'skillSets': {'S1': {'ComboList': [{'ConditionList': [{#Inverse, 'condition': {#AlwaysTrue}}]}, {'icon': "
        "'Damage', 'SkillList': [{'SkillID': 'all'}]}]}, 'S2': {'ComboList': [{'SkillList': [{'SkillID': 'any'}]}]}}, "
        "'skills': {'all': [{'IsMultiple': true, 'multiTargets': " +
        kFoes + "}], 'any': " + Skill("#RandomOfChars, 'group': " + kFoes, "") + "}";
    const auto hero = Make("h", "FriendCharacter", "'power': 7, 'hp': 9, " + sets);
    Enter({hero}, {Foe("x", 1, 9), Foe("y", 1, 9)});
    Told();
    const auto all = manager.RetrieveSkillInformationForView(*hero, "S1");
    // The condition of the first combo is never met, so the second is described, and the number in
    // the name counts from 1.
    EXPECT_EQ(all->IdForTranslation, "h_S1_2");
    EXPECT_EQ(all->icon, SkillIcon::Damage);
    EXPECT_EQ(all->skillPower, 7);
    EXPECT_EQ(all->SkillTargets, data.Enemies);
    EXPECT_TRUE(all->IsAll && !all->IsRandom);
    const auto any = manager.RetrieveSkillInformationForView(*hero, "S2");
    // The random skill picks a single target, yet is marked as one for all, too; the view has to
    // look at both marks.
    EXPECT_TRUE(any->IsAll && any->IsRandom);
    EXPECT_EQ(any->SkillTargets.size(), 1u);
    EXPECT_EQ(manager.RetrieveSkillInformationForView(*hero, "S3"), nullptr);
    // A forecast mustn't leave results behind as a real cast would; the queue was emptied before
    // asking.
    EXPECT_TRUE(manager.ResultQueue.empty());
}

TEST_F(BattleManagerTest, SummonsIntoAnEmptyPlaceOnce) {
    // Counts how often a battler is really made.
    struct Spawner : IBattlerSpawnable {
        std::shared_ptr<BattleCharacter> Spawn(std::string_view) override {
            ++count;
            return std::make_shared<EnemyCharacter>();
        }
        int count = 0;
    } spawner;
    manager.BattlerSpawner = &spawner;
    const std::string summon = "{#SummonEnemySkillEffect, 'AssetName': 'imp'}";
    const auto caller =
        Make("c", "EnemyCharacter",
             "'hp': 9, 'defaultCoolDown': 9, 'skillSets': {'call': {'ComboList': [{'SkillList': "
             "[{'SkillID': 'call'}]}]}}, 'skills': {'call': " +
                 Skill("#FrontOfChars, 'group': {#SelftTeamEmptySlots, 'reference': {#ThisSkillCaster}}",
                       summon + ", " + summon) +
                 "}");
    // One place for two summons: both effects of the skill aim at this slot, and the second must
    // find it taken.
    const auto slot = std::make_shared<SummonSlot>();
    Begin({Friend("a", 1, 9)}, {caller, slot});
    Step();
    EXPECT_EQ(spawner.count, 1);
    // The newcomer replaces the placeholder at its index instead of being appended.
    EXPECT_NE(data.Enemies[1], slot);
    EXPECT_FALSE(data.Enemies[1]->IsViewlessPlaceholder());
}

TEST(SkillBattleCommandResult, GivesItsResultsByKey) {
    SkillBattleCommandResult skill;
    std::vector<ResultPtr<TransitionResult>> results;
    for (const char* key : {"a", "b", "a", "c"}) {
        results.push_back(std::make_shared<DieTransitionResult>());
        results.back()->UniqueKey = key;
    }
    skill.GenerateTransitionTable(results);
    EXPECT_EQ(skill.DequeueTransitionResult("c"), results[3]);
    EXPECT_EQ(skill.DequeueTransitionResult("c"), nullptr);
    // Without a key the results come key by key and not in the order they were put in: the second
    // a, at index 2, goes before b at index 1. Within a key the order is kept.
    EXPECT_EQ(skill.DequeueTransitionResult(), results[0]);
    EXPECT_EQ(skill.DequeueTransitionResult(), results[2]);
    EXPECT_EQ(skill.DequeueTransitionResult(), results[1]);
    EXPECT_EQ(skill.DequeueTransitionResult(), nullptr);
}

}  // namespace
}  // namespace BattleModel
