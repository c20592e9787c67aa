#pragma once

// The game's design tables as the data-table service sends them. Members are named like their columns.

#include <array>
#include <string>
#include <vector>

#include "data/design/Enums.h"

namespace Tavrin::Omber {

// A portrait that players may choose.
struct AvatarRaw {
    std::string id;
    bool enable = false;
    int order = 0;
    std::string asset;

    void Fields(Engine::FieldVisitor& v);
};

struct ConstantRaw {
    std::string id;
    int value = 0;

    void Fields(Engine::FieldVisitor& v);
};

struct TextRaw {
    std::string id;
    std::string value;

    void Fields(Engine::FieldVisitor& v);
};

struct HeroRaw {
    std::string id;
    std::string name;
    std::string model;  // the stem of its assets' names
    bool enable = false;
    int initRank = 0;
    bool black = false;
    bool white = false;
    bool gold = false;
    bool empty = false;  // stands for an empty place in a team

    void Fields(Engine::FieldVisitor& v);
};

// Only the health and attack of level 1 count; the experience is that of all levels together.
struct HeroLevelRaw {
    std::string heroId;
    int level = 0;
    int exp = 0;
    int hp = 0;
    int atk = 0;

    void Fields(Engine::FieldVisitor& v);
};

// What it takes to reach a step in rank, and what it gives. Sub-rank 0 is the first step of each rank.
struct HeroRankRaw {
    struct Item {
        std::string id;  // "-1" or empty: none
        int count = 0;
    };

    std::string heroId;
    int rank = 0;
    int subrank = 0;
    int revive = 0;
    float attrModifier = 0;
    std::array<Item, 5> items;  // item1Id, item1Count ...
    int coin = 0;
    bool tipsS1 = false, tipsS2 = false, tipsS3 = false, tipsP1 = false;  // which skills change
    std::string avatarId;

    void Fields(Engine::FieldVisitor& v);
};

struct ItemRaw {
    std::string id;
    std::string name;
    int rank = 0;
    ItemCategory category = ItemCategory::None;
    int effectValue = 0;  // of minerals: the hero that they call
    int price = 0;
    std::string iconKey;
    int order = 0;
    bool viewable = false;

    void Fields(Engine::FieldVisitor& v);
};

// A skill set, and the rank that it comes with: -1 for none.
struct HeroSkillRaw {
    std::string id;
    std::string heroId;
    int rank = 0;
    int order = 0;
    std::string skillSet;

    void Fields(Engine::FieldVisitor& v);
};

struct GemStoreProductRaw {
    std::string id;
    int price = 0;
    std::string iconKey;

    void Fields(Engine::FieldVisitor& v);
};

// The player's levels.
struct LevelUpRaw {
    int level = 0;
    int exp = 0;

    void Fields(Engine::FieldVisitor& v);
};

struct MissionRaw {
    std::string id;
    int rewardCount = 0;
    std::string itemId;
    int order = 0;

    void Fields(Engine::FieldVisitor& v);
};

// One reward of a group.
struct PointEventRaw {
    std::string id;
    int order = 0;
    std::string targetItemId;
    int targetCount = 0;
    std::string rewardType;
    int rewardCount = 0;
    std::string rewardItemId;

    void Fields(Engine::FieldVisitor& v);
};

struct QuestRaw {
    std::string id;
    std::string requireQuestId;  // "-1" or empty: none
    int requireLevel = 0;
    QuestDropRule dropRule = QuestDropRule::FirstThenRepeat;
    std::string chapter;

    void Fields(Engine::FieldVisitor& v);
};

struct ChapterRaw {
    std::string id;
    ChapterCategory category = ChapterCategory::Main;
    std::string name;
    std::string title;
    std::string requireQuestId;  // empty: none
    int region = 0;
    bool enable = false;  // open without a timed event
    bool isLock = false;
    int order = 0;
    int dailyCount = 0;  // negative: as often as one likes
    std::string mainImage;
    std::string rewardGroupId;

    void Fields(Engine::FieldVisitor& v);
};

// The heroes that a quest asks for: one rule for each place in the team.
struct TeamLimitRaw {
    struct Rule {
        TeamLimitRuleType type = TeamLimitRuleType::None;
        std::string id;
        int lv = 0;
        int rank = 0;
        std::string skill;
    };

    std::string id;
    Rule G, B, W;   // typeG, idG ... for the gold, black and white place
    Rule SP1, SP2;  // for the assistants; they have no skill

    void Fields(Engine::FieldVisitor& v);
};

struct GuildLevelRaw {
    int guildLv = 0;
    int member = 0;
    int upgradeCoin = 0;
    int upgradeRing = 0;
    int upgradeMission = 0;
    int maintainCoin = 0;
    int maintainRing = 0;

    void Fields(Engine::FieldVisitor& v);
};

struct PrestigeLevelRaw {
    int prestigeLv = 0;
    int prestigeRequire = 0;

    void Fields(Engine::FieldVisitor& v);
};

// A word that the chat doesn't show.
struct DisableWordRaw {
    std::string id;
    std::string name;

    void Fields(Engine::FieldVisitor& v);
};

// All tables of the data set "gamedata".
struct GameDataRaw {
    std::vector<AvatarRaw> Avatars;
    std::vector<ConstantRaw> Constants;
    std::vector<TextRaw> Texts;
    std::vector<HeroRaw> Heroes;
    std::vector<HeroLevelRaw> HeroLevels;
    std::vector<HeroRankRaw> HeroRanks;
    std::vector<ItemRaw> Items;
    std::vector<HeroSkillRaw> HeroSkills;
    std::vector<GemStoreProductRaw> GemStoreProducts;
    std::vector<LevelUpRaw> LevelUps;
    std::vector<MissionRaw> Missions;
    std::vector<PointEventRaw> RewardGroups;
    std::vector<QuestRaw> Quests;
    std::vector<ChapterRaw> Chapters;
    std::vector<TeamLimitRaw> TeamLimits;
    std::vector<GuildLevelRaw> GuildLevels;
    std::vector<PrestigeLevelRaw> PrestigeLevels;
    std::vector<DisableWordRaw> DisableWords;

    void Fields(Engine::FieldVisitor& v);
};

}  // namespace Tavrin::Omber
