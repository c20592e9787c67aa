#pragma once

// The game's design tables as the data-table service sends them: rows of named columns.

#include <array>
#include <string>
#include <vector>

#include "data/design/ChapterData.h"
#include "data/design/DesignRecords.h"

namespace Tavrin::Omber {

struct ConstantRaw {
    std::string Id;
    int Value = 0;

    void Fields(Engine::FieldVisitor& v);
};

struct TextRaw {
    std::string Id;
    std::string Value;

    void Fields(Engine::FieldVisitor& v);
};

struct HeroRaw {
    std::string Id;
    std::string Name;
    std::string Model;
    bool Enable = false;
    int InitRank = 0;
    bool Black = false;
    bool White = false;
    bool Gold = false;
    bool Empty = false;

    void Fields(Engine::FieldVisitor& v);
};

struct HeroLevelRaw {
    std::string HeroId;
    int Level = 0;
    int Exp = 0;
    int Hp = 0;
    int Atk = 0;

    void Fields(Engine::FieldVisitor& v);
};

// What it takes to reach a step in rank, and what it gives.
struct HeroRankRaw {
    struct Item {
        std::string Id;  // "-1" or empty: none
        int Count = 0;
    };

    std::string HeroId;
    int Rank = 0;
    int Subrank = 0;
    int Revive = 0;
    float AttrModifier = 0;
    std::array<Item, 5> Items;
    int Coin = 0;
    bool TipsS1 = false, TipsS2 = false, TipsS3 = false, TipsP1 = false;  // which skills change
    std::string AvatarId;

    void Fields(Engine::FieldVisitor& v);
};

// The player's levels.
struct LevelUpRaw {
    int Level = 0;
    int Exp = 0;

    void Fields(Engine::FieldVisitor& v);
};

// All tables of the data set "gamedata".
struct GameDataRaw {
    std::vector<AvatarData> Avatars;
    std::vector<ConstantRaw> Constants;
    std::vector<TextRaw> Texts;
    std::vector<HeroRaw> Heroes;
    std::vector<HeroLevelRaw> HeroLevels;
    std::vector<HeroRankRaw> HeroRanks;
    std::vector<ItemData> Items;
    std::vector<HeroSkillData> HeroSkills;
    std::vector<GemStoreProductData> GemStoreProducts;
    std::vector<LevelUpRaw> LevelUps;
    std::vector<MissionData> Missions;
    std::vector<RewardGroupData> RewardGroups;
    std::vector<QuestData> Quests;
    std::vector<ChapterData> Chapters;
    std::vector<TeamLimitData> TeamLimits;
    std::vector<GuildLevelData> GuildLevels;
    std::vector<PrestigeLevelData> PrestigeLevels;
    std::vector<DisableWordData> DisableWords;

    void Fields(Engine::FieldVisitor& v);
};

}  // namespace Tavrin::Omber
