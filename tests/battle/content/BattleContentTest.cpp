// The sample game's battles: everything in them can be loaded, and they are worth playing.

#include <gtest/gtest.h>

#include <algorithm>
#include <fstream>
#include <regex>
#include <set>
#include <sstream>

#include "battle/model/buffs/Buff.h"
#include "battle/model/core/AssistantSkill.h"
#include "battle/model/core/SkillBattleCommandResult.h"
#include "battle/model/headless/HeadlessBattle.h"
#include "battle/model/stones/StonePanel.h"
#include "engine/data/Json.h"

namespace BattleModel {
namespace {

const std::filesystem::path kContent = "content";

std::vector<std::string> NamesIn(const char* folder) {
    std::vector<std::string> names;
    for (const auto& file : std::filesystem::directory_iterator(kContent / folder)) {
        if (file.path().extension() == ".json") names.push_back(file.path().stem());
    }
    std::ranges::sort(names);
    return names;
}

// In each coat, but not those who have their hands full: "h0001s3_a1".
bool IsHero(const std::string& battler) { return battler.starts_with('h') && !battler.contains('_'); }

Json ReadFile(const std::filesystem::path& file) {
    std::stringstream text;
    text << std::ifstream(file).rdbuf();
    return Json::Parse(text.str());
}

// Notes which buffs lay on anybody.
class Buffs {
public:
    std::set<std::string> ids;

    void See(const IBattleCommandResult& result) {
        if (const auto* skill = dynamic_cast<const SkillBattleCommandResult*>(&result)) {
            for (const auto& [key, results] : skill->TransitionResultTable) {
                for (const auto& each : results) See(*each);
            }
        } else if (const auto* list = dynamic_cast<const TransitionResultList*>(&result)) {
            for (const auto& each : list->Results) See(*each);
        } else if (const auto* buffs = dynamic_cast<const BuffRefreshTransitionResult*>(&result)) {
            for (const BuffForView& each : buffs->Records) ids.insert(each.ID);
        }
    }
};

// A hundred battles, each with a seed of its own.
struct Battles {
    int won = 0;
    std::vector<int> turns;  // of the player, in those that were won
    Buffs buffs;

    explicit Battles(const std::string& name, void (HeadlessBattle::*decide)() = &HeadlessBattle::EraseBest) {
        BattleContent content(kContent);
        const BattleFile setup = content.ReadBattle(kContent / "battles" / (name + ".json"));
        for (std::uint32_t seed = 1; seed <= 100; ++seed) {
            Random random(seed);
            IBattleManager::GlobalRandom().Seed(~seed);
            HeadlessBattle battle(content, random);
            battle.OnResult = [this](const IBattleCommandResult& result) { buffs.See(result); };
            battle.Start(setup);
            while (battle.CompletedTurns() < 200 && battle.Advance()) (battle.*decide)();
            if (battle.Result() != HeadlessBattle::Outcome::Won) continue;
            ++won;
            turns.push_back(battle.Data().BattleTurnCounter);
        }
        std::ranges::sort(turns);
    }
};

TEST(BattleContent, IsWholeAndWellFormed) {
    BattleContent content(kContent);
    for (const std::string& id : NamesIn("battlers")) EXPECT_NO_THROW(content.NewBattler(id)) << id;
    for (const std::string& name : NamesIn("battles")) {
        EXPECT_NO_THROW(content.ReadBattle(kContent / "battles" / (name + ".json"))) << name;
    }
}

TEST(BattleContent, TheFirstBattleIsWonByThoseWhoChoose) {
    const Battles chosen("first"), random("first", &HeadlessBattle::EraseAny);
    EXPECT_GE(chosen.won, 95);
    EXPECT_LE(random.won, 60);
    EXPECT_GE(chosen.buffs.ids.size(), 5u);
    EXPECT_GE(chosen.turns.front(), 3);
}

TEST(BattleContent, FightsTakeThreeToEightTurns) {
    for (const std::string& name : NamesIn("battles")) {
        const Battles battles(name);
        if (name == "hopeless") {
            EXPECT_EQ(battles.won, 0);
            continue;
        }
        EXPECT_GE(battles.won, 70) << name;
        const int usual = battles.turns[battles.turns.size() / 2];
        EXPECT_TRUE(usual >= 3 && usual <= 8) << name << " takes " << usual;
    }
}

// The bill stands in front, and the letter behind him hurts.
TEST(BattleContent, TheFirstChallengeIsForThoseWhoAim) {
    BattleContent content(kContent);
    const BattleFile setup = content.ReadBattle(kContent / "battles" / "alwaysclosing.json");
    const auto fallen = [&](bool aims) {
        int count = 0;
        for (std::uint32_t seed = 1; seed <= 100; ++seed) {
            Random random(seed);
            IBattleManager::GlobalRandom().Seed(~seed);
            HeadlessBattle battle(content, random);
            battle.Start(setup);
            while (battle.CompletedTurns() < 200 && battle.Advance()) {
                if (aims) battle.Manager().SetAssignedEnemy(battle.Data().Enemies.back().get());
                battle.EraseBest();
            }
            count += static_cast<int>(std::ranges::count_if(battle.Data().Friends, &IBattleCharacter::IsDead));
        }
        return count;
    };
    EXPECT_LT(fallen(true) * 2, fallen(false));
}

TEST(BattleContent, TheBlowThatTakesTheSunDownCounts) {
    BattleContent content(kContent);
    Random random(1);
    HeadlessBattle battle(content, random);
    battle.Start(content.ReadBattle(kContent / "battles" / "notyet.json"));
    battle.Advance();
    IBattleCharacter& notyet = *battle.Data().Enemies[0];
    notyet.GetBuff("sun")->SetLevel(2);
    DamageTransition blow;
    blow.Power = 1'000'000;
    notyet.ReceiveDamageTransition(blow);
    battle.Board().ChangeColor(std::array{0, 0, 1, 1}, std::array{0, 1, 0, 1}, StoneType::Black);
    battle.Erase(GroupEraseStoneAction(0, 0, 2, 2));
    battle.Advance();
    EXPECT_EQ(battle.Result(), HeadlessBattle::Outcome::Won);
}

// ---- Assistants ----------------------------------------------------------------------------------------------------

TEST(BattleContent, AssistantsHelpWithStones) {
    BattleContent content(kContent);
    Random random(1);
    HeadlessBattle battle(content, random);
    battle.Start(content.ReadBattle(kContent / "battles" / "first.json"));
    BattleManager& manager = battle.Manager();
    const auto black = [&] { return std::ranges::count(battle.Board().GetStoneList(), StoneType::Black); };
    while (battle.Advance() && !(manager.CanAssistantCast(0) && manager.CanAssistantCast(1))) {
        battle.Erase(GroupEraseStoneAction(0, 0, 1, 1));
    }

    // Inken paints what the player picks.
    const auto before = black();
    const auto picks = manager.GetStoneSelectionClone(0);
    for (int column = 0; column < 7; ++column) {
        if (picks->IsFit(battle.Board().GetStoneType(0, column))) picks->Record(0, column);
    }
    const int painted = picks->SelectedCount();
    ASSERT_GT(painted, 0);
    manager.PlayerCommander().IssueCastAssistantSkillCommand(0, picks);
    battle.Advance();
    EXPECT_EQ(black(), before + painted);

    // Morrow lends the stones of whoever has fallen.
    IBattleCharacter& latch = *battle.Data().Friends[1];
    static_cast<BattleCharacter&>(latch).Die();
    DamageTransition blow;
    blow.Power = 1'000'000;
    latch.ReceiveDamageTransition(blow);
    const auto fewer = black();
    manager.PlayerCommander().IssueCastAssistantSkillCommand(1, nullptr);
    battle.Advance();
    EXPECT_EQ(black(), std::min<std::ptrdiff_t>(14, fewer + 4));
    battle.Erase(GroupEraseStoneAction(0, 0, 1, 1));
    battle.Advance();
    EXPECT_LT(latch.RemainReviveCount(), latch.TotalReviveCount());
}

// Everybody has something to lend, in each coat.
TEST(BattleContent, EverybodyHelps) {
    BattleContent content(kContent);
    BattleFile setup = content.ReadBattle(kContent / "battles" / "first.json");
    for (const std::string& id : NamesIn("battlers")) {
        if (!IsHero(id)) continue;
        setup.Assistants = {id};
        Random random(1);
        HeadlessBattle battle(content, random);
        battle.Start(setup);
        BattleManager& manager = battle.Manager();
        while (battle.Advance() && !manager.CanAssistantCast(0)) battle.Erase(GroupEraseStoneAction(0, 0, 1, 1));
        ASSERT_TRUE(manager.CanAssistantCast(0)) << id;
        if (manager.IsNeedStoneSelection(0)) continue;
        bool hasHelped = false;
        battle.OnResult = [&](const IBattleCommandResult& result) {
            const auto* skill = dynamic_cast<const SkillBattleCommandResult*>(&result);
            hasHelped |= skill && !skill->TransitionResultTable.empty();
        };
        manager.PlayerCommander().IssueCastAssistantSkillCommand(0, nullptr);
        battle.Advance();
        EXPECT_TRUE(hasHelped) << id;
    }
}

// ---- What players are told -----------------------------------------------------------------------------------------

TEST(BattleContent, IconsTellWhatSkillsDo) {
    constexpr std::pair<const char*, const char*> signs[] = {
        {"\\bDamage", "HpDamage"}, {"BreakArmor", "AmrBreak"}, {"TrueDamage", "TrueDamage"},
        {"Heal", "HpHeal|_drain"}, {"GainArmor", "AmrGain"},   {"Buff|Debuff", "AddBuff|ChangeCD"}};
    const auto has = [](const std::string& text, const char* sign) {
        return std::regex_search(text, std::regex(sign));
    };
    for (const std::string& id : NamesIn("battlers")) {
        const Json battler = ReadFile(kContent / "battlers" / (id + ".json"));
        for (const auto& [name, set] : battler["skillSets"].Members()) {
            for (const Json& list : set["ComboList"].Items()) {
                std::string effects;
                for (const Json& cast : list["SkillList"].Items()) {
                    effects += battler["skills"][cast["SkillID"].Text()].ToText();
                }
                for (const auto& [icon, effect] : signs) {
                    EXPECT_EQ(has(list["icon"].ToText(), icon), has(effects, effect))
                        << id << " " << name << " " << icon;
                }
            }
        }
    }
}

TEST(BattleContent, TextsTellWhatSkillsDo) {
    const Json terms = ReadFile(kContent / "texts" / "battle.json")["terms"];
    for (const std::string& id : NamesIn("buffs")) EXPECT_TRUE(terms.Has("Buff/" + id)) << id;
    for (const std::string& id : NamesIn("battlers")) {
        if (!IsHero(id)) continue;
        const Json hero = ReadFile(kContent / "battlers" / (id + ".json"));
        for (const std::string set : {"S1", "S2", "S3", "A1"}) {
            const bool isHelper = set == "A1";
            const std::string term = "Skill Info/" + id + "_" + set + (isHelper ? "" : "_1");
            if (isHelper && !terms.Has(term)) continue;  // who helps as he does in his first coat
            const Json& text = terms[term];
            ASSERT_EQ(text.Items().size(), 5u) << id << " " << set;
            const Json* const skills = isHelper ? hero["assistantSkill"].Find("Skill") : &hero["skillSets"][set];
            if (!skills) continue;  // stones are painted without numbers
            std::string effects;
            for (const Json& list : (*skills)["ComboList"].Items()) {
                effects += hero["skills"][list["SkillList"].Items()[0]["SkillID"].Text()].ToText();
            }
            for (const Json& language : text.Items()) {
                const std::string words = language.Text();
                const std::regex token("\\$(ATK|BK|HEAL|ARM)(:([\\d.]*\\d))?");
                for (std::sregex_iterator it(words.begin(), words.end(), token), end; it != end; ++it) {
                    const std::string ratio = (*it)[3];
                    EXPECT_TRUE(ratio.empty() || std::string_view(effects).contains("\"_ratio\":" + ratio + "}"))
                        << id << " " << set << ": " << words;
                }
            }
        }
    }
}

}  // namespace
}  // namespace BattleModel
