#pragma once

#include "metagame/home/QuestPagePresenter.h"

namespace Tavrin::Omber::GUI {

class IRegionQuestView;

// The chapters of the story, and of regions, on the map.
class RegionQuestPresenter final : public QuestPagePresenter {
public:
    // Both outlive it.
    RegionQuestPresenter(IRegionQuestView& view, const QuestPageParts& parts);

private:
    Common::Audio::PresetMusicPlayingArgs Music() const override;
    Tessel::Routine Enter(std::string fromTag) override;
    Tessel::Routine ShowChapter() override;
    void ShowPlaces() override;
    void OnSelect(const QuestInfo& quest) override;
    void OnFocus(int idx) override;
    void OnArranged() override;
    void OnLeave() override { OnLeaveStarted.Raise(); }

    void DisplayTitle();
    // A road that has opened since the player was last here.
    Tessel::Routine ShowNewChapters();

    IRegionQuestView& _view;
};

}  // namespace Tavrin::Omber::GUI
