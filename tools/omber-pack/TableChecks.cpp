#include "omber-pack/TableChecks.h"

#include <algorithm>
#include <map>
#include <set>

#include "data/design/GameData.h"
#include "metagame/store/BrenvalePurchaser.h"
#include "server/game/DewdropsOf.h"

namespace Pack {
namespace {

using namespace Tavrin::Omber;

bool IsNumber(std::string_view text) {
    return !text.empty() && std::ranges::all_of(text, [](char c) { return c >= '0' && c <= '9'; });
}

// A letter and four digits. An s would be taken for the letter before the rank.
bool IsModel(std::string_view text) {
    return text.size() == 5 && text[0] >= 'a' && text[0] <= 'z' && text[0] != 's' && IsNumber(text.substr(1));
}

std::string Quoted(std::string_view text) { return "\"" + std::string(text) + "\""; }

class Checker {
public:
    Checker(const GameDataRaw& data, ProblemHandler problem) : _data(data), _problem(problem) {}

    void Run() {
        _avatars = Ids(_data.Avatars);
        _heroes = Ids(_data.Heroes);
        _items = Ids(_data.Items);
        _skills = Ids(_data.HeroSkills);
        _quests = Ids(_data.Quests);
        _chapters = Ids(_data.Chapters);
        const auto constants = Ids(_data.Constants), texts = Ids(_data.Texts);
        Ids(_data.GemStoreProducts);
        Each(_data.GemStoreProducts, [&](const GemStoreProductData& row) {
            if (StandIn::DewdropsOf(row.Id) == 0 && !GUI::IsMonthCard(row.Id))
                Row("says by its id nothing of what it brings");
        });
        Ids(_data.Missions);
        Ids(_data.RewardGroups);
        Ids(_data.TeamLimits);

        if (!_avatars.contains("default")) Whole(_data.Avatars, "there is no portrait \"default\"");
        CheckHeroes();
        CheckLevels();
        CheckRanks();
        CheckSkills();
        CheckItems();
        CheckRewards();
        CheckQuests();
        CheckTeamLimits();
        CheckConstants(constants, texts);
        Steps(_data.LevelUps, &LevelUpRaw::Level, &LevelUpRaw::Exp, GameData::MAX_PLAYER_LEVEL);
        Steps(_data.GuildLevels, &GuildLevelData::GuildLv, &GuildLevelData::MemberLimit, 1);
        Steps(_data.PrestigeLevels, &PrestigeLevelData::PrestigeLv, &PrestigeLevelData::PrestigeRequire, 1);
        Each(_data.DisableWords, [&](const DisableWordData& row) {
            if (row.Name.empty()) Row("has no word");
        });
    }

private:
    using IdSet = std::set<std::string, std::less<>>;

    // Problems of the row that Each() is at.
    void Row(const std::string& text) const { _problem(_table, _row, text); }
    void Whole(const auto& table, const std::string& text) const { _problem(&table, kWholeTable, text); }

    template <class T>
    void Each(const std::vector<T>& table, auto&& check) {
        _table = &table;
        for (_row = 0; _row < table.size(); ++_row) check(table[_row]);
    }

    template <class T>
    IdSet Ids(const std::vector<T>& table) {
        IdSet ids;
        Each(table, [&](const T& row) {
            if (row.Id.empty()) Row("has no id");
            if (!ids.insert(row.Id).second) Row(Quoted(row.Id) + " is there already");
        });
        return ids;
    }

    void Refer(const IdSet& ids, std::string_view kind, std::string_view id) const {
        if (!ids.contains(id)) Row("there is no " + std::string(kind) + " " + Quoted(id));
    }

    // Levels from 1 on, without a gap, at least up to the last one given, whose values don't fall.
    template <class T>
    void Steps(const std::vector<T>& table, int T::* level, int T::* value, int last) {
        int next = 1, before = 0;
        Each(table, [&](const T& row) {
            if (row.*level != next)
                Row("is level " + std::to_string(row.*level) + " where " + std::to_string(next) + " belongs");
            if (row.*value < before) Row("has less than the level before");
            next = row.*level + 1;
            before = row.*value;
        });
        if (next <= last) Whole(table, "ends before level " + std::to_string(last));
    }

    void CheckHeroes() {
        bool hasPlaceholder = false;
        Each(_data.Heroes, [&](const HeroRaw& hero) {
            _heroOf[hero.Id] = &hero;
            hasPlaceholder = hasPlaceholder || (hero.Empty && hero.Model == "h0000");
            if (!IsNumber(hero.Id)) Row("the id " + Quoted(hero.Id) + " is no number");
            if (!IsModel(hero.Model)) Row(Quoted(hero.Model) + " is no letter (but s) with four digits");
            if (hero.InitRank < 1 || hero.InitRank > ConstantData::MaxRank) Row("initRank is none of 1 to 5");
            if (!hero.Empty && !hero.Black && !hero.White && !hero.Gold) Row("has no colour");
        });
        if (!hasPlaceholder) Whole(_data.Heroes, "there is no hero h0000 that is empty");
    }

    void EachRealHero(auto&& check) {
        Each(_data.Heroes, [&](const HeroRaw& hero) {
            if (!hero.Empty) check(hero);
        });
    }

    void CheckLevels() {
        std::map<std::string, std::map<int, const HeroLevelRaw*>> levels;
        Each(_data.HeroLevels, [&](const HeroLevelRaw& row) {
            Refer(_heroes, "hero", row.HeroId);
            if (!levels[row.HeroId].emplace(row.Level, &row).second) Row("this level of the hero is there already");
        });
        EachRealHero([&](const HeroRaw& hero) {
            const auto& steps = levels[hero.Id];
            int before = 0;
            for (int level = 1; level <= HeroData::MAX_LEVEL; ++level) {
                const auto step = steps.find(level);
                if (step == steps.end()) return Row("has no level " + std::to_string(level) + " in HeroLevels");
                if (step->second->Exp < before)
                    Row("level " + std::to_string(level) + " needs less than the one before");
                before = step->second->Exp;
            }
            const HeroLevelRaw& first = *steps.at(1);
            if (first.Hp <= 0 || first.Atk <= 0) Row("has no health or no attack at level 1 in HeroLevels");
        });
    }

    void CheckRanks() {
        std::map<std::string, std::set<std::pair<int, int>>> steps;
        Each(_data.HeroRanks, [&](const HeroRankRaw& row) {
            Refer(_heroes, "hero", row.HeroId);
            if (!steps[row.HeroId].emplace(row.Rank, row.Subrank).second) Row("this rank of the hero is there already");
            if (row.Subrank == 0 && row.AttrModifier <= 0) Row("attrModifier leaves nothing of the hero");
            if (!row.AvatarId.empty()) Refer(_avatars, "portrait", row.AvatarId);
            IdSet needed;
            for (const auto& [id, count] : row.Items) {
                if (id.empty() || id == "-1") continue;
                Refer(_items, "item", id);
                if (count <= 0) Row("asks for none of item " + Quoted(id));
                if (!needed.insert(id).second) Row("asks for item " + Quoted(id) + " twice");
            }
        });
        EachRealHero([&](const HeroRaw& hero) {
            const auto need = [&](int rank, int subrank) {
                if (steps[hero.Id].contains({rank, subrank})) return;
                Row("has no rank " + std::to_string(rank) + "." + std::to_string(subrank) + " in HeroRanks");
            };
            for (int rank = hero.InitRank; rank <= ConstantData::MaxRank; ++rank) need(rank, 0);
            for (int subrank = 1; subrank <= ConstantData::MaxSubRank; ++subrank) need(ConstantData::MaxRank, subrank);
        });
    }

    void CheckSkills() {
        std::map<std::string, std::set<int>> defaults;
        Each(_data.HeroSkills, [&](const HeroSkillData& row) {
            Refer(_heroes, "hero", row.HeroId);
            if (row.Rank != -1 && !defaults[row.HeroId].insert(row.Rank).second) {
                Row("the hero has a skill set for this rank already; further ones have rank -1");
            }
            const auto hero = _heroOf.find(row.HeroId);
            const std::string_view name = row.SkillSet;
            const bool fits = name.size() >= 7 && name[5] == 's' && name[6] >= '1' && name[6] <= '6' &&
                              (name.size() == 7 || (name.size() == 10 && name[7] == '_'));
            if (!fits) Row(Quoted(name) + " is no skill set like h0012s5, h0012s5_a1 or, with a coat, h0012s6");
            if (fits && hero != _heroOf.end() && !name.starts_with(hero->second->Model)) {
                Row(Quoted(name) + " is not this hero's, who is " + hero->second->Model);
            }
        });
        EachRealHero([&](const HeroRaw& hero) {
            for (int rank = hero.InitRank; rank <= ConstantData::MaxRank; ++rank) {
                if (!defaults[hero.Id].contains(rank)) Row("has no skill set for rank " + std::to_string(rank));
            }
        });
    }

    void CheckItems() {
        IdSet called;
        Each(_data.Items, [&](const ItemData& item) {
            if (item.IconKey.empty()) Row("has no icon");
            if (item.Category != ItemCategory::Mineral) return;
            const std::string hero = std::to_string(item.EffectValue);
            Refer(_heroes, "hero", hero);
            if (!called.insert(hero).second) Row("another item calls hero " + Quoted(hero) + " already");
        });
        EachRealHero([&](const HeroRaw& hero) {
            if (hero.Enable && !called.contains(hero.Id)) Row("no item of the category Mineral calls this hero");
        });
    }

    void CheckRewards() {
        Each(_data.Missions, [&](const MissionData& row) {
            Refer(_items, "item", row.ItemId);
            if (row.RewardCount <= 0) Row("gives nothing");
        });
        Each(_data.RewardGroups, [&](const RewardGroupData& row) {
            if (!row.TargetItemId.empty()) Refer(_items, "item", row.TargetItemId);
            Refer(_items, "item", row.RewardItemId);
            if (row.RewardCount <= 0) Row("gives nothing");
        });
    }

    void CheckQuests() {
        std::map<std::string, std::string> requires_;
        Each(_data.Quests, [&](const QuestData& quest) {
            if (!IsNumber(quest.Id)) Row("the id " + Quoted(quest.Id) + " is no number");
            Refer(_chapters, "chapter", quest.Chapter);
            if (quest.RequireQuestId.empty() || quest.RequireQuestId == "-1") return;
            Refer(_quests, "quest", quest.RequireQuestId);
            requires_[quest.Id] = quest.RequireQuestId;
        });
        Each(_data.Quests, [&](const QuestData& quest) {
            auto next = requires_.find(quest.Id);
            for (std::size_t steps = 0; next != requires_.end(); next = requires_.find(next->second)) {
                if (++steps > requires_.size()) return Row("never opens: it needs itself to be won");
            }
        });
        Each(_data.Chapters, [&](const ChapterData& chapter) {
            if (!IsNumber(chapter.Id)) Row("the id " + Quoted(chapter.Id) + " is no number");
            if (!chapter.RequireQuestId.empty()) Refer(_quests, "quest", chapter.RequireQuestId);
        });
    }

    void CheckTeamLimits() {
        Each(_data.TeamLimits, [&](const TeamLimitData& row) {
            if (row.Id == "-1") Row("\"-1\" means no limit");
            for (const TeamLimitData::HeroLimitRule& rule : row.Rules) {
                if (rule.RuleType == TeamLimitRuleType::None || rule.RuleType == TeamLimitRuleType::Any) continue;
                if (rule.HeroId != "empty") Refer(_heroes, "hero", rule.HeroId);
                if (!rule.SkillSetId.empty()) Refer(_skills, "skill set", rule.SkillSetId);
            }
        });
    }

    void CheckConstants(const IdSet& constants, const IdSet& texts) {
        for (const char* name : {"summonRequireItemCount", "mineralsForRank2", "mineralsForRank3", "mineralsForRank4",
                                 "mineralsForRank5", "gemForGashapon"}) {
            if (!constants.contains(name)) Whole(_data.Constants, "there is no " + Quoted(name));
        }
        for (const char* name :
             {"defaultQuestIdOfMain", "defaultQuestIdOfRegion", "defaultQuestIdOfChallenge", "tutorialChapterId"}) {
            if (!texts.contains(name)) Whole(_data.Texts, "there is no " + Quoted(name));
        }
        std::set<int> minerals;
        Each(_data.Constants, [&](const ConstantRaw& row) {
            if (row.Id.starts_with("mineralsForRank") && !minerals.insert(row.Value).second) {
                Row("is the number of another rank: it couldn't be told which one is meant");
            }
        });
        Each(_data.Texts, [&](const TextRaw& row) {
            if (row.Id.starts_with("defaultQuestIdOf")) Refer(_quests, "quest", row.Value);
            if (row.Id != "tutorialChapterId") return;
            const auto chapter = std::ranges::find(_data.Chapters, row.Value, &ChapterData::Id);
            if (chapter == _data.Chapters.end() || chapter->Category != ChapterCategory::Tutorial) {
                Row("there is no chapter " + Quoted(row.Value) + " of the category Tutorial");
            }
        });
    }

    const GameDataRaw& _data;
    ProblemHandler _problem;
    const void* _table = nullptr;
    std::size_t _row = 0;
    IdSet _avatars, _heroes, _items, _skills, _quests, _chapters;
    std::map<std::string, const HeroRaw*, std::less<>> _heroOf;
};

}  // namespace

void CheckTables(const GameDataRaw& data, ProblemHandler problem) { Checker(data, problem).Run(); }

}  // namespace Pack
