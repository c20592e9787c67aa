/*
 * Plays the story against the test server as a newly registered guest. One test wins the quests
 * without fighting, calls what the lessons call between them, and checks that levels and Soul
 * suffice without repeating a quest. The other fights each quest in a local simulation first, and
 * reports it to the server as won only afterwards. Both reach the server through the same helpers
 * and ask for the player's state again after calls that change it, since levels, Soul and heroes
 * move with each win.
 */
#include <cmath>
#include <filesystem>
#include <map>

#include "battle/model/headless/HeadlessBattle.h"
#include "data/backend/PlayerCalls.h"
#include "data/backend/QuestCalls.h"
#include "data/backend/SummonCalls.h"
#include "data/design/GameData.h"
#include "data/player/Player.h"
#include "data/vexil/DataParser.h"
#include "engine/crypto/Crypto.h"
#include "engine/crypto/Encoding.h"
#include "engine/io/Files.h"
#include "server/Servers.h"

using namespace Tavrin::Omber;
using namespace Tavrin::Omber::Backend;
using Engine::Json;

namespace {

// Somebody new, who plays each quest of the story once, and does what the lessons on the way tell him.
struct StoryTest : Servers {
    const GameData data{
        Tavrin::Vexil::DataParser::Static<GameDataRaw>(Engine::Files::Read(folder + "/packed/tables/gamedata.msgpack")),
        0};

    // No fight is played here. Entering yields a record id, and leaving must hand back that id
    // with its HMAC-SHA256 in Base64, made with the key kept in the state folder. The two calls
    // therefore belong together and in this order. The first party is always the one sent.
    void Win(const std::string& quest) {
        const Json wish(Json::Object{{"questId", quest}, {"party", Engine::ToJson(State().Parties.at(0))}});
        const std::string record = Call<EnterQuestResult>("/p/quest/enter", wish.ToText()).Data.BattleRecordID;
        const std::string proof =
            Engine::ToBase64(Engine::HmacSha256(StandIn::Keys(folder + "/state").BattleRecord(), record));
        const Json end(Json::Object{{"questId", quest}, {"battleRecordId", record}, {"h", proof}, {"result", 0}});
        Call<LeaveQuestData, LeaveQuestMeta>("/p/quest/leave", end.ToText());
    }
    // Returns a copy, so a hero fetched before a call does not show what the call changed.
    HeroEntity Hero(const std::string& id) { return *State().MyHeroes.At(id); }
    // The hours that a hero still needs.
    int Missing(const std::string& id, int level) { return data.Heroes.At(id).Levels.At(level).Exp - Hero(id).Exp; }
    HeroEntity LevelUp(const std::string& id, int exp) {
        const Json wish(Json::Object{{"heroId", id}, {"exp", exp}});
        return *Call<LevelUpHeroResult>("/p/hero/levelup", wish.ToText()).Data.Hero;
    }
};

TEST_F(StoryTest, HasWhatLessonsNeedAndIsNeverHeldUp) {
    LogIn(Result(AccountClient()->GuestRegister()).AuthCode);
    const PlayerState begin = State();
    EXPECT_EQ(begin.Username, "");
    for (std::size_t i = 0; i < 3; ++i) EXPECT_EQ(begin.Parties.at(0).at(i).HeroId, (std::array{"17", "18", "10"}[i]));

    Win("617");
    Win("1001");
    // Offers all the Soul there is, so that the level-up after quest 1002 is checked for a player
    // who has saved nothing.
    LevelUp("17", State().Soul);  // even if nothing was kept
    Win("1002");
    const int next = Hero("17").Level + 1;
    // A hero may not outgrow the player; Spend keeps to the same limit.
    EXPECT_LE(next, State().Level);
    ASSERT_LE(Missing("17", next), State().Soul);
    EXPECT_EQ(LevelUp("17", Missing("17", next)).Level, next);

    Win("1003");
    EXPECT_EQ(Call<RankUpHeroResult>("/p/hero/rankup", R"({"heroId":"10"})").Data.Hero->Rank, 3);

    Win("1004");
    Win("3021");
    Win("1005");
    Win("1006");
    Win("1007");
    EXPECT_EQ(Call<SummonHeroResult>("/p/hero/summon", R"({"itemId":"105"})").Data.Hero->HeroId, "32");
    ASSERT_LE(Missing("32", 7), State().Soul);
    EXPECT_EQ(LevelUp("32", Missing("32", 7)).Level, 7);

    Win("1008");
    Win("1012");
    Call<TutorialSummonResult>("/p/tutorial/summon");
    EXPECT_EQ(Call<RollGashaponResult>("/p/store/roll", R"({"packId":"1","isBigPack":true})").Data.Outcomes.size(),
              10u);

    // Goes through the quests in the order of the tables, leaving out other categories and those
    // won during the lessons. The level is read anew for each, because the wins before it must
    // have raised it far enough.
    for (const auto& [id, quest] : data.Quests) {
        const ChapterData& chapter = data.Chapters.At(quest.Chapter);
        const PlayerState now = State();
        if (chapter.Category != ChapterCategory::Main || now.MyQuests.Contains(id)) continue;
        ASSERT_GE(now.Level, quest.RequireLevel) << id;
        Win(id);
    }
    EXPECT_EQ(State().MyQuests.At("1037").WinCount, 1);
}

// One who thinks before so many of a hundred turns, and takes any stones in the others. He plays with Tansy, Latch and
// Sula, asks no helpers, and spends on the three whatever comes.
struct Somebody : StoryTest {
    Engine::Random random{7};
    // Declared before the battle, as is the random source, because members are built in order of
    // declaration and the battle is built from both.
    BattleModel::BattleContent battles{"content"};
    BattleModel::HeadlessBattle battle{battles, random};

    struct Fight {
        std::string name;
        // The least share of full health that the player's heroes start with: 0 leaves wounds as
        // they are, 1 heals them wholly.
        float recovers = 0;  // before it
    };
    // The fights of each quest, in their order. Where the road forks, somebody takes the last way.
    static std::map<std::string, std::vector<Fight>> Fights() {
        std::map<std::string, std::vector<Fight>> fights;
        for (const auto& file : std::filesystem::directory_iterator("content/story")) {
            if (file.path().extension() != ".json" || file.path().stem() == "things") continue;
            const Json chapter = Json::Parse(Engine::Files::Read(file.path().string()));
            for (const Json& quest : chapter["quests"].Items()) {
                std::vector<Fight>& its = fights[quest["id"].Text()];
                // The first fight of a quest starts at full health. Taking the value for a fight
                // sets it back to 0, so a later "recover" helps only the next fight.
                float recovers = 1;
                // Levels are visited once, in file order, and those not named by the way are
                // passed over. A "next" replaces the way at once, but the rest of the current road
                // still counts, so the last one named wins.
                std::string way = quest["levels"].Items().front()["id"].Text();
                for (const Json& level : quest["levels"].Items()) {
                    if (level["id"].Text() != way) continue;
                    for (const Json& point : level["road"].Items()) {
                        for (const Json& event : point["events"].Items()) {
                            if (const Json* const next = event.Find("next")) way = next->Text();
                            if (const Json* const share = event.Find("recover"))
                                recovers = Engine::FromJson<float>(*share);
                            if (const Json* const name = event.Find("fight")) {
                                its.push_back({name->Text(), std::exchange(recovers, 0.0f)});
                            }
                        }
                    }
                }
            }
        }
        return fights;
    }

    void Spend() {
        // Repeats until a whole round changes nothing. Each hero gains at most one level a round,
        // so the three share the Soul instead of the first taking it all.
        for (bool hasGrown = true; hasGrown;) {
            hasGrown = false;
            for (const char* id : {"17", "18", "10"}) {
                const Json wish(Json::Object{{"heroId", id}});
                // An empty answer means that the rank-up was carried out, not merely allowed. The
                // state is read after it, so the level-up reckons with what is left.
                if (Hero(id).Rank < 5 && Refused("/p/hero/rankup", wish.ToText()).empty()) hasGrown = true;
                const PlayerState now = State();
                const int next = now.MyHeroes.At(id)->Level + 1;
                if (next > now.Level || Missing(id, next) > now.Soul) continue;
                LevelUp(id, Missing(id, next));
                hasGrown = true;
            }
        }
    }

    // Wounds stay from one fight to the next.
    bool Fights(const std::vector<Fight>& fights, int level, int thinks) {
        std::map<std::string, float> health;
        const std::map<std::string, std::string> own{{"h0001", "17"}, {"h0002", "18"}, {"h0003", "10"}};
        const PlayerState state = State();
        for (const Fight& fight : fights) {
            BattleModel::BattleFile setup = battles.ReadBattle("content/battles/" + fight.name + ".json");
            for (auto* side : {&setup.Waves.front(), &setup.Summons}) {
                // Level 1 leaves the enemies as written, and level 5 adds four to each.
                for (BattleModel::EnemyEntry& enemy : *side) enemy.Level += level - 1;
            }
            battle.Start(setup);
            for (const auto& each : battle.Data().Friends) {
                const std::string id = each->AssetId();
                const auto hero = own.find(id);
                // Guests have no entry in the player's state, so they grow by the ratio once for
                // each level above the first.
                const float grown = std::pow(BattleModel::BattleCharacter::LEVEL_RATIO, static_cast<float>(level - 1));
                const auto guest = [&](int value) { return static_cast<int>(static_cast<float>(value) * grown); };
                BattleModel::BattleHeroData values(id, guest(each->FullPower()), guest(each->MaxHp()),
                                                   guest(each->MaxArmor()), each->TotalReviveCount(),
                                                   each->StoneType());
                float& share = health.try_emplace(id, 1.0f).first->second;
                // Recovery only lifts: with 0.5, a hero at 0.3 starts at 0.5 and one at 0.8 stays
                // there.
                share = std::max(share, fight.recovers);
                if (hero != own.end()) {
                    const HeroEntity& mine = *state.MyHeroes.At(hero->second);
                    const HeroData& design = data.Heroes.At(hero->second);
                    values.Atk = design.GetHeroAtk(mine);
                    values.Hp = design.GetHeroHp(mine);
                    values.Armor = design.GetHeroArmor(mine);
                }
                // Only the player's own heroes carry their wounds; a guest starts each fight in
                // full health.
                dynamic_cast<BattleModel::BattleCharacter&>(*each).Init(values, 1, hero == own.end() ? 1 : share, 0);
            }
            // A fight undecided after 300 turns ends here and counts as not won, so two sides that
            // cannot beat each other do not hang the test.
            for (int turns = 0; battle.Advance() && turns < 300; ++turns) {
                random.Range(0, 100) < thinks ? battle.EraseBest() : battle.EraseAny();
            }
            if (battle.Result() != BattleModel::HeadlessBattle::Outcome::Won) return false;
            for (const auto& each : battle.Data().Friends) {
                // Whoever sits at the end gets up with little.
                health[each->AssetId()] =
                    std::max(0.1f, static_cast<float>(each->Hp()) / static_cast<float>(each->MaxHp()));
            }
        }
        return true;
    }
};

}  // namespace

// Whoever loses plays what he has won once more, and comes back with what it has brought.
TEST_F(Somebody, IsStoppedByNoFightForLong) {
    const auto fights = Fights();
    const Json quests = Json::Parse(Engine::Files::Read("content/server/quests.json"));
    // What a quest drops is luck, which whoever never thinks needs most.
    constexpr std::tuple<const char*, int, int> kKinds[] = {
        {"careless", 0, 40}, {"ordinary", 50, 15}, {"careful", 100, 15}};
    for (const auto& [kind, thinks, mostLosses] : kKinds) {
        // A new guest for each kind, so that none profits from what another has earned.
        LogIn(Result(AccountClient()->GuestRegister()).AuthCode);
        std::string last;
        for (const auto& [id, quest] : data.Quests) {
            const ChapterCategory category = data.Chapters.At(quest.Chapter).Category;
            if (category != ChapterCategory::Main && category != ChapterCategory::Tutorial) continue;
            const int level = Engine::FromJson<int>(quests[id]["recommended"]);
            int losses = 0;
            // A win ends the loop before the loss is counted. With 15 allowed, the sixteenth loss
            // ends it too and leaves losses at 16, which the check below reports; the story then
            // goes on regardless.
            while (!Fights(fights.at(id), level, thinks) && ++losses <= mostLosses) {
                // Before the first win there is nothing to repeat, so only the spending is tried.
                if (!last.empty()) Win(last);
                Spend();
            }
            EXPECT_LE(losses, mostLosses) << "somebody " << kind << " in " << id;
            Win(last = id);
            Spend();
        }
    }
}
