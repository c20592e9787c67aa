#pragma once

#include "metagame/home/QuestPagePresenter.h"

namespace Tavrin::Omber {
class PointEventInfo;
}

namespace Tavrin::Omber::GUI {

class IChallengeQuestView;
class IPointEventPresenter;

// Chapters that are open for a time, with what is given for the things found in them.
class ChallengeQuestPresenter final : public QuestPagePresenter {
public:
    // All outlive it.
    ChallengeQuestPresenter(IChallengeQuestView& view, const QuestPageParts& parts,
                            IPointEventPresenter& pointEventPresenter, const PointEventInfo& pointEventInfo);

private:
    Common::Audio::PresetMusicPlayingArgs Music() const override;
    Tessel::Routine Enter(std::string fromTag) override;
    Tessel::Routine ShowChapter() override;
    QuestListElementViewData ElementOf(const QuestInfo& quest) const override;
    void DisplayLimits() override;

    void RefreshPointEvent();
    Tessel::Routine DisplayCover();
    Tessel::Routine ShowPointEvents();

    IChallengeQuestView& _view;
    IPointEventPresenter& _pointEventPresenter;
    const PointEventInfo& _pointEventInfo;
};

}  // namespace Tavrin::Omber::GUI
