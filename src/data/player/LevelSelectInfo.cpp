/*
 * Keeps the lists of chapters by category, the one chapter that is current, and the marks on
 * chapters that are new. RefreshChapterList comes first: it fills the cache, updates the marks in
 * local storage and then lets the selector pick a chapter. From there on, a change of chapter goes
 * through Select, which also saves the choice for its category. The selector has no lists of its
 * own and works on the category, cache and storage of its owner. Once a chapter's quests have
 * arrived, GetQuestListFromServer takes its mark away.
 */
#include "data/player/LevelSelectInfo.h"

#include <algorithm>

#include "data/backend/QuestCalls.h"
#include "net/http/RequestError.h"

namespace Tavrin::Omber {
namespace {

using Ids = LevelSelectInfo::Ids;

bool Contains(const Ids& ids, std::string_view id) { return std::ranges::find(ids, id) != ids.end(); }

// Serves as the projection for Find, so each listed chapter needs a Data that isn't null.
const std::string& IdOf(const ChapterInfo& chapter) { return chapter.Data->Id; }

auto Find(const std::vector<ChapterInfo>& chapters, std::string_view id) {
    return std::ranges::find(chapters, id, IdOf);
}

}  // namespace

// ---- Selector ------------------------------------------------------------------------------------------------------

void LevelSelectorLogic::Select(const ChapterInfo& chapter) {
    _current = chapter;
    // Saved under the category that is set at this moment, so a caller that switches the category
    // has to do it before.
    _data._localStorage.SaveSelectedChapter(_data._chapterCategory, chapter.Data->Id);
}

void LevelSelectorLogic::ChangeCategory(ChapterCategory category) {
    _data._chapterCategory = category;
    SetToCachedChapter();
}

void LevelSelectorLogic::SetToCachedChapter() {
    const auto& chapters = _data.GetChapterList(_data._chapterCategory);
    // With nothing listed, the current chapter stays what it was, and front() isn't called on an
    // empty list.
    if (chapters.empty()) return;
    const auto cached = Find(chapters, _data._localStorage.LoadSelectedChapter(_data._chapterCategory));
    // Select saves again, so an id that is no longer listed gives way to that of the first
    // chapter.
    Select(cached == chapters.end() ? chapters.front() : *cached);
}

void LevelSelectorLogic::SetToFirstChapter() {
    const auto& chapters = _data.GetChapterList(_data._chapterCategory);
    if (!chapters.empty()) Select(chapters.front());
}

bool LevelSelectorLogic::SetToChapterIfExist(const std::string& chapterId) {
    for (const auto& [category, chapters] : _data._chapterListCache) {
        const auto chapter = Find(chapters, chapterId);
        if (chapter == chapters.end()) continue;
        // Has to come before Select, or the choice would be saved under the category that was
        // left.
        _data._chapterCategory = category;
        Select(*chapter);
        return true;
    }
    return false;
}

void LevelSelectorLogic::Step(int direction, bool includeLocked) {
    const auto& chapters = _data.GetChapterList(_data._chapterCategory);
    const int count = static_cast<int>(chapters.size());
    const auto current = _current.Data ? Find(chapters, _current.Data->Id) : chapters.end();
    // A current chapter that is missing from the list counts as position 0.
    const int at = current == chapters.end() ? 0 : static_cast<int>(current - chapters.begin());
    for (int i = 1; i < count; ++i) {
        // Adding count keeps the sum positive before the remainder is taken. With 4 chapters,
        // going back from position 0 gives (0 - 1 + 4) % 4 = 3. As i stays below count, a round
        // visits each other chapter once and leaves the selection alone if all of them are locked.
        const ChapterInfo& chapter = chapters[static_cast<std::size_t>((at + i * direction + count) % count)];
        if (chapter.Data->IsLock && !includeLocked) continue;
        Select(chapter);
        return;
    }
}

bool LevelSelectorLogic::HasMultipleChapter(bool includeLocked) const {
    return std::ranges::count_if(_data.GetChapterList(_data._chapterCategory), [&](const ChapterInfo& chapter) {
               return includeLocked || !chapter.Data->IsLock;
           }) > 1;
}

bool LevelSelectorLogic::IsChapterReachDailyLimit() const {
    // A negative DailyCount means that the limit is never reached.
    return _current.Data && _current.Data->DailyCount >= 0 && _current.RemainCount() <= 0;
}

std::string LevelSelectorLogic::QuestSelectionCache() const {
    // Held in memory only, unlike the chosen chapter, which goes to local storage.
    const std::string* quest = _current.Data ? _lastQuest.Find(_current.Data->Id) : nullptr;
    return quest ? *quest : "";
}

void LevelSelectorLogic::SetQuestSelectionCache(const std::string& questId) {
    if (_current.Data && !_current.Data->Id.empty()) _lastQuest.Set(_current.Data->Id, questId);
}

Tessel::MonadPtr<LevelSelectorLogic::QuestList> LevelSelectorLogic::GetQuestListFromServer(IQuestListHost& host) {
    return Tessel::Monad::Do<QuestList>([this, &host](Tessel::IReturn<QuestList>& job) -> Tessel::Routine {
        if (!_current.Data) {
            job.Fail(Engine::MakeError("there is no chapter whose quests could be listed"));
            co_return;
        }
        while (true) {
            // Both are copied before the first wait, since the selection may change until the
            // answer is there. The mark is then taken from the chapter that was asked for. A retry
            // reads them anew and so asks for the chapter that is current by then.
            const std::string chapterId = _current.Data->Id;
            const ChapterCategory category = _data._chapterCategory;
            const auto request = host.GetChapterQuests(chapterId);
            {
                // The destructor hides the loading display at the end of this block, before an
                // error is shown, and also if the job is destroyed while it waits.
                struct Loading {
                    IQuestListHost& host;
                    explicit Loading(IQuestListHost& host) : host(host) { host.ShowLoading(true); }
                    ~Loading() { host.ShowLoading(false); }
                } loading(host);
                co_yield request->Do();
            }
            if (!request->Error()) {
                const IQuestListHost::Answer& answer = request->Result();
                _data.RemoveFromTipChapters(category, chapterId);
                _secondsToRefreshReward = answer.Meta.SecondsToNextRefresh;
                job.Accept(answer.Data.QuestInfos);
                co_return;
            }
            co_yield host.ShowError(request->Error());
            // The player has seen the error in either case. Only a network error leads back to the
            // request; another one ends the job.
            if (!Net::IsNetworkError(request->Error())) {
                job.Fail(request->Error());
                co_return;
            }
        }
    });
}

// ---- Lists ---------------------------------------------------------------------------------------------------------

void LevelSelectInfo::RefreshChapterList(const std::vector<Backend::EventData>& events, const QuestLog& quests) {
    _chapterListCache = _factory.GenerateChapterList(quests, events);
    // The marks compare the new lists with what storage remembers of the old ones, so the cache
    // has to be filled by now.
    for (const auto& [category, chapters] : _chapterListCache) RefreshTips(category, chapters);
    _selector.SetToCachedChapter();
}

// A chapter is new when it wasn't listed the last time. On a device that has never seen any, none is.
void LevelSelectInfo::RefreshTips(ChapterCategory category, const std::vector<ChapterInfo>& chapters) {
    Ids tips, listed;
    for (const std::string& tip : _localStorage.LoadTipChapters(category)) {
        // Old marks survive only for chapters that are still listed, and each only once.
        if (Find(chapters, tip) != chapters.end() && !Contains(tips, tip)) tips.push_back(tip);
    }
    // Has to be read before the new list is saved below, or no chapter would ever be new.
    const Ids lastSeen = _localStorage.LoadLastSeenChapters(category);
    for (const ChapterInfo& chapter : chapters) {
        const std::string& id = chapter.Data->Id;
        listed.push_back(id);
        // If a and b were seen last and a, b and c are listed now, c gets a mark. Next time c
        // counts as seen, but its mark stays in storage until RemoveFromTipChapters takes it.
        const bool isNew = !lastSeen.empty() && !chapter.Data->IsLock && !Contains(lastSeen, id);
        if (isNew && !Contains(tips, id)) tips.push_back(id);
    }
    _localStorage.SaveLastSeenChapter(category, listed);
    _localStorage.SaveTipChapters(category, tips);
}

const std::vector<ChapterInfo>& LevelSelectInfo::GetChapterList(ChapterCategory category) const {
    // Static, so that the reference returned for an unknown category stays valid. Other references
    // lead into the cache, and RefreshChapterList replaces what they show.
    static const std::vector<ChapterInfo> kNone;
    const auto* chapters = _chapterListCache.Find(category);
    return chapters ? *chapters : kNone;
}

const ChapterInfo* LevelSelectInfo::FindChapterById(std::string_view id) const {
    for (const auto& [category, chapters] : _chapterListCache) {
        const auto chapter = Find(chapters, id);
        // Points into the cache too, so it mustn't be kept across a refresh.
        if (chapter != chapters.end()) return &*chapter;
    }
    return nullptr;
}

Engine::OrderedMap<ChapterCategory, Ids> LevelSelectInfo::GetTipChapters() const {
    Engine::OrderedMap<ChapterCategory, Ids> result;
    for (const auto& [category, chapters] : _chapterListCache) {
        const Ids stored = _localStorage.LoadTipChapters(category);
        // Each cached category gets an entry, even when none of its chapters is marked. The ids
        // follow the order of the chapter list, not that of storage.
        Ids& tips = result.Add(category, {});
        for (const ChapterInfo& chapter : chapters) {
            if (Contains(stored, chapter.Data->Id)) tips.push_back(chapter.Data->Id);
        }
    }
    return result;
}

void LevelSelectInfo::RemoveFromTipChapters(ChapterCategory category, const std::string& chapterId) {
    Ids tips = _localStorage.LoadTipChapters(category);
    // One erase is enough, because RefreshTips stores no id twice.
    if (const auto tip = std::ranges::find(tips, chapterId); tip != tips.end()) tips.erase(tip);
    _localStorage.SaveTipChapters(category, tips);
}

}  // namespace Tavrin::Omber
