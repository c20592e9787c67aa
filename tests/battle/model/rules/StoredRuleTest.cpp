// The bytes of every rule class: its number in its interface, and those of its members.

#include <gtest/gtest.h>

#include <cstdio>
#include <set>

#include "Fight.h"
#include "engine/wire/Wire.h"

namespace BattleModel {
namespace {

struct Row {
    std::string rule;
    const char* bytes;
};
using Rows = std::vector<Row>;

std::string Hex(std::string_view bytes) {
    std::string text;
    for (const char byte : bytes) {
        char digits[4];
        std::snprintf(digits, sizeof(digits), "%02X ", static_cast<unsigned>(static_cast<unsigned char>(byte)));
        text += digits;
    }
    if (!text.empty()) text.pop_back();
    return text;
}

// Each rule is written as these bytes and read back from them, and no class of the interface is left out.
template <class Interface>
void ExpectStored(std::initializer_list<Rows> tables) {
    const KindTable& kinds = KindsOf(static_cast<const Interface*>(nullptr));
    std::set<std::string_view> classes;
    for (const KindRow& kind : kinds.rows) {
        if (!kind.alias) classes.insert(kind.name);
    }
    for (const Rows& rows : tables) {
        for (const Row& row : rows) {
            const auto rule = Rule<Interface>(row.rule);
            const std::string message = WriteWire(rule);
            EXPECT_EQ(Hex(message), row.bytes) << row.rule;
            const auto back = ReadWire<Box<Interface>>(message);
            EXPECT_EQ(typeid(*back), typeid(*rule)) << row.rule;
            EXPECT_EQ(Hex(WriteWire(back)), row.bytes) << row.rule;
            classes.erase(kinds.ByType(typeid(*rule))->name);
        }
    }
    EXPECT_TRUE(classes.empty()) << *classes.begin() << " has no example";
}

const std::string kYes = "{#AlwaysTrue}", kFive = "{#ConstanctInt, 'constant': 5}",
                  kSix = "{#ConstanctInt, 'constant': 6}";
const std::string kCaster = "{#ThisSkillCaster}", kTargets = "{#ThisSkillEffectTargets}";
const std::string kBuff = "{#SpecifiedBuff}", kBuffs = "{#AllBuffsOnChar}";

// The classes that exist in three forms differ in nothing but the ending of their names.
Rows ConditionsEnding(const std::string& in) {
    return {
        {"{#AlwaysTrue" + in + "}", "0A 00"},
        {"{#RandomCondition" + in + ", 'randBase': 100, 'lessThan': 30}", "12 04 08 64 10 1E"},
        {"{#RandomCondition" + in + "}", "12 04 08 00 10 00"},
        {"{#OrConditions" + in + ", 'cond1': " + kYes + ", 'cond2': " + kYes + "}", "1A 08 0A 02 0A 00 12 02 0A 00"},
        {"{#OrConditions" + in + ", 'cond2': " + kYes + "}", "1A 04 12 02 0A 00"},
        {"{#AndConditions" + in + ", 'cond1': " + kYes + ", 'cond2': " + kYes + "}", "22 08 0A 02 0A 00 12 02 0A 00"},
        {"{#Inverse" + in + ", 'condition': " + kYes + "}", "2A 04 0A 02 0A 00"},
        {"{#IntCompare" + in + ", 'left': " + kFive + ", 'op': 3, 'right': " + kSix + "}",
         "32 0E 0A 04 0A 02 08 05 10 03 1A 04 0A 02 08 06"}};
}

Rows NumbersEnding(const std::string& in) {
    const std::string both = ", 'left': " + kFive + ", 'right': " + kSix + "}";
    return {
        {"{#ConstanctInt}", "0A 02 08 00"},
        {"{#RandomInt" + in + ", 'randMax': 6}", "12 02 08 06"},
        {"{#PlusInt" + in + both, "1A 0C 0A 04 0A 02 08 05 12 04 0A 02 08 06"},
        {"{#MultiplyInt" + in + both, "22 0C 0A 04 0A 02 08 05 12 04 0A 02 08 06"},
        {"{#ModuleInt" + in + both, "2A 0C 0A 04 0A 02 08 05 12 04 0A 02 08 06"},
        {"{#MultiplyFloat" + in + ", 'left': " + kFive + ", 'ratio': 1.5}", "32 0B 0A 04 0A 02 08 05 15 00 00 C0 3F"}};
}

TEST(StoredRules, Conditions) {
    const std::string character = "'character': " + kCaster, condition = ", 'condition': " + kYes;
    ExpectStored<IConditionOfModel>(
        {ConditionsEnding(""),
         {{"{#CharacterCondition, " + character + condition + "}", "3A 08 0A 02 1A 00 12 02 0A 00"},
          {"{#CharGroupCondition, 'group': " + kTargets + condition + ", 'everybody': true}",
           "42 0A 0A 02 1A 00 12 02 0A 00 18 01"},
          {"{#BuffCondition, 'buff': " + kBuff + condition + "}", "4A 08 0A 02 1A 00 12 02 0A 00"},
          {"{#CharacterEqual, 'left': " + kCaster + ", 'right': {#ThisBuffOwner}}", "52 08 0A 02 1A 00 12 02 0A 00"},
          {"{#CharacterInside, 'left': {#ThisBuffOwner}, 'group': " + kTargets + "}", "5A 08 0A 02 0A 00 12 02 1A 00"},
          {"{#CurrentTurnBelongsTo, " + character + "}", "62 04 0A 02 1A 00"},
          {"{#ThisSkillEffectTagContains, 'containsAll': 33}", "6A 02 08 21"},
          {"{#ThisSkillSetIdEqual, 'id': 'S2'}", "72 04 0A 02 53 32"},
          {"{#CharacterHasBuff, " + character + ", 'buffId': 'abc'}", "7A 09 0A 02 1A 00 12 03 61 62 63"}}});
    ExpectStored<IConditionOfBuff>({ConditionsEnding("B")});
    ExpectStored<IConditionOfCharacter>({ConditionsEnding("C"),
                                         {{"{#StoneTypeIs, 'type': 4}", "52 02 08 04"},
                                          {"{#AssetIdHasSubString, 'subString': 'abc'}", "5A 05 0A 03 61 62 63"},
                                          {"{#HasBuff, 'buffId': 'abc'}", "62 05 0A 03 61 62 63"},
                                          {"{#HasBuff, 'buffId': ''}", "62 02 0A 00"},
                                          {"{#HasConditionalBuff, 'buffId': 'abc', 'buffCondition': " + kYes + "}",
                                           "6A 09 0A 03 61 62 63 12 02 0A 00"}}});
}

TEST(StoredRules, Numbers) {
    const std::string levels = "'group': {#IntsOnBuffGroup, 'targetField': 1}}";
    ExpectStored<ISingleInteger>(
        {NumbersEnding(""),
         {{"{#SumOfInts, " + levels, "3A 06 0A 04 0A 02 10 01"},
          {"{#MinOfInts, " + levels, "42 06 0A 04 0A 02 10 01"},
          {"{#MaxOfInts, " + levels, "4A 06 0A 04 0A 02 10 01"},
          {"{#CountOfBuffGroup, 'group': " + kBuffs + "}", "52 04 0A 02 12 00"},
          {"{#CountOfCharGroup, 'group': " + kTargets + "}", "5A 04 0A 02 1A 00"},
          {"{#IntBuffField, 'buff': " + kBuff + ", 'targetField': 4}", "62 06 0A 02 1A 00 10 04"},
          {"{#IntCharaterField, 'character': " + kCaster + ", 'targetField': 10}", "6A 06 0A 02 1A 00 10 0A"},
          {"{#ThisBuffLevel}", "72 00"},
          {"{#SkillCasterPower, 'basePower': true}", "7A 02 08 01"}}});
    ExpectStored<ISingleIntegerOfBuff>({NumbersEnding("B"), {{"{#IntFieldB, 'targetField': 1}", "3A 02 08 01"}}});
    ExpectStored<ISingleIntegerOfCharacter>({NumbersEnding("C"), {{"{#IntFieldC, 'targetField': 9}", "3A 02 08 09"}}});
    ExpectStored<IGroupedInteger>(
        {{{"{#IntsOnBuffGroup, 'group': " + kBuffs + ", 'targetField': 2}", "0A 06 0A 02 12 00 10 02"},
          {"{#IntsOnCharGroup, 'group': " + kTargets + ", 'targetField': 8}", "12 06 0A 02 1A 00 10 08"}}});
}

TEST(StoredRules, Battlers) {
    const std::string side = ", 'reference': " + kCaster, group = ", 'group': " + kTargets;
    const std::string both = ", 'group1': " + kTargets + ", 'group2': {#PVEPlayerTeam}}";
    ExpectStored<IGroupedCharacter>(
        {{{"{#PVEPlayerTeam}", "0A 02 08 00"},
          {"{#PVEEnemyTeam, 'includeDead': true}", "12 02 08 01"},
          {"{#ThisSkillEffectTargets}", "1A 00"},
          {"{#SelfTeamChars" + side + ", 'excludeSelf': true}", "22 08 0A 02 1A 00 10 01 18 00"},
          {"{#OppositeTeamChars" + side + ", 'includeDead': true}", "2A 06 0A 02 1A 00 10 01"},
          {"{#SelftTeamEmptySlots" + side + "}", "32 04 0A 02 1A 00"},
          {"{#OppositeTeamEmptySlots" + side + "}", "3A 04 0A 02 1A 00"},
          {"{#SlicedCharGroup}", "5A 06 10 00 18 00 20 00"},
          {"{#SlicedCharGroup" + group + ", 'fromIndex': 1, 'count': 2, 'backward': true}",
           "5A 0A 0A 02 1A 00 10 01 18 02 20 01"},
          {"{#IntersectCharGroup" + both, "62 0A 0A 02 1A 00 12 04 0A 02 08 00"},
          {"{#UnionCharGroup" + both, "6A 0A 0A 02 1A 00 12 04 0A 02 08 00"},
          {"{#CharGroupWhere" + group + ", 'condition': " + kYes + "}", "72 08 0A 02 1A 00 12 02 0A 00"}}});

    const std::string byHealth = group + ", 'field': {#IntFieldC}}";
    ExpectStored<ISingleCharacter>(
        {{{"{#ThisBuffOwner}", "0A 00"},
          {"{#ThisBuffCaster}", "12 00"},
          {"{#ThisSkillCaster}", "1A 00"},
          {"{#ThisSpecifiedTarget}", "22 00"},
          {"{#DeadOrReviveTarget}", "2A 00"},
          {"{#FriendAssignee" + side + "}", "32 00"},  // the reference has no place in the message
          {"{#EnemyAssignee" + side + "}", "3A 00"},
          {"{#FrontOfChars" + group + "}", "5A 04 0A 02 1A 00"},
          {"{#BackOfChars" + group + "}", "62 04 0A 02 1A 00"},
          {"{#IndexOfChars" + group + ", 'index': " + kFive + ", 'backward': true}",
           "6A 0C 0A 02 1A 00 12 04 0A 02 08 05 18 01"},
          {"{#RandomOfChars" + group + "}", "72 04 0A 02 1A 00"},
          {"{#FieldMinChar" + byHealth, "AA 01 0A 0A 02 1A 00 12 04 3A 02 08 00"},
          {"{#FieldMaxChar" + byHealth, "B2 01 0A 0A 02 1A 00 12 04 3A 02 08 00"}}});
}

TEST(StoredRules, Buffs) {
    const std::string named = ", 'buffId': 'abc'}";
    ExpectStored<ISingleBuff>(
        {{{"{#ThisBuff}", "0A 00"},
          {"{#BuffOnCharater, 'character': " + kCaster + named, "12 09 0A 02 1A 00 12 03 61 62 63"},
          {"{#SpecifiedBuff}", "1A 00"}}});
    ExpectStored<IGroupedBuff>(
        {{{"{#BuffsOnCharGroup, 'group': " + kTargets + named, "0A 09 0A 02 1A 00 12 03 61 62 63"},
          {"{#AllBuffsOnChar, 'character': " + kCaster + "}", "12 04 0A 02 1A 00"},
          {"{#BuffGroupWhere, 'group': " + kBuffs + ", 'condition': " + kYes + "}", "1A 08 0A 02 12 00 12 02 0A 00"}}});
}

TEST(StoredRules, Operations) {
    const std::string character = "'character': " + kCaster, group = "'group': " + kTargets;
    const std::string value = "'value': " + kFive, operation = ", 'operation': {#RemoveBuff, 'buffId': 'abc'}}";
    ExpectStored<IBaseOperation>(
        {{{"{#CharacterAddPower}", "0A 02 18 00"},
          {"{#CharacterAddPower, " + character + ", " + value + ", 'isPercent': true}",
           "0A 0C 0A 02 1A 00 12 04 0A 02 08 05 18 01"},
          {"{#CharacterGroupAddPower, " + group + ", " + value + "}", "12 0C 0A 02 1A 00 12 04 0A 02 08 05 18 00"},
          {"{#OperateThisBuff, 'operation': {#ReplaceBuffTag, 'newTag': 64}}", "1A 06 0A 04 12 02 08 40"},
          {"{#OperateCharacter, " + character + operation, "22 0D 0A 02 1A 00 12 07 1A 05 0A 03 61 62 63"},
          {"{#OperateCharacterGroup, " + group + operation, "2A 0D 0A 02 1A 00 12 07 1A 05 0A 03 61 62 63"},
          {"{#BonusEffectForSkillProperty, 'property': 32, " + value + ", 'isPercent': true}",
           "32 0A 08 20 12 04 0A 02 08 05 18 01"},
          {"{#ExtraPowerForSkillEffect, " + value + ", 'isPercent': true}", "3A 08 0A 04 0A 02 08 05 10 01"}}});
    ExpectStored<IOperationToCharacter>(
        {{{"{#CastSkillSet, 'skillsetId': 'S1', 'resetCasterCD': true}", "0A 06 0A 02 53 31 10 01"},
          {"{#AddBuff, 'buffToAdd': {'BuffId': 'abc', 'LevelStack': 2}}",
           "12 14 0A 12 0A 03 61 62 63 10 FF FF FF FF FF FF FF FF FF 01 18 02"},
          {"{#RemoveBuff, 'buffId': 'abc'}", "1A 05 0A 03 61 62 63"},
          {"{#AddCharacterCD, " + value + "}", "22 06 0A 04 0A 02 08 05"}}});
    ExpectStored<IOperationToBuff>(
        {{{"{#SetBuffField}", "0A 04 08 00 10 00"},
          {"{#SetBuffField, 'targetField': 4, 'setOperator': 2, " + value + "}", "0A 0A 08 04 10 02 1A 04 0A 02 08 05"},
          {"{#ReplaceBuffTag, 'newTag': 4096}", "12 03 08 80 20"}}});

    // Where the message is silent, a buff to add is what it is when new.
    const auto add = ReadWire<AddBuffData>(std::string("\x0A\x01x", 3));
    EXPECT_EQ(std::tuple(add.BuffId, add.OverwriteDuration, add.LevelStack), std::tuple("x", -1, 1));
}

TEST(StoredRules, WholeBuffs) {
    const std::pair<const char*, const char*> rows[] = {
        {R"({"_duration": 0})", "10 00"},
        {R"({"_tag": "Forever", "_duration": 2, "_maxLevel": 5, "_actionTable": {"OnTurnBegin": {
             "Conditions": [{"$type": "BattleModel.AlwaysTrue"}],
             "Actions": [{"Actions": [{"TargetField": {"$type": "BattleModel.OperateThisBuff",
              "operation": {"$type": "BattleModel.ReplaceBuffTag", "newTag": 64}}}]}]}}})",
         "08 40 10 02 1A 16 08 01 12 12 0A 02 0A 00 12 0C 12 0A 0A 08 1A 06 0A 04 12 02 08 40 20 05"},
    };
    for (const auto& [json, bytes] : rows) {
        const auto buff = ReadJson<Buff>(json);
        EXPECT_EQ(Hex(WriteWire(buff)), bytes);
        EXPECT_EQ(Hex(WriteWire(ReadWire<Buff>(WriteWire(buff)))), bytes);
    }
    // A timing that nobody knows is kept; one that comes twice isn't.
    const std::string unknown("\x10\x02\x1A\x04\x08\x03\x12\x00", 8);
    EXPECT_EQ(WriteWire(ReadWire<Buff>(unknown)), unknown);
    EXPECT_THROW(ReadWire<Buff>(unknown + unknown), WireError);
}

}  // namespace
}  // namespace BattleModel
