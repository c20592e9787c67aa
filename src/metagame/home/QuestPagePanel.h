#pragma once

#include <string>
#include <vector>

#include "metagame/heroes/FightArrangementPagePanel.h"
#include "metagame/home/CircularScrollingPanel.h"
#include "ui/shell/ScreenPanel.h"

namespace Engine {
class Button;
}

namespace Tavrin::Omber::GUI {

class IFunctionalView;

// The quests of a chapter, as their presenter sees them. Numbers are places in the list.
class IQuestPageView {
public:
    virtual ~IQuestPageView() = default;
    virtual Tessel::Routine Enter(std::string tag) = 0;
    virtual Tessel::Routine Leave(std::string tag) = 0;

    virtual void UpdateQuests(const std::vector<QuestListElementViewData>& quests) = 0;
    // There is no list, and the player may ask for it again.
    virtual void DisplayNoAnswer() = 0;
    // Brings one to the middle.
    virtual void DisplayQuest(int idx) = 0;
    virtual void SetIsBlockingCircularScrollDraging(bool isBlocking) = 0;

    Engine::Signal<> OnBack, OnAskAgain;
    Engine::Signal<int> OnSelectQuest, OnClickQuest;  // came to the middle; is to be played
};

// Base of the pages with a wheel of quests.
class QuestPagePanel : public ScreenPanel,
                       public virtual IQuestPageView,
                       public IFightArrangementViewCallback,
                       public IQuestPanelCallBack {
public:
    void Fields(Engine::FieldVisitor& v) override;
    void Initialize(const PageServices& services) override;
    // Its ball enters the quest in the middle. It outlives the panel.
    void SetFunctionalView(IFunctionalView& functionalView);

    void UpdateQuests(const std::vector<QuestListElementViewData>& quests) override;
    void DisplayNoAnswer() override;
    void DisplayQuest(int idx) override;
    void SetIsBlockingCircularScrollDraging(bool isBlocking) override;

    // Until EnableAllQuest() no other can be touched.
    void EnableSpecificQuestOnly(int idx);
    void EnableAllQuest();

    void OnSelectedQuestChanged(int idx) override;
    void OnEnterQuest() override;

    void CoverByFightArrangement() override { SetShown(false); }
    void RevealByFightArrangement() override { SetShown(true); }

protected:
    virtual void SetShown(bool isShown);

    Engine::Ref<CircularScrollingPanel> _circularScrollingPanel;
    Engine::Ref<ItemInfo> _itemInfo;
    Engine::Ref<Engine::SceneObject> _empty;  // says that there are none
    Engine::Ref<Engine::Button> _askAgain;

private:
    bool _isShown = true;
    int _currentQuestIdx = 0;
};

}  // namespace Tavrin::Omber::GUI
