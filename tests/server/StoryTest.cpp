#include "data/backend/PlayerAnswers.h"
#include "data/backend/QuestAnswers.h"
#include "data/backend/StoreAnswers.h"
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

    void Win(const std::string& quest) {
        const Json wish(Json::Object{{"questId", quest}, {"party", Engine::ToJson(State().Parties.at(0))}});
        const std::string record = Call<EnterQuestResult>("/p/quest/enter", wish.ToText()).Data.BattleRecordID;
        const std::string proof =
            Engine::ToBase64(Engine::HmacSha256(StandIn::Keys(folder + "/state").BattleRecord(), record));
        const Json end(Json::Object{{"questId", quest}, {"battleRecordId", record}, {"h", proof}, {"result", 0}});
        Call<LeaveQuestData, LeaveQuestMeta>("/p/quest/leave", end.ToText());
    }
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
    LevelUp("17", State().Soul);  // even if nothing was kept
    Win("1002");
    const int next = Hero("17").Level + 1;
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

    for (const auto& [id, quest] : data.Quests) {
        const ChapterData& chapter = data.Chapters.At(quest.Chapter);
        const PlayerState now = State();
        if (chapter.Category != ChapterCategory::Main || now.MyQuests.Contains(id)) continue;
        ASSERT_GE(now.Level, quest.RequireLevel) << id;
        Win(id);
    }
    EXPECT_EQ(State().MyQuests.At("1037").WinCount, 1);
}

}  // namespace
