#include "data/design/GameDataRaw.h"

namespace Tavrin::Omber {

using Engine::FieldVisitor;

void AvatarRaw::Fields(FieldVisitor& v) {
    v("id", id);
    v("enable", enable);
    v("order", order);
    v("asset", asset);
}

void ConstantRaw::Fields(FieldVisitor& v) {
    v("id", id);
    v("value", value);
}

void TextRaw::Fields(FieldVisitor& v) {
    v("id", id);
    v("value", value);
}

void HeroRaw::Fields(FieldVisitor& v) {
    v("id", id);
    v("name", name);
    v("model", model);
    v("enable", enable);
    v("initRank", initRank);
    v("black", black);
    v("white", white);
    v("gold", gold);
    v("empty", empty);
}

void HeroLevelRaw::Fields(FieldVisitor& v) {
    v("heroId", heroId);
    v("level", level);
    v("exp", exp);
    v("hp", hp);
    v("atk", atk);
}

void HeroRankRaw::Fields(FieldVisitor& v) {
    static constexpr std::array<const char*, 5> kIds{"item1Id", "item2Id", "item3Id", "item4Id", "item5Id"};
    static constexpr std::array<const char*, 5> kCounts{"item1Count", "item2Count", "item3Count", "item4Count",
                                                        "item5Count"};
    v("heroId", heroId);
    v("rank", rank);
    v("subrank", subrank);
    v("revive", revive);
    v("attrModifier", attrModifier);
    for (std::size_t i = 0; i < items.size(); ++i) {
        v(kIds[i], items[i].id);
        v(kCounts[i], items[i].count);
    }
    v("coin", coin);
    v("tipsS1", tipsS1);
    v("tipsS2", tipsS2);
    v("tipsS3", tipsS3);
    v("tipsP1", tipsP1);
    v("avatarId", avatarId);
}

void ItemRaw::Fields(FieldVisitor& v) {
    v("id", id);
    v("name", name);
    v("rank", rank);
    v("category", category);
    v("effectValue", effectValue);
    v("price", price);
    v("iconKey", iconKey);
    v("order", order);
    v("viewable", viewable);
}

void HeroSkillRaw::Fields(FieldVisitor& v) {
    v("id", id);
    v("heroId", heroId);
    v("rank", rank);
    v("order", order);
    v("skillSet", skillSet);
}

void GemStoreProductRaw::Fields(FieldVisitor& v) {
    v("id", id);
    v("price", price);
    v("iconKey", iconKey);
}

void LevelUpRaw::Fields(FieldVisitor& v) {
    v("level", level);
    v("exp", exp);
}

void MissionRaw::Fields(FieldVisitor& v) {
    v("id", id);
    v("rewardCount", rewardCount);
    v("itemId", itemId);
    v("order", order);
}

void PointEventRaw::Fields(FieldVisitor& v) {
    v("id", id);
    v("order", order);
    v("targetItemId", targetItemId);
    v("targetCount", targetCount);
    v("rewardType", rewardType);
    v("rewardCount", rewardCount);
    v("rewardItemId", rewardItemId);
}

void QuestRaw::Fields(FieldVisitor& v) {
    v("id", id);
    v("requireQuestId", requireQuestId);
    v("requireLevel", requireLevel);
    v("dropRule", dropRule);
    v("chapter", chapter);
}

void ChapterRaw::Fields(FieldVisitor& v) {
    v("id", id);
    v("category", category);
    v("name", name);
    v("title", title);
    v("requireQuestId", requireQuestId);
    v("region", region);
    v("enable", enable);
    v("isLock", isLock);
    v("order", order);
    v("dailyCount", dailyCount);
    v("mainImage", mainImage);
    v("rewardGroupId", rewardGroupId);
}

void TeamLimitRaw::Fields(FieldVisitor& v) {
    v("id", id);
    v("typeG", G.type);
    v("idG", G.id);
    v("lvG", G.lv);
    v("rankG", G.rank);
    v("skillG", G.skill);
    v("typeB", B.type);
    v("idB", B.id);
    v("lvB", B.lv);
    v("rankB", B.rank);
    v("skillB", B.skill);
    v("typeW", W.type);
    v("idW", W.id);
    v("lvW", W.lv);
    v("rankW", W.rank);
    v("skillW", W.skill);
    v("typeSP1", SP1.type);
    v("idSP1", SP1.id);
    v("lvSP1", SP1.lv);
    v("rankSP1", SP1.rank);
    v("typeSP2", SP2.type);
    v("idSP2", SP2.id);
    v("lvSP2", SP2.lv);
    v("rankSP2", SP2.rank);
}

void GuildLevelRaw::Fields(FieldVisitor& v) {
    v("guildLv", guildLv);
    v("member", member);
    v("upgradeCoin", upgradeCoin);
    v("upgradeRing", upgradeRing);
    v("upgradeMission", upgradeMission);
    v("maintainCoin", maintainCoin);
    v("maintainRing", maintainRing);
}

void PrestigeLevelRaw::Fields(FieldVisitor& v) {
    v("prestigeLv", prestigeLv);
    v("prestigeRequire", prestigeRequire);
}

void DisableWordRaw::Fields(FieldVisitor& v) {
    v("id", id);
    v("name", name);
}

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
