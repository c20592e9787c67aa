/*
 * Draws the progress towards an event's target item and the list of rewards for it. The presenter
 * pushes both in; a press on a row only raises a signal with the reward's id, and the notices that
 * follow are delegated to the panel's parts. UpdateRewardList also decides whether the target or
 * the empty notice is seen.
 */
#include "metagame/home/PointEventPanel.h"

#include "data/design/AssetNameRule.h"
#include "engine/text/LocalizedText.h"
#include "engine/ui/Label.h"
#include "metagame/home/MissionRewardInformContent.h"
#include "ui/shell/ItemInfo.h"
#include "ui/shell/LevelProgress.h"
#include "ui/shell/LongList.h"
#include "ui/shell/TreasurePopupPanelGenerator.h"

namespace Tavrin::Omber::GUI {

void PointEventPanel::Fields(Engine::FieldVisitor& v) {
    UIPanel::Fields(v);
    v("_targetItemImage", _targetItemImage.image);
    v("_targetItemName", _targetItemName);
    v("_targetDescription", _targetDescription);
    v("_targetCount", _targetCount);
    v("_progressBar", _progressBar);
    v("_target", _target);
    v("_empty", _empty);
    v("_list", _list);
    v("_rewardContent", _rewardContent);
    v("_itemInfo", _itemInfo);
    v("_treasurePopupPanelGenerator", _treasurePopupPanelGenerator);
    v("_levelUp", _levelUp);
}

void PointEventPanel::Initialize(const PageServices& services) {
    PagePart::Initialize(services);
    _itemInfo->Initialize();
}

void PointEventPanel::UpdateTargetItem(const std::string& eventId, const std::string& itemId,
                                       const std::string& itemIconKey, int itemCount, int itemMaxCount) {
    _targetItemImage.Show(Services().assets, BrenvaleAssetType::ItemIconMid,
                          AssetNameRule::ItemIconKeyToMidIconKey(itemIconKey));
    _targetCount->SetText("x" + std::to_string(itemCount));
    _targetItemName->SetTerm("Item/item_name_" + itemId);
    _targetDescription->SetTerm("PointEvent/pointevent_description_" + eventId);
    // With 30 of 120 the bar shows 0.25. A maximum of zero would divide by zero, so the bar is
    // full then.
    ShowPart(*_progressBar, itemMaxCount > 0 ? static_cast<float>(itemCount) / static_cast<float>(itemMaxCount) : 1);
}

void PointEventPanel::UpdateRewardList(std::vector<EventRewardViewData> rewards) {
    _rewards = std::move(rewards);
    // Without rewards the target is hidden, which matters because the presenter then skips
    // UpdateTargetItem and old values would remain.
    _target->SetActive(!_rewards.empty());
    _empty->SetActive(_rewards.empty());
    // The callbacks look up _rewards by index when they are called, so the list has to be replaced
    // before Show, and never without it.
    _list->Show(
        _rewards.size(),
        [this](Engine::SceneObject& row, std::size_t index) {
            auto& element = *row.Get<ShowPointEventElement>();
            element.Initialize(*_itemInfo);
            element.SetupReward(Services().assets, _rewards[index]);
        },
        [this](std::size_t index) { OnGetPointEventReward.Raise(_rewards[index].Id); });
    // Each update scrolls back to the top, also the one after a claim.
    _list->JumpToTop();
}

Tessel::Routine PointEventPanel::DisplayGetRewardContent(EventRewardViewData reward) {
    // The notice is named after the item itself, while MissionPanel names it after the mission.
    return _rewardContent->ShowReward(Services(), "Item/item_name_" + reward.RewardItemKey, reward.RewardFigureName,
                                      reward.RewardCount);
}

Tessel::Routine PointEventPanel::DisplayTreasureContent(ItemPack items) {
    return _treasurePopupPanelGenerator->DisplayTreasureContent(std::move(items));
}

Tessel::Routine PointEventPanel::ShowLevelUp(int levelOriginal, int levelAfter) {
    return _levelUp->ShowLevelUp(levelOriginal, levelAfter);
}

}  // namespace Tavrin::Omber::GUI
