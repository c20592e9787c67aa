/*
 * Turns the raw rows into tables by key and works out what follows from them. The constructor
 * first fills the plain tables, mostly by moving the rows out of the raw data, and then hangs
 * levels, rank steps and skills on the heroes, which must exist by then. Last come the lookups
 * that run the other way, such as from a hero to the item that calls them. The const methods at
 * the end only read the result.
 */
#include "data/design/GameData.h"

#include <charconv>
#include <unordered_set>

#include "engine/core/Error.h"
#include "engine/core/Log.h"

namespace Tavrin::Omber {
namespace {

// Tables write a missing reference in both ways, so ids of required quests and of rank items go
// through here.
bool IsNone(std::string_view id) { return id.empty() || id == "-1"; }

// The rows by one of their members.
template <class Row, class K>
Engine::OrderedMap<K, Row> ByKey(std::vector<Row>& rows, K Row::* key) {
    Engine::OrderedMap<K, Row> table;
    for (Row& row : rows) {
        // The key is copied so that the row in the table keeps its own.
        K copy = row.*key;
        table.Add(std::move(copy), std::move(row));
    }
    return table;
}

HeroData ToHero(HeroRaw& row) {
    using BattleModel::StoneType;
    HeroData hero;
    // Copied, not moved like the name and model: ToHeroes passes row.Id as the key in the same
    // call, and the order of arguments isn't fixed.
    hero.Id = row.Id;
    hero.Name = std::move(row.Name);
    hero.Model = std::move(row.Model);
    hero.InitRank = row.InitRank;
    // One bit for each colour: a hero who is gold and white gets 1 + 4 = 5. Type below keeps just
    // one colour, here Gold, as gold goes before black and black before white. A row without a
    // colour counts as White.
    hero.RawType = row.Gold + 2 * row.Black + 4 * row.White;
    hero.Type = row.Gold ? StoneType::Gold : row.Black ? StoneType::Black : StoneType::White;
    hero.Black = row.Black;
    hero.White = row.White;
    hero.Gold = row.Gold;
    hero.Enable = row.Enable;
    hero.Empty = row.Empty;
    return hero;
}

GameData::Table<HeroData> ToHeroes(std::vector<HeroRaw>& rows) {
    GameData::Table<HeroData> heroes;
    for (HeroRaw& row : rows) heroes.Add(row.Id, ToHero(row));
    return heroes;
}

// None, and a line in the log, when there is no such hero.
HeroData* Owner(GameData::Table<HeroData>& heroes, const std::string& heroId, const char* table) {
    // An empty id stops the whole build, while an unknown one costs just its row.
    if (heroId.empty()) throw Engine::Exception("a row of " + std::string(table) + " has no heroId");
    HeroData* hero = heroes.Find(heroId);
    if (!hero) Engine::Log::Error("[" + std::string(table) + "] NO HeroData with heroId = " + heroId);
    return hero;
}

}  // namespace

GameData::GameData(GameDataRaw raw, std::uint64_t revisionID)
    : RevisionID(revisionID),
      Constants(raw.Constants),
      Texts(raw.Texts),
      Avatars(ByKey(raw.Avatars, &AvatarData::Id)),
      Heroes(ToHeroes(raw.Heroes)),
      HeroSkills(ByKey(raw.HeroSkills, &HeroSkillData::Id)),
      Items(ByKey(raw.Items, &ItemData::Id)),
      Missions(ByKey(raw.Missions, &MissionData::Id)),
      Quests(ByKey(raw.Quests, &QuestData::Id)),
      Chapters(ByKey(raw.Chapters, &ChapterData::Id)),
      TeamLimits(ByKey(raw.TeamLimits, &TeamLimitData::Id)),
      Products(ByKey(raw.GemStoreProducts, &GemStoreProductData::Id)),
      GuildLevels(ByKey(raw.GuildLevels, &GuildLevelData::GuildLv)),
      PrestigeLevels(ByKey(raw.PrestigeLevels, &PrestigeLevelData::PrestigeLv)),
      RewardGroups(ByKey(raw.RewardGroups, &RewardGroupData::Id)) {
    AddLevels(raw.HeroLevels);
    AddRanks(raw.HeroRanks);
    AddSkills();
    FindItems();
    for (DisableWordData& word : raw.DisableWords) {
        // Copied first, because the word itself is moved away in the next call.
        const std::string name = word.Name;
        DisableWordTrie.Add(name, std::move(word));
    }
    for (const LevelUpRaw& row : raw.LevelUps) ExpOfLevel.Add(row.Level, row.Exp);
    // Turns the requirement round: if quests B and C both require A, the entry of A lists B and C
    // in the order of the table.
    for (const auto& [id, quest] : Quests) {
        if (!IsNone(quest.RequireQuestId)) {
            UnlockQuestTable.try_emplace(quest.RequireQuestId).first->second.push_back(id);
        }
    }
}

void GameData::AddLevels(const std::vector<HeroLevelRaw>& rows) {
    for (const HeroLevelRaw& row : rows) {
        if (HeroData* hero = Owner(Heroes, row.HeroId, "HeroLevel")) {
            hero->Levels.Add(row.Level, {row.Exp, row.Hp, row.Atk});
        }
    }
}

void GameData::AddRanks(std::vector<HeroRankRaw>& rows) {
    std::unordered_set<std::string> known;
    for (HeroRankRaw& row : rows) {
        // This comes before the search for the hero, so items count even if the row is then left
        // out. It must also come before the loop below, which moves the ids away.
        for (const HeroRankRaw::Item& item : row.Items) {
            if (!IsNone(item.Id) && known.insert(item.Id).second) ItemsForRankUp.push_back(item.Id);
        }
        HeroData* hero = Owner(Heroes, row.HeroId, "HeroRank");
        if (!hero) continue;
        HeroData::RankData step{.Revive = row.Revive,
                                .AttrModifier = row.AttrModifier,
                                .Coin = row.Coin,
                                .SkillTips = {row.TipsS1, row.TipsS2, row.TipsS3, row.TipsP1},
                                .AvatarId = std::move(row.AvatarId)};
        for (HeroRankRaw::Item& item : row.Items) {
            if (!IsNone(item.Id)) step.RankUpItems.Add(std::move(item.Id), item.Count);
        }
        hero->AddRankData(row.Rank, row.Subrank, std::move(step));
    }
}

void GameData::AddSkills() {
    for (const auto& [id, skill] : HeroSkills) {
        HeroData* hero = Owner(Heroes, skill.HeroId, "HeroSkill");
        if (!hero) continue;
        hero->Skills.Add(id, skill.SkillSet);
        // A skill with -1 still belongs to the hero but is no rank's default.
        if (skill.Rank != -1) hero->DefaultSkillForRank.Set(skill.Rank, id);
    }
}

void GameData::FindItems() {
    for (const auto& [id, item] : Items) {
        if (item.Category != ItemCategory::Mineral) continue;
        // EffectValue is a number and the table's keys are text, so 12 is filed under "12",
        // without leading zeros.
        const std::string hero = std::to_string(item.EffectValue);
        // The first item in the table keeps the hero; a later one is just logged.
        if (const std::string* known = HeroIdToItemId.Find(hero)) {
            Engine::Log::Warning("Hero can be summoned by item[" + *known + "] and item [" + id + "]!!");
        } else {
            HeroIdToItemId.Add(hero, id);
        }
    }
}

const std::vector<std::string>& GameData::GetUnlockedQuestId(std::string_view questId) const {
    // Static, since the caller gets a reference that must outlive this call.
    static const std::vector<std::string> kNone;
    const auto* quests = UnlockQuestTable.Find(questId);
    return quests ? *quests : kNone;
}

// Level 61 gives -1, but a level up to 60 that has no row throws.
int GameData::FindExpForLevel(int lv) const { return lv > MAX_PLAYER_LEVEL ? -1 : ExpOfLevel.At(lv); }

BattleModel::BattleHeroData GameData::GenerateBattleHeroData(const std::string& assetId, int level, int subrank) const {
    // In "h0012s3" the model is "h0012", the character at 5 is skipped unread, and the rank begins
    // at 6.
    constexpr std::size_t kModelLength = 5, kRankAt = 6;
    int rank = 0;
    const char* const end = assetId.data() + assetId.size();
    // The rank must fill all the rest: "h0012s10" gives 10, while "h0012s" and "h0012s3x" throw.
    if (assetId.size() <= kRankAt ||
        std::from_chars(assetId.data() + kRankAt, end, rank) != std::from_chars_result{end, {}}) {
        throw Engine::Exception("\"" + assetId + "\" names no hero with a rank");
    }
    const std::string_view model = std::string_view(assetId).substr(0, kModelLength);
    // Heroes are keyed by id, not model, so this walks the table and takes the first match.
    for (const auto& [id, hero] : Heroes) {
        if (hero.Model != model) continue;
        return {assetId,
                hero.GetHeroAtk(level, rank, subrank),
                hero.GetHeroHp(level, rank, subrank),
                hero.GetHeroArmor(level, rank, subrank),
                hero.GetHeroRevive(rank, subrank),
                hero.Type};
    }
    throw Engine::Exception("Model ID " + std::string(model) + " not found in hero table.");
}

}  // namespace Tavrin::Omber
