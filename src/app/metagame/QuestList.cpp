#include "app/metagame/QuestList.h"

#include "app/session/Job.h"
#include "data/player/LevelSelectInfo.h"
#include "engine/text/LocalizedText.h"
#include "metagame/heroes/FightArrangementPresenter.h"
#include "net/backend/IBackendUser.h"
#include "ui/common/IAudioManagerPresenter.h"
#include "ui/common/PresetMusicPlayingArgs.h"

namespace Tavrin::Omber {

using namespace Gyre;

void QuestRow::Fields(Engine::FieldVisitor& v) { v("_name", _name); }
void QuestRow::Show(const QuestInfo& quest) { _name->SetTerm("Quest Name/" + quest.Name); }

void QuestListPanel::Fields(Engine::FieldVisitor& v) {
    UIPanel::Fields(v);
    v("_row", _rows.sample);
    v("_list", _list);
}

void QuestListPanel::Show(const Quests& quests) {
    GUI::SyncRows(
        *_list, _rows, quests, [](QuestRow& row, const auto& quest) { row.Show(*quest); },
        [this](const auto& quest) { OnSelectQuest.Raise(quest); });
}

QuestListPresenter::QuestListPresenter(QuestListPanel& view, GUI::IFunctionalView& functionalView,
                                       const GUI::PageServices& services, LevelSelectInfo& levels,
                                       ArrangeTeam arrangeTeam, Ways ways)
    : _view(view), _services(services), _levels(levels), _arrangeTeam(std::move(arrangeTeam)), _ways(std::move(ways)) {
    _view.OnBack.Connect(_connections, [this] { LeaveTo(_ways.back); });
    _view.OnSelectQuest.Connect(_connections, [this](std::shared_ptr<const QuestInfo> quest) { Choose(quest); });
    functionalView.OnClick.Connect(_connections, [this] {
        if (!_quests.empty()) Choose(_quests.back());
    });
}

void QuestListPresenter::Choose(std::shared_ptr<const QuestInfo> quest) {
    _queue.TryRun([this, quest] { return EnterQuest(quest); });
}

Routine QuestListPresenter::Run(std::string fromTag, IReturn<Intent>& ret) {
    _queue.Open();
    _next = _ways.back;
    _quests.clear();
    _view.Show(_quests);
    _queue.Enqueue([this] { return LoadOrLeave(); });
    if (fromTag == "HeroInformationPanel") {
        _queue.Enqueue([this, quest = _levels.GameplayArgs.Quest] { return EnterQuest(quest); });
    }
    _services.audio.PlayMusic(Common::Audio::PresetMusicPlayingArgs::MapMusicPresetArgs());
    co_yield _view.Enter(fromTag);
    co_yield _queue.Serve();
    co_yield _view.Leave("TopMenuPanel");
    ret.Accept(_next);
}

void QuestListPresenter::LeaveTo(const Intent& next) {
    _next = next;
    _queue.Interrupt();
}

// Without a list there is nothing to do here: the player has read why, and opens it again.
Routine QuestListPresenter::LoadOrLeave() {
    const Job loading = Step([this] { return LoadQuests(); });
    co_yield loading->Do();
    if (loading->Error()) LeaveTo(_ways.back);
}

Routine QuestListPresenter::LoadQuests() {
    LevelSelectorLogic& chapters = _levels.LevelSelector();
    if (!chapters.CurrentChapter()) chapters.ChangeCategory(ChapterCategory::Main);
    if (!chapters.CurrentChapter()) chapters.SetToCachedChapter();
    if (!chapters.CurrentChapter()) co_return;
    const auto list = co_yield _services.Send(
        [this, id = chapters.CurrentChapter()->Id] { return _services.user.GetChapterQuests(id); });
    _quests = list.Data.QuestInfos;
    _view.Show(_quests);
}

Routine QuestListPresenter::EnterQuest(std::shared_ptr<const QuestInfo> quest) {
    static constexpr const char* kTeam = "FightArrangementPagePanel";
    _levels.GameplayArgs.Quest = quest;
    co_yield _view.Leave(kTeam);
    const auto arranged = Tessel::Monad::Do<GUI::FightArrangementResult>(_arrangeTeam);
    co_yield arranged->Do();
    using Status = GUI::FightArrangementResult::StatusFlag;
    const Status status = arranged->Error() ? Status::None : arranged->Result().Status;
    switch (status) {
        case Status::Fight: LeaveTo(IntentTool::End()); break;
        case Status::HeroInformation: LeaveTo(_ways.hero()); break;
        case Status::None: co_yield _view.Enter(kTeam);
    }
}

}  // namespace Tavrin::Omber
