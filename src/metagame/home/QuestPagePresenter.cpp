#include "metagame/home/QuestPagePresenter.h"

#include <algorithm>

#include "async/executors/Executor.h"
#include "metagame/heroes/FightArrangementPresenter.h"
#include "metagame/home/QuestPagePanel.h"
#include "net/backend/IBackendUser.h"
#include "net/http/RequestError.h"

namespace Tavrin::Omber::GUI {

using Gyre::Intent;
using Gyre::IntentTool::End;
using Tessel::IReturn;
using Tessel::Routine;

namespace {

constexpr const char* kHeroInformation = "HeroInformationPanel";

// Lets the player wait for the list.
class QuestListHost final : public IQuestListHost {
public:
    explicit QuestListHost(const PageServices& services) : _services(services) {}

    Tessel::MonadPtr<Answer> GetChapterQuests(const std::string& chapterId) override {
        return _services.user.GetChapterQuests(chapterId);
    }
    void ShowLoading(bool isLoading) override {
        const auto& overlay = _services.sending.overlay;
        if (overlay) isLoading ? overlay->Show() : overlay->Hide();
    }
    Routine ShowError(Engine::ErrorPtr error) override {
        HasShownError = true;
        return WarningViewExtension::Show(*_services.sending.warning, error);
    }

    bool HasShownError = false;

private:
    const PageServices& _services;
};

}  // namespace

QuestPagePresenter::QuestPagePresenter(IQuestPageView& view, const QuestPageParts& parts)
    : _parts(parts), _services(parts.services), _view(view) {
    _view.OnSelectQuest.Connect(_connections, [this](int idx) { SelectQuest(idx); });
    _view.OnClickQuest.Connect(_connections, [this](int idx) { ClickQuest(idx); });
    _view.OnAskAgain.Connect(_connections, [this] { _queue.TryRun([this] { return ShowChapter(); }); });
}

// What is pressed during the entrance doesn't count.
Routine QuestPagePresenter::Run(std::string fromTag, IReturn<Intent>& ret) {
    _leaveIntent = _parts.backIntent;
    _leaveTag.clear();
    _services.audio.PlayMusic(Music());
    _queue.Open();
    co_yield Enter(fromTag);
    if (fromTag == kHeroInformation && _parts.levels.GameplayArgs.Quest) {
        _queue.Enqueue([this] { return ArrangeTeam(); });
    } else {
        _parts.levels.GameplayArgs.Quest = nullptr;
    }
    co_yield _queue.Serve();
    OnLeave();
    co_yield _view.Leave(_leaveTag);
    ret.Accept(_leaveIntent);
}

void QuestPagePresenter::LeaveTo(const Intent& next, std::string tag) {
    _leaveIntent = next;
    _leaveTag = std::move(tag);
    _queue.Interrupt();
}

void QuestPagePresenter::LeaveBack() { LeaveTo(_parts.backIntent, "TopMenuPanel"); }

// ---- The quests ----------------------------------------------------------------------------------------------------

Routine QuestPagePresenter::EnterViewAndLoad(std::string fromTag) {
    Tessel::Executor both;
    both.Add(LoadQuests());
    both.Add(_view.Enter(fromTag));
    co_yield both.Join();
}

// Without a list the wheel is empty: the player has read why, and may ask again, unless he has to log in first.
Routine QuestPagePresenter::LoadQuests() {
    QuestListHost host(_services);
    const auto list = Selector().GetQuestListFromServer(host);
    co_yield list->Do();
    if (list->Error() && !host.HasShownError) co_yield host.ShowError(list->Error());
    if (list->Error()) {
        SetQuests({});
        _view.DisplayNoAnswer();
        if (Net::IsSessionOver(*list->Error())) LeaveTo(End(), {});
    } else {
        SetQuests(list->Result());
    }
}

void QuestPagePresenter::SetQuests(LevelSelectorLogic::QuestList quests) {
    _quests = std::move(quests);
    std::vector<QuestListElementViewData> elements;
    for (const auto& quest : _quests) elements.push_back(ElementOf(*quest));
    _view.UpdateQuests(elements);
    ShowPlaces();
    if (!_quests.empty()) _view.DisplayQuest(IndexToShow());
}

QuestListElementViewData QuestPagePresenter::ElementOf(const QuestInfo& quest) const {
    const IPlayer& player = _services.user.Player();
    switch (QuestViewData::GetDisplayItemType(quest, player)) {
        case DisplayItemType::FullItem: return FullItemQuestViewData(quest, player, _services.data.Items);
        case DisplayItemType::NoneItem: return QuestViewData(quest, player);
        default: break;
    }
    throw Engine::Exception("Unknown DisplayDropItemType " + Engine::NameOf(quest.DisplayItemType));
}

// The one that was chosen last, or else the first; or the one behind it, once it is won and that one isn't.
int QuestPagePresenter::IndexToShow() const {
    const auto hasWon = [&log = _services.user.Player().MyQuests()](const QuestInfo& quest) {
        const QuestEntity* const entity = log.Find(quest.Id);
        return entity && entity->WinCount > 0;
    };
    const auto last = std::ranges::find(_quests, Selector().QuestSelectionCache(), &QuestInfo::Id);
    const std::size_t index = last == _quests.end() ? 0 : static_cast<std::size_t>(last - _quests.begin());
    const bool isNext = index + 1 < _quests.size() && hasWon(*_quests[index]) && !hasWon(*_quests[index + 1]);
    return static_cast<int>(isNext ? index + 1 : index);
}

void QuestPagePresenter::SwitchChapter(void (LevelSelectorLogic::*step)(bool)) {
    _queue.TryRun([this, step] {
        (Selector().*step)(false);
        return ShowChapter();
    });
}

void QuestPagePresenter::SelectQuest(int idx) {
    if (idx < 0 || static_cast<std::size_t>(idx) >= _quests.size()) return;
    const QuestInfo& quest = *_quests[static_cast<std::size_t>(idx)];
    OnSelect(quest);
    Selector().SetQuestSelectionCache(quest.Id);
}

void QuestPagePresenter::FocusQuest(const std::string& questId) {
    const auto quest = std::ranges::find(_quests, questId, &QuestInfo::Id);
    if (quest == _quests.end()) return;
    const int idx = static_cast<int>(quest - _quests.begin());
    _view.DisplayQuest(idx);
    OnFocus(idx);
}

void QuestPagePresenter::SetIsLockingQuestList(bool isLocking) { _view.SetIsBlockingCircularScrollDraging(isLocking); }

// ---- Into a quest --------------------------------------------------------------------------------------------------

void QuestPagePresenter::ClickQuest(int idx) {
    if (idx < 0 || static_cast<std::size_t>(idx) >= _quests.size()) return;
    _queue.TryRun([this, quest = _quests[static_cast<std::size_t>(idx)]] { return EnterQuest(quest); });
}

Routine QuestPagePresenter::EnterQuest(std::shared_ptr<const QuestInfo> quest) {
    if (Selector().IsChapterReachDailyLimit()) {  // another day may have begun since the server has counted
        const std::string chapter = Selector().CurrentChapter()->Id;
        const auto refresh = _parts.refreshChapterList();
        co_yield refresh->Do();
        if (refresh->Error()) {
            if (Net::IsSessionOver(*refresh->Error())) LeaveTo(End(), {});
            co_return;
        }
        if (!_parts.levels.FindChapterById(chapter)) {
            co_yield Warn("Error/CLOSED_QUEST_ID");
            co_return LeaveBack();
        }
        DisplayLimits();
    }
    if (Selector().IsChapterReachDailyLimit()) {
        co_yield Warn("Error/REACH_QUEST_DAILY_LIMIT");
    } else if (!_services.user.Player().IsQuestAccesible(*quest)) {
        co_yield Warn("Error/ENTER_QUEST_ERROR");
    } else {
        _parts.levels.GameplayArgs.Quest = quest;
        co_yield ArrangeTeam();
    }
}

Routine QuestPagePresenter::Warn(std::string key) {
    co_yield WarningViewExtension::Show(*_services.sending.warning, key);
}

Routine QuestPagePresenter::ArrangeTeam() {
    OnLeaveStarted.Raise();
    _view.SetIsBlockingCircularScrollDraging(true);
    const auto arranged = Tessel::Monad::Do<FightArrangementResult>(_parts.arrangeTeam);
    co_yield arranged->Do();
    _view.SetIsBlockingCircularScrollDraging(false);
    OnArranged();

    using enum FightArrangementResult::StatusFlag;
    if (Net::IsClosedQuestError(arranged->Error())) {
        const auto refresh = _parts.refreshChapterList();
        co_yield refresh->Do();
        LeaveBack();
    } else if (arranged->Error() || arranged->Result().Status == Fight) {
        LeaveTo(End(), {});
    } else if (arranged->Result().Status == HeroInformation) {
        LeaveTo(_parts.heroInformationIntent(), kHeroInformation);
    }
}

}  // namespace Tavrin::Omber::GUI
