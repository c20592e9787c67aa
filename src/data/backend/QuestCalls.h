/*
 * Pairs the requests about levels, quests and chapters with their answers. A request struct holds
 * the parameters and lists them in Fields, while its static route gives the path and the type of
 * the answer, with a second type where the answer has a meta part. Answers list their members the
 * same way, and some have an OnRestored step that puts their lists in order after the members are
 * filled.
 */
#pragma once

#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "data/backend/Call.h"
#include "data/backend/GuildData.h"
#include "data/backend/PlayerTotals.h"
#include "data/design/ChapterData.h"
#include "data/player/DropItemChest.h"
#include "data/player/HeroForInspect.h"
#include "data/player/Party.h"
#include "data/player/QuestEntity.h"
#include "data/player/QuestInfo.h"
#include "data/player/QuestResults.h"

namespace Tavrin::Omber::Quest {
// The forward declaration is enough for the shared_ptr below; code that looks into the level needs
// the full class.
class LevelInfo;
}

namespace Tavrin::Omber::Backend {

// A level inside an answer. Who asks for it is given a function that makes the level from its JSON.
struct GetLevelDataResult {
    // The converter for this member gets a void pointer and casts it to std::string, so the type
    // can't change here alone.
    std::string LevelJson;
    std::shared_ptr<Quest::LevelInfo> Info;  // not part of the answer: the asker sets it

    void Fields(Engine::FieldVisitor& v);
};

struct GetLevelData {
    static constexpr Route<GetLevelDataResult> route = {"/p/level_data"};
    std::string levelId;
    void Fields(Engine::FieldVisitor& v) { v("levelId", levelId); }
};

// Fields is not virtual and hides the base's. Called through a GetLevelDataResult reference, it
// would visit the level alone.
struct EnterQuestResult : GetLevelDataResult {
    std::string QuestId;
    std::string BattleRecordID;
    std::optional<QuestEntity> Quest;
    // The type is qualified because the member takes the same name inside this struct.
    Omber::Team Team;
    std::vector<DropItemChest> DropItemChests;
    GuildAssistantsData GuildAssistant;

    void Fields(Engine::FieldVisitor& v);
    void OnRestored() { FillEmptyPlaces(Team); }
};

struct EnterQuest {
    static constexpr Route<EnterQuestResult> route = {"/p/quest/enter"};
    std::string questId;
    Party party;
    int partyIndex = 0;
    std::optional<GuildAssistantsData> guildAssistant;  // of which only the owner and the hero count
    void Fields(Engine::FieldVisitor& v) {
        v("questId", questId);
        v("party", party);
        v("partyIndex", partyIndex);
        v("guildAssistant", guildAssistant);
    }
};

struct LeaveQuestData : GemTotals {
    std::string QuestId;
    QuestReward Reward;
    int Soul = 0;
    int Coin = 0;
    int Ring = 0;
    int Exp = 0;
    int Level = 0;
    std::optional<std::vector<std::shared_ptr<const HeroEntity>>> Heroes;  // of the team; null for an empty place
    std::optional<ItemPack> Items;
    // Bytes of 0 or 1 once read. The converter casts the member to exactly this vector type, so
    // both have to change together. An entry belongs to the hero at the same index in Heroes,
    // which is why empty places there stay as null.
    std::vector<std::uint8_t> MyHeroFlags;  // whether each of the heroes is the player's own
    Omber::Team CurrentTeam;
    std::vector<int> UnlockRegions;
    std::optional<std::vector<QuestEntity>> UpdatedQuests;

    void Fields(Engine::FieldVisitor& v);
    void OnRestored() { FillEmptyPlaces(CurrentTeam); }
};

struct LeaveQuestMeta {
    LeaveQuestResult Result = LeaveQuestResult::QuestSuccess;
    std::vector<std::string> NewUnlockQuests;
    int NewUnlockRegion = 0;
    int DeltaGem = 0;    // what was gained
    HeroPack OldHeroes;  // as they were before

    void Fields(Engine::FieldVisitor& v);
};

struct LeaveQuest {
    // The first type is the answer's data, the second its meta part.
    static constexpr Route<LeaveQuestData, LeaveQuestMeta> route = {"/p/quest/leave"};
    std::string questId, battleRecordId;
    std::string h;  // proves the record
    // Starts as None, unlike the result in LeaveQuestMeta, which starts as QuestSuccess, so the
    // caller has to set it.
    LeaveQuestResult result = LeaveQuestResult::None;
    std::vector<int> chestPicks;
    QuestStatistic statistic;
    void Fields(Engine::FieldVisitor& v) {
        v("questId", questId);
        v("battleRecordId", battleRecordId);
        v("h", h);
        v("result", result);
        v("chestPicks", chestPicks);
        v("statistic", statistic);
    }
};

struct GetQuestData {
    std::vector<std::shared_ptr<const QuestInfo>> QuestInfos;

    void Fields(Engine::FieldVisitor& v) { v("questInfos", QuestInfos); }
    // Drops null entries, so [a, null, b] becomes [a, b] and later loops can dereference each
    // entry. The indexes may shift, so none should be kept from before this step.
    void OnRestored() { std::erase(QuestInfos, nullptr); }
};

struct GetQuestMeta {
    // The key says nextRefreshDuration: a length of time in seconds, not a point in time.
    int SecondsToNextRefresh = 0;

    void Fields(Engine::FieldVisitor& v) { v("nextRefreshDuration", SecondsToNextRefresh); }
};

struct GetChapterQuests {
    static constexpr Route<GetQuestData, GetQuestMeta> route = {"/p/chapter"};
    std::string chapterId;
    void Fields(Engine::FieldVisitor& v) { v("chapterId", chapterId); }
};

struct GetChaptersResult {
    std::vector<ChapterData> Chapters;

    void Fields(Engine::FieldVisitor& v) { v("chapters", Chapters); }
};

struct GetChapters {
    static constexpr Route<GetChaptersResult> route = {"/p/chapters"};
    // A request made without a category asks for All.
    ChapterCategory category = ChapterCategory::All;
    void Fields(Engine::FieldVisitor& v) { v("category", category); }
};

}  // namespace Tavrin::Omber::Backend
