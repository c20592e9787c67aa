/*
 * Pairs the members of the design records with the names of their columns. Each Fields method
 * hands a visitor one name and one member after another, and it neither checks values nor keeps
 * state. A member that isn't passed on here is unknown to the visitor and keeps its default.
 */
#include "data/design/DesignRecords.h"

namespace Tavrin::Omber {

using Engine::FieldVisitor;

void AvatarData::Fields(FieldVisitor& v) {
    v("id", Id);
    v("enable", Enable);
    v("order", Order);
    v("asset", Asset);
}

void HeroSkillData::Fields(FieldVisitor& v) {
    v("id", Id);
    v("heroId", HeroId);
    v("rank", Rank);
    v("order", Order);
    v("skillSet", SkillSet);
}

void ItemData::Fields(FieldVisitor& v) {
    v("id", Id);
    v("name", Name);
    v("rank", Rank);
    v("category", Category);
    v("effectValue", EffectValue);
    v("price", Price);
    v("iconKey", IconKey);
    v("order", Order);
    v("viewable", Viewable);
}

void GemStoreProductData::Fields(FieldVisitor& v) {
    v("id", Id);
    v("price", Price);
    v("iconKey", IconKey);
}

void MissionData::Fields(FieldVisitor& v) {
    v("id", Id);
    v("rewardCount", RewardCount);
    v("itemId", ItemId);
    v("order", Order);
}

void RewardGroupData::Fields(FieldVisitor& v) {
    v("id", Id);
    v("order", Order);
    v("targetItemId", TargetItemId);
    v("targetCount", TargetCount);
    v("rewardType", RewardType);
    v("rewardCount", RewardCount);
    v("rewardItemId", RewardItemId);
}

void QuestData::Fields(FieldVisitor& v) {
    v("id", Id);
    v("requireQuestId", RequireQuestId);
    v("requireLevel", RequireLevel);
    v("dropRule", DropRule);
    v("chapter", Chapter);
}

void GuildLevelData::Fields(FieldVisitor& v) {
    v("guildLv", GuildLv);
    // The column's name is shorter than the member's: a search for memberLimit finds nothing.
    v("member", MemberLimit);
    v("upgradeCoin", UpgradeCoin);
    v("upgradeRing", UpgradeRing);
    v("upgradeMission", UpgradeMission);
    v("maintainCoin", MaintainCoin);
    v("maintainRing", MaintainRing);
}

void PrestigeLevelData::Fields(FieldVisitor& v) {
    v("prestigeLv", PrestigeLv);
    v("prestigeRequire", PrestigeRequire);
}

void DisableWordData::Fields(FieldVisitor& v) {
    v("id", Id);
    v("name", Name);
}

// The five rules lie flat in one row, told apart by the end of the column's name. With i = 1, for
// example, the columns typeB, idB, lvB, rankB and skillB go to Rules[1].
void TeamLimitData::Fields(FieldVisitor& v) {
    struct Names {
        const char *type, *id, *lv, *rank, *skill;
    };
    // The entries must stand in the same order as Rules, since only the index joins them. The loop
    // below runs to the size of Rules, so a sixth rule needs a sixth entry here, or it would read
    // past the end.
    static constexpr std::array<Names, 5> kNames{{{"typeG", "idG", "lvG", "rankG", "skillG"},
                                                  {"typeB", "idB", "lvB", "rankB", "skillB"},
                                                  {"typeW", "idW", "lvW", "rankW", "skillW"},
                                                  {"typeSP1", "idSP1", "lvSP1", "rankSP1", nullptr},
                                                  {"typeSP2", "idSP2", "lvSP2", "rankSP2", nullptr}}};
    v("id", Id);
    for (std::size_t i = 0; i < Rules.size(); ++i) {
        v(kNames[i].type, Rules[i].RuleType);
        v(kNames[i].id, Rules[i].HeroId);
        v(kNames[i].lv, Rules[i].Lv);
        v(kNames[i].rank, Rules[i].Rank);
        // The two assistants have no skill column, marked by the null name, so their SkillSetId
        // stays empty.
        if (kNames[i].skill) v(kNames[i].skill, Rules[i].SkillSetId);
    }
}

}  // namespace Tavrin::Omber
