#include "metagame/home/RegionQuestPresenter.h"

#include "metagame/home/RegionQuestPagePanel.h"

namespace Tavrin::Omber::GUI {

using Tessel::Routine;

RegionQuestPresenter::RegionQuestPresenter(IRegionQuestView& view, const QuestPageParts& parts)
    : QuestPagePresenter(view, parts), _view(view) {
    _view.OnPrevRegion.Connect(_connections, [this] { SwitchChapter(&LevelSelectorLogic::PreviousChapter); });
    _view.OnNextRegion.Connect(_connections, [this] { SwitchChapter(&LevelSelectorLogic::NextChapter); });
    _view.OnBack.Connect(_connections, [this] {
        if (!_queue.IsOpen()) return;
        _queue.Enqueue([this]() -> Routine {
            LeaveBack();
            return {};
        });
    });
}

Common::Audio::PresetMusicPlayingArgs RegionQuestPresenter::Music() const {
    return Common::Audio::PresetMusicPlayingArgs::MapMusicPresetArgs();
}

Routine RegionQuestPresenter::Enter(std::string fromTag) {
    DisplayTitle();
    _view.DisplayQuestType(_parts.levels.Category());
    _view.SetIsBlockingCircularScrollDraging(true);
    co_yield EnterViewAndLoad(fromTag);
    if (_parts.levels.Category() == ChapterCategory::Main) co_yield ShowNewChapters();
    _view.SetIsBlockingCircularScrollDraging(false);
    OnEnterEnded.Raise();
}

Routine RegionQuestPresenter::ShowNewChapters() {
    constexpr auto kStory = ChapterCategory::Main;
    const auto all = _parts.levels.GetTipChapters();
    const LevelSelectInfo::Ids* const tips = all.Find(kStory);
    if (!tips || tips->empty()) co_return;
    co_yield _view.DisplayNewRegion();
    for (const std::string& id : *tips) _parts.levels.RemoveFromTipChapters(kStory, id);
}

Routine RegionQuestPresenter::ShowChapter() {
    co_yield LoadQuests();
    DisplayTitle();
}

void RegionQuestPresenter::DisplayTitle() {
    if (const ChapterData* const chapter = Selector().CurrentChapter())
        _view.DisplayTitle(chapter->Name, chapter->Title);
}

void RegionQuestPresenter::ShowPlaces() {
    std::vector<std::string> places;
    for (const auto& quest : _quests) places.push_back(quest->QuestPOI);
    _view.DisplayLocations(places);
}

void RegionQuestPresenter::OnSelect(const QuestInfo& quest) { _view.DisplayLocation(quest.QuestPOI); }
void RegionQuestPresenter::OnFocus(int idx) { _view.EnableSpecificQuestOnly(idx); }
void RegionQuestPresenter::OnArranged() { _view.EnableAllQuest(); }

}  // namespace Tavrin::Omber::GUI
