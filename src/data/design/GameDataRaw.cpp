/*
 * Pairs the members of the raw rows with their column names, and the tables of the whole set with
 * theirs. Columns begin with a small letter, tables with a capital one. Nothing is checked or
 * joined here; that is left to GameData, which takes the filled rows apart.
 */
#include "data/design/GameDataRaw.h"

namespace Tavrin::Omber {

using Engine::FieldVisitor;

void ConstantRaw::Fields(FieldVisitor& v) {
    v("id", Id);
    v("value", Value);
}

void TextRaw::Fields(FieldVisitor& v) {
    v("id", Id);
    v("value", Value);
}

void HeroRaw::Fields(FieldVisitor& v) {
    v("id", Id);
    v("name", Name);
    v("model", Model);
    v("enable", Enable);
    v("initRank", InitRank);
    // Three separate flags, so a row may set several or none; ToHero makes one type of them.
    v("black", Black);
    v("white", White);
    v("gold", Gold);
    v("empty", Empty);
}

void HeroLevelRaw::Fields(FieldVisitor& v) {
    v("heroId", HeroId);
    v("level", Level);
    v("exp", Exp);
    v("hp", Hp);
    v("atk", Atk);
}

void HeroRankRaw::Fields(FieldVisitor& v) {
    // The columns count from 1 and the array from 0: Items[0] is read as item1Id and item1Count.
    // Both lists of names must be as long as Items.
    static constexpr std::array<const char*, 5> kIds{"item1Id", "item2Id", "item3Id", "item4Id", "item5Id"};
    static constexpr std::array<const char*, 5> kCounts{"item1Count", "item2Count", "item3Count", "item4Count",
                                                        "item5Count"};
    v("heroId", HeroId);
    v("rank", Rank);
    v("subrank", Subrank);
    v("revive", Revive);
    v("attrModifier", AttrModifier);
    for (std::size_t i = 0; i < Items.size(); ++i) {
        // Places without an item are visited too, and GameData leaves them out later.
        v(kIds[i], Items[i].Id);
        v(kCounts[i], Items[i].Count);
    }
    v("coin", Coin);
    v("tipsS1", TipsS1);
    v("tipsS2", TipsS2);
    v("tipsS3", TipsS3);
    v("tipsP1", TipsP1);
    v("avatarId", AvatarId);
}

void LevelUpRaw::Fields(FieldVisitor& v) {
    v("level", Level);
    v("exp", Exp);
}

// The order of the tables doesn't matter to GameData, which starts when all of them are filled.
void GameDataRaw::Fields(FieldVisitor& v) {
    v("Avatars", Avatars);
    v("Constants", Constants);
    v("Texts", Texts);
    v("Heroes", Heroes);
    v("HeroLevels", HeroLevels);
    v("HeroRanks", HeroRanks);
    v("Items", Items);
    v("HeroSkills", HeroSkills);
    v("GemStoreProducts", GemStoreProducts);
    v("LevelUps", LevelUps);
    v("Missions", Missions);
    v("RewardGroups", RewardGroups);
    v("Quests", Quests);
    v("Chapters", Chapters);
    v("TeamLimits", TeamLimits);
    v("GuildLevels", GuildLevels);
    v("PrestigeLevels", PrestigeLevels);
    v("DisableWords", DisableWords);
}

}  // namespace Tavrin::Omber
