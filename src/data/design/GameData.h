#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "battle/model/core/BattleHeroData.h"
#include "data/design/Constants.h"
#include "data/design/GameDataRaw.h"
#include "data/design/HeroData.h"
#include "data/design/WordTrie.h"

namespace Tavrin::Omber {

// The whole game world as it was designed. Built once, on a worker, and only read from then on: whoever holds something
// of it is outlived by it. Tables keep the order of their rows.
class GameData {
public:
    template <class T>
    using Table = Engine::OrderedMap<std::string, T>;

    static constexpr std::string_view NO_LIMIT_TABLE_ID = "-1";  // of TeamLimits
    static constexpr int MAX_PLAYER_LEVEL = 60;

    // Throws for a key that is missing or there twice; rows for heroes that don't exist are logged and left out.
    GameData(GameDataRaw rawData, std::uint64_t revisionID);
    GameData(const GameData&) = delete;
    GameData& operator=(const GameData&) = delete;

    std::uint64_t RevisionID;
    ConstantData Constants;
    TextData Texts;
    Table<AvatarData> Avatars;
    Table<HeroData> Heroes;
    Table<HeroSkillData> HeroSkills;
    Table<ItemData> Items;
    Table<MissionData> Missions;
    Table<QuestData> Quests;
    Table<ChapterData> Chapters;
    Table<TeamLimitData> TeamLimits;
    Table<GemStoreProductData> Products;
    Engine::OrderedMap<int, GuildLevelData> GuildLevels;
    Engine::OrderedMap<int, PrestigeLevelData> PrestigeLevels;
    Table<RewardGroupData> RewardGroups;  // by reward, not by group
    WordTrie<DisableWordData> DisableWordTrie;
    Engine::OrderedMap<int, int> ExpOfLevel;  // of the player, from the beginning

    // ---- What follows from the tables
    std::vector<std::string> ItemsForRankUp;           // all that any rank asks for
    Table<std::string> HeroIdToItemId;                 // the item that calls a hero
    Table<std::vector<std::string>> UnlockQuestTable;  // the quests that a quest opens

    const std::vector<std::string>& GetUnlockedQuestId(std::string_view questId) const;
    // -1 above the highest level.
    int FindExpForLevel(int lv) const;
    // The values of the hero whom an asset's id names: "h0012s3".
    BattleModel::BattleHeroData GenerateBattleHeroData(const std::string& assetId, int level, int subrank) const;

private:
    void AddLevels(const std::vector<HeroLevelRaw>& rows);
    void AddRanks(std::vector<HeroRankRaw>& rows);
    void AddSkills();
    void FindItems();
};

}  // namespace Tavrin::Omber
