#pragma once

#include <array>
#include <string>
#include <string_view>

#include "battle/model/core/StoneType.h"
#include "engine/data/OrderedMap.h"

namespace Tavrin::Omber {

struct HeroEntity;

// A hero as he was designed: who he is, what he can, and what his ranks take.
struct HeroData {
    static constexpr int MAX_LEVEL = 60;

    struct LevelData {
        int Exp = 0;  // from the beginning
        int Hp = 0;
        int Atk = 0;
    };
    // One step in rank.
    struct RankData {
        int Revive = 0;
        float AttrModifier = 0;
        Engine::OrderedMap<std::string, int> RankUpItems;  // what the step takes
        int Coin = 0;
        std::array<bool, 4> SkillTips{};  // which of S1, S2, S3 and P1 change
        std::string AvatarId;
    };

    std::string Id;
    std::string Name;
    std::string Model;  // the stem of his assets' names
    int InitRank = 0;
    int RawType = 0;  // all of his colours, as bits
    BattleModel::StoneType Type = BattleModel::StoneType::White;
    bool Black = false, White = false, Gold = false;
    bool Enable = false;
    bool Empty = false;  // stands for an empty place
    Engine::OrderedMap<int, LevelData> Levels;
    Engine::OrderedMap<int, Engine::OrderedMap<int, RankData>> Ranks;  // by rank, then by sub-rank
    Engine::OrderedMap<std::string, std::string> Skills;               // the character of each skill set
    Engine::OrderedMap<int, std::string> DefaultSkillForRank;

    // Throws for a step that is there already.
    void AddRankData(int rank, int subrank, RankData data);

    // ---- Names. With a skill set, they are those of its character; an empty one is none. The empty hero has no
    // pictures.
    std::string AssetId(int rank) const;
    std::string AssetId(int rank, std::string_view skillSetId) const;
    std::string GetFigureSpriteNameWithRank(int rank) const;
    std::string GetFigureMidNameWithRank(int rank) const;
    std::string GetUIOffsetNameWithRank(int rank) const;
    std::string GetSDImageNameWithRank(int rank) const;
    std::string GetFigureSpriteNameWithRankAndSkillSet(int rank, std::string_view skillSetId) const;
    std::string GetFigureMidNameWithRankAndSkillSet(int rank, std::string_view skillSetId) const;
    std::string GetUIOffsetNameWithRankAndSkillSet(int rank, std::string_view skillSetId) const;
    std::string GetSDImageNameWithRankAndSkillSet(int rank, std::string_view skillSetId) const;
    std::string GetDefaultFigureSpriteName() const;
    std::string GetDefaultFigureMidName() const;
    std::string GetDefaultUIOffsetName() const;
    std::string GetDefaultSDImageNameWithRank() const;
    std::string HeroNameTermKey() const { return "CharacterName/" + Model; }
    std::string TotemName() const { return Model; }
    std::string TotemMidName() const { return Model + "_M"; }
    std::string ItemMidName() const { return TotemMidName(); }

    // ---- Values in battle: 0, with a warning, where the tables lack what they follow from.
    int GetHeroAtk(int level, int rank, int subrank) const;
    int GetHeroAtk(const HeroEntity& hero) const;
    int GetHeroHp(int level, int rank, int subrank) const;
    int GetHeroHp(const HeroEntity& hero) const;
    int GetHeroArmor(int level, int rank, int subrank) const;  // equals the health
    int GetHeroArmor(const HeroEntity& hero) const;
    int GetHeroRevive(int rank, int subrank) const;
    int GetHeroRevive(const HeroEntity& hero) const;

    // ---- The next step in rank; nothing after the last.
    int GetCoinsForNextRank(const HeroEntity& hero) const;
    const Engine::OrderedMap<std::string, int>& GetItemsForNextRank(const HeroEntity& hero) const;
    const std::array<bool, 4>& GetRankUpSkillTips(const HeroEntity& hero) const;

private:
    int Grown(int LevelData::* start, int level, int rank, int subrank, int bonus) const;
    const RankData* NextStep(const HeroEntity& hero) const;
};

using HeroTable = Engine::OrderedMap<std::string, HeroData>;

}  // namespace Tavrin::Omber
