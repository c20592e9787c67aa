#include "metagame/home/ChallengeQuestPresenter.h"

#include "async/executors/Executor.h"
#include "async/monads/Job.h"
#include "data/player/PointEventInfo.h"
#include "metagame/home/ChallengeQuestPagePanel.h"
#include "metagame/home/ChapterSelectorView.h"
#include "metagame/home/IPointEventPresenter.h"
#include "net/backend/IBackendUser.h"

namespace Tavrin::Omber::GUI {

using Tessel::Routine;

ChallengeQuestPresenter::ChallengeQuestPresenter(IChallengeQuestView& view, const QuestPageParts& parts,
                                                 IPointEventPresenter& pointEventPresenter,
                                                 const PointEventInfo& pointEventInfo)
    : QuestPagePresenter(view, parts),
      _view(view),
      _pointEventPresenter(pointEventPresenter),
      _pointEventInfo(pointEventInfo) {
    ChapterSelectorView& selector = _view.ChapterSelector();
    selector.PrevChapterEvent.Connect(_connections, [this] { SwitchChapter(&LevelSelectorLogic::PreviousChapter); });
    selector.NextChapterEvent.Connect(_connections, [this] { SwitchChapter(&LevelSelectorLogic::NextChapter); });
    _view.OnSelectPointEvent.Connect(_connections, [this] { _queue.TryRun([this] { return ShowPointEvents(); }); });
    _view.OnBack.Connect(_connections, [this] {
        if (_queue.IsReady()) LeaveBack();
    });
}

Common::Audio::PresetMusicPlayingArgs ChallengeQuestPresenter::Music() const {
    return Common::Audio::PresetMusicPlayingArgs::ChallengeMusicPresetArgs();
}

Routine ChallengeQuestPresenter::Enter(std::string fromTag) {
    RefreshPointEvent();
    const bool hasOthers = Selector().HasMultipleChapter(false);
    _view.ChapterSelector().DisplayIndicator(hasOthers, hasOthers);
    DisplayLimits();
    Tessel::Executor both;
    both.Add(DisplayCover());
    both.Add(EnterViewAndLoad(fromTag));
    co_yield both.Join();
    OnEnterEnded.Raise();
}

Routine ChallengeQuestPresenter::ShowChapter() {
    RefreshPointEvent();
    DisplayLimits();
    co_yield DisplayCover();
    co_yield LoadQuests();
}

Routine ChallengeQuestPresenter::DisplayCover() {
    const ChapterData* const chapter = Selector().CurrentChapter();
    if (chapter) co_yield _view.DisplayChapter(chapter->Name, chapter->Title, chapter->MainImage);
}

void ChallengeQuestPresenter::DisplayLimits() {
    const ChapterInfo& chapter = Selector().CurrentChapterInfo();
    if (!chapter.Data) return;
    _view.ChapterSelector().DisplayRemainCountAndTimer(chapter.RemainCount(), chapter.EndTime,
                                                       _services.user.ServerUtcNow());
}

QuestListElementViewData ChallengeQuestPresenter::ElementOf(const QuestInfo& quest) const {
    const QuestData* const data = _services.data.Quests.Find(quest.Id);
    if (!data || data->DropRule != QuestDropRule::DailyOnce) return QuestPagePresenter::ElementOf(quest);
    return DailyItemQuestViewData(quest, _services.user.Player(), Selector().SecondsToRefreshReward(),
                                  _services.data.Items, _services.user.ServerUtcNow());
}

// ---- What is given for things that are found -----------------------------------------------------------------------

void ChallengeQuestPresenter::RefreshPointEvent() {
    const ChapterData* const chapter = Selector().CurrentChapter();
    const bool isOpen = chapter && _pointEventInfo.IsRewardGroupOpen(chapter->RewardGroupId);
    isOpen ? _view.EnablePointEventButton() : _view.DisablePointEventButton();
    const bool hasReward = isOpen && _pointEventInfo.HasUntakenReward(chapter->RewardGroupId);
    hasReward ? _view.EnablePointEventTip() : _view.DisablePointEventTip();
}

Routine ChallengeQuestPresenter::ShowPointEvents() {
    const ChapterData* const chapter = Selector().CurrentChapter();
    if (!chapter) co_return;
    const Tessel::Job visit = Tessel::Step([this, group = chapter->RewardGroupId] {
        return _pointEventPresenter.Run(group, [this] { _view.DisablePointEventTip(); });
    });
    co_yield visit->Do();
    if (visit->Error()) LeaveBack();
}

}  // namespace Tavrin::Omber::GUI
