#pragma once

// Rows of the design tables that the game uses as they are sent.

#include <array>
#include <string>

#include "data/design/Enums.h"

namespace Tavrin::Omber {

// A portrait that players may choose.
struct AvatarData {
    std::string Id;
    bool Enable = false;
    int Order = 0;
    std::string Asset;

    void Fields(Engine::FieldVisitor& v);
};

// A skill set of a hero.
struct HeroSkillData {
    std::string Id;
    std::string HeroId;
    int Rank = 0;  // the rank that it comes with; -1: none
    int Order = 0;
    std::string SkillSet;  // the character that has it

    void Fields(Engine::FieldVisitor& v);
};

struct ItemData {
    std::string Id;
    std::string Name;
    int Rank = 0;
    ItemCategory Category = ItemCategory::None;
    int EffectValue = 0;  // of minerals: the hero that they call
    int Price = 0;
    std::string IconKey;
    int Order = 0;
    bool Viewable = false;

    void Fields(Engine::FieldVisitor& v);
};

// Something that is sold for money.
struct GemStoreProductData {
    std::string Id;
    int Price = 0;
    std::string IconKey;

    void Fields(Engine::FieldVisitor& v);
};

// What a mission gives.
struct MissionData {
    std::string Id;
    int RewardCount = 0;
    std::string ItemId;
    int Order = 0;

    void Fields(Engine::FieldVisitor& v);
};

// One reward of a group, for having come far enough.
struct RewardGroupData {
    std::string Id;
    int Order = 0;
    std::string TargetItemId;
    int TargetCount = 0;
    std::string RewardType;
    int RewardCount = 0;
    std::string RewardItemId;

    void Fields(Engine::FieldVisitor& v);
};

struct QuestData {
    std::string Id;
    std::string RequireQuestId;  // "-1" or empty: none
    int RequireLevel = 0;
    QuestDropRule DropRule = QuestDropRule::FirstThenRepeat;
    std::string Chapter;

    void Fields(Engine::FieldVisitor& v);
};

struct GuildLevelData {
    int GuildLv = 0;
    int MemberLimit = 0;
    int UpgradeCoin = 0;
    int UpgradeRing = 0;
    int UpgradeMission = 0;
    int MaintainCoin = 0;
    int MaintainRing = 0;

    void Fields(Engine::FieldVisitor& v);
};

struct PrestigeLevelData {
    int PrestigeLv = 0;
    int PrestigeRequire = 0;

    void Fields(Engine::FieldVisitor& v);
};

// A word that the chat doesn't show.
struct DisableWordData {
    std::string Id;
    std::string Name;

    void Fields(Engine::FieldVisitor& v);
};

// The heroes that a quest asks for.
struct TeamLimitData {
    // For one place in the team.
    struct HeroLimitRule {
        TeamLimitRuleType RuleType = TeamLimitRuleType::None;
        std::string HeroId;  // "empty": the place stays empty
        int Lv = 0;
        int Rank = 0;
        std::string SkillSetId;
    };

    std::string Id;
    std::array<HeroLimitRule, 5> Rules;  // gold, black, white, first and second assistant

    void Fields(Engine::FieldVisitor& v);
};

}  // namespace Tavrin::Omber
