#pragma once

#include <memory>
#include <string>
#include <vector>

#include "async/monads/Monad.h"
#include "data/backend/Call.h"
#include "data/design/ChapterListFactory.h"
#include "data/player/DropItemChest.h"
#include "data/player/HeroForInspect.h"
#include "data/player/LocalStorage.h"
#include "data/player/QuestInfo.h"

namespace Tavrin::Omber::Backend {
struct GetQuestData;
struct GetQuestMeta;
}  // namespace Tavrin::Omber::Backend
namespace Tavrin::Omber::Quest {
class LevelInfo;
}

namespace Tavrin::Omber {

// What the quest scene needs for the chosen quest.
struct GameplayArgs {
    std::string RecordId;  // of the battle, from the server
    std::shared_ptr<const QuestInfo> Quest;
    Omber::Team Team;  // the guild's assistant comes last
    std::shared_ptr<Quest::LevelInfo> LevelInfo;
    std::vector<DropItemChest> DropItemChests;
};

// Whoever asks the server for a chapter's quests, and shows the player that he has to wait, or what went wrong.
class IQuestListHost {
public:
    using Answer = Backend::APIResponse<Backend::GetQuestData, Backend::GetQuestMeta>;

    virtual ~IQuestListHost() = default;
    virtual Tessel::MonadPtr<Answer> GetChapterQuests(const std::string& chapterId) = 0;
    virtual void ShowLoading(bool isLoading) = 0;
    // Ends when the player has dismissed it.
    virtual Tessel::Routine ShowError(Engine::ErrorPtr error) = 0;
};

class LevelSelectInfo;

// Walks through the chapters of the current category. Each choice is remembered on the device.
class LevelSelectorLogic {
public:
    using QuestList = std::vector<std::shared_ptr<const QuestInfo>>;

    void ChangeCategory(ChapterCategory category);
    // To the one that was chosen last, or else to the first.
    void SetToCachedChapter();
    void SetToFirstChapter();
    // In whatever category it is; false when it isn't listed.
    bool SetToChapterIfExist(const std::string& chapterId);
    void NextChapter(bool includeLocked) { Step(1, includeLocked); }
    void PreviousChapter(bool includeLocked) { Step(-1, includeLocked); }
    bool HasMultipleChapter(bool includeLocked) const;

    // None before there are chapters to choose from.
    const ChapterData* CurrentChapter() const { return _current.Data; }
    const ChapterInfo& CurrentChapterInfo() const { return _current; }
    bool IsChapterReachDailyLimit() const;

    // The quests of the current chapter, which is new no longer. After each failure that the network is to blame for,
    // it asks again. The host outlives the job.
    Tessel::MonadPtr<QuestList> GetQuestListFromServer(IQuestListHost& host);
    int SecondsToRefreshReward() const { return _secondsToRefreshReward; }

    // The quest that was touched last in the current chapter; empty when there is none.
    std::string QuestSelectionCache() const;
    void SetQuestSelectionCache(const std::string& questId);

private:
    friend class LevelSelectInfo;
    explicit LevelSelectorLogic(LevelSelectInfo& data) : _data(data) {}

    void Select(const ChapterInfo& chapter);
    void Step(int direction, bool includeLocked);

    LevelSelectInfo& _data;
    Engine::OrderedMap<std::string, std::string> _lastQuest;  // by chapter
    ChapterInfo _current;
    int _secondsToRefreshReward = 0;
};

// All that a player decides before a fight: the category, the chapter, the quest, and whether it begins.
class LevelSelectInfo {
public:
    using ChapterTable = ChapterListFactory::ChapterTable;
    using Ids = std::vector<std::string>;

    LevelSelectInfo(const ChapterTable& chapterTable, IChapterLocalStorage& localStorage)
        : _factory(chapterTable), _localStorage(localStorage) {}
    LevelSelectInfo(const LevelSelectInfo&) = delete;
    LevelSelectInfo& operator=(const LevelSelectInfo&) = delete;

    LevelSelectorLogic& LevelSelector() { return _selector; }
    ChapterCategory Category() const { return _chapterCategory; }

    bool Fight = false;  // the metagame has ended in order to play a quest
    Omber::GameplayArgs GameplayArgs;

    void RefreshChapterList(const std::vector<Backend::EventData>& events, const QuestLog& quests);
    // Empty for a category that is never listed.
    const std::vector<ChapterInfo>& GetChapterList(ChapterCategory category) const;
    // None when it isn't listed.
    const ChapterInfo* FindChapterById(std::string_view id) const;

    // The chapters that are new to the player, by category.
    Engine::OrderedMap<ChapterCategory, Ids> GetTipChapters() const;
    void RemoveFromTipChapters(ChapterCategory category, const std::string& chapterId);

private:
    friend class LevelSelectorLogic;
    void RefreshTips(ChapterCategory category, const std::vector<ChapterInfo>& chapters);

    ChapterListFactory _factory;
    IChapterLocalStorage& _localStorage;
    LevelSelectorLogic _selector{*this};
    ChapterCategory _chapterCategory = ChapterCategory::Main;
    ChapterListFactory::ChapterLists _chapterListCache;
};

}  // namespace Tavrin::Omber
