#pragma once

#include <string>

#include "async/intents/Intent.h"
#include "data/player/LevelSelectInfo.h"
#include "engine/core/Referable.h"
#include "metagame/home/QuestViewData.h"
#include "ui/common/PresetMusicPlayingArgs.h"
#include "ui/shell/PageQueue.h"
#include "ui/shell/PageServices.h"
#include "ui/shell/TopMenuPresenter.h"

namespace Tavrin::Omber::GUI {

class IQuestPageView;
struct FightArrangementResult;

// What the pages of quests are made with. It outlives them.
struct QuestPageParts {
    const PageServices& services;
    LevelSelectInfo& levels;
    // Shows the team for the quest in GameplayArgs, and answers whether it goes.
    Tessel::RoutineFunction<Tessel::IReturn<FightArrangementResult>&> arrangeTeam;
    // Asks the server which chapters are open.
    std::function<Tessel::MonadPtr<Tessel::None>()> refreshChapterList;
    MakeHeroInformationIntent heroInformationIntent;
    Gyre::Intent backIntent;
};

// Base of the presenters of quests: the player turns the wheel, and sends a team into the quest in its middle.
class QuestPagePresenter : public Engine::Referable {
public:
    QuestPagePresenter(IQuestPageView& view, const QuestPageParts& parts);

    // A whole visit; the tag names the panel before it. Hands over what follows: the end when a quest is to be fought.
    Tessel::Routine Run(std::string fromTag, Tessel::IReturn<Gyre::Intent>& ret);

    // For lessons.
    void FocusQuest(const std::string& questId);
    void SetIsLockingQuestList(bool isLocking);
    Engine::Signal<> OnEnterEnded, OnLeaveStarted;

protected:
    virtual Common::Audio::PresetMusicPlayingArgs Music() const = 0;
    // Until the quests can be used.
    virtual Tessel::Routine Enter(std::string fromTag) = 0;
    // After the selector has gone to another chapter.
    virtual Tessel::Routine ShowChapter() = 0;
    virtual QuestListElementViewData ElementOf(const QuestInfo& quest) const;
    // The list has changed.
    virtual void ShowPlaces() {}
    // How often and how long the chapter is still open.
    virtual void DisplayLimits() {}
    virtual void OnSelect(const QuestInfo&) {}
    // No other quest can be chosen any more; until the team page has closed.
    virtual void OnFocus(int /*idx*/) {}
    virtual void OnArranged() {}
    virtual void OnLeave() {}

    // Both at once.
    Tessel::Routine EnterViewAndLoad(std::string fromTag);
    Tessel::Routine LoadQuests();
    void SwitchChapter(void (LevelSelectorLogic::*step)(bool));
    // To the page before it.
    void LeaveBack();

    LevelSelectorLogic& Selector() const { return _parts.levels.LevelSelector(); }

    const QuestPageParts& _parts;
    const PageServices& _services;
    LevelSelectorLogic::QuestList _quests;
    PageQueue _queue;
    Engine::Connections _connections;

private:
    void LeaveTo(const Gyre::Intent& next, std::string tag);
    void SetQuests(LevelSelectorLogic::QuestList quests);
    int IndexToShow() const;
    void SelectQuest(int idx);
    void ClickQuest(int idx);
    Tessel::Routine EnterQuest(std::shared_ptr<const QuestInfo> quest);
    Tessel::Routine Warn(std::string key);
    Tessel::Routine ArrangeTeam();

    IQuestPageView& _view;
    Gyre::Intent _leaveIntent;
    std::string _leaveTag;
};

}  // namespace Tavrin::Omber::GUI
