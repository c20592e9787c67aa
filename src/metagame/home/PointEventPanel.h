/*
 * Declares the page of event rewards twice: as an interface that the presenter works with, and as
 * the panel in the scene that implements it. Data goes in through the update methods and comes out
 * through two signals, so the panel needs no knowledge of the presenter. The routines of the
 * reward notices are awaited by the presenter, which thereby decides the order of notice, claim
 * and update.
 */
#pragma once

#include <string>
#include <vector>

#include "metagame/home/ClaimReward.h"
#include "metagame/home/ShowPointEventElement.h"
#include "ui/shell/ScreenPanel.h"

namespace Tavrin::Omber::GUI {

class LongList;
class MissionRewardInformContent;
class TreasurePopupPanelGenerator;

// The presenter updates the target and the rewards before it runs Enter, so an implementation must
// accept data while it isn't yet entered.
class IPointEventView : public IRewardView {
public:
    virtual Tessel::Routine Enter() = 0;
    virtual Tessel::Routine Leave() = 0;
    // What is to be found, and how many of it the player has, of all that count.
    virtual void UpdateTargetItem(const std::string& eventId, const std::string& itemId, const std::string& itemIconKey,
                                  int itemCount, int itemMaxCount) = 0;
    // In their order.
    virtual void UpdateRewardList(std::vector<EventRewardViewData> rewards) = 0;
    // Until the player has taken it.
    virtual Tessel::Routine DisplayGetRewardContent(EventRewardViewData reward) = 0;

    // The id is passed by reference and comes from the panel's _rewards, which the next update
    // replaces. A handler that starts work for later has to copy it.
    Engine::Signal<const std::string&> OnGetPointEventReward;
    Engine::Signal<> OnBack;
};

// What a chapter gives for the things that are found in it.
class PointEventPanel final : public ScreenPanel, public IPointEventView {
public:
    void Fields(Engine::FieldVisitor& v) override;
    static void Methods(Engine::MethodList& m) { m("OnBackButton", &PointEventPanel::OnBackButton); }
    void Initialize(const PageServices& services) override;

    Tessel::Routine Enter() override {
        // Raises the same signal as OnBackButton, so that the presenter needs only one handler for
        // leaving.
        return EnterScreen([this] { OnBack.Raise(); });
    }
    Tessel::Routine Leave() override { return LeaveScreen(); }
    void UpdateTargetItem(const std::string& eventId, const std::string& itemId, const std::string& itemIconKey,
                          int itemCount, int itemMaxCount) override;
    void UpdateRewardList(std::vector<EventRewardViewData> rewards) override;
    Tessel::Routine DisplayGetRewardContent(EventRewardViewData reward) override;
    Tessel::Routine DisplayTreasureContent(ItemPack items) override;
    Tessel::Routine ShowLevelUp(int levelOriginal, int levelAfter) override;

    void OnBackButton() { OnBack.Raise(); }

private:
    ImageSlot _targetItemImage;
    Engine::Ref<Engine::LocalizedText> _targetItemName, _targetDescription;
    Engine::Ref<Engine::Label> _targetCount;
    // Shows the player's count as a share of the highest target.
    Engine::Ref<Engine::RectTransform> _progressBar;
    Engine::Ref<Engine::SceneObject> _target, _empty;  // one of them is seen
    Engine::Ref<LongList> _list;
    Engine::Ref<MissionRewardInformContent> _rewardContent;
    Engine::Ref<ItemInfo> _itemInfo;
    Engine::Ref<TreasurePopupPanelGenerator> _treasurePopupPanelGenerator;
    Engine::Ref<ShowLevelUpPanel> _levelUp;

    // In the order of the rows: a row's index is also its index here.
    std::vector<EventRewardViewData> _rewards;
};

}  // namespace Tavrin::Omber::GUI
