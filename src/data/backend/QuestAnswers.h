#pragma once

#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "data/backend/GuildAnswers.h"
#include "data/backend/PlayerTotals.h"
#include "data/design/ChapterData.h"
#include "data/player/DropItemChest.h"
#include "data/player/HeroForInspect.h"
#include "data/player/QuestEntity.h"
#include "data/player/QuestInfo.h"
#include "data/player/QuestResults.h"

namespace Tavrin::Omber::Quest {
class LevelInfo;
}

namespace Tavrin::Omber::Backend {

// A level inside an answer. Who asks for it is given a function that makes the level from its JSON.
struct GetLevelDataResult {
    std::string LevelJson;
    std::shared_ptr<Quest::LevelInfo> Info;  // not part of the answer: the asker sets it

    void Fields(Engine::FieldVisitor& v);
};

struct EnterQuestResult : GetLevelDataResult {
    std::string QuestId;
    std::string BattleRecordID;
    std::optional<QuestEntity> Quest;
    Omber::Team Team;
    std::vector<DropItemChest> DropItemChests;
    GuildAssistantsData GuildAssistant;

    void Fields(Engine::FieldVisitor& v);
    void OnRestored() { FillEmptyPlaces(Team); }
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

struct GetQuestData {
    std::vector<std::shared_ptr<const QuestInfo>> QuestInfos;

    void Fields(Engine::FieldVisitor& v) { v("questInfos", QuestInfos); }
    void OnRestored() { std::erase(QuestInfos, nullptr); }
};

struct GetQuestMeta {
    int SecondsToNextRefresh = 0;

    void Fields(Engine::FieldVisitor& v) { v("nextRefreshDuration", SecondsToNextRefresh); }
};

struct GetChaptersResult {
    std::vector<ChapterData> Chapters;

    void Fields(Engine::FieldVisitor& v) { v("chapters", Chapters); }
};

}  // namespace Tavrin::Omber::Backend
