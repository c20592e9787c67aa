#include "metagame/home/RewardRow.h"

#include "data/design/AssetNameRule.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "ui/shell/ItemInfo.h"
#include "ui/shell/LevelProgress.h"

namespace Tavrin::Omber::GUI {

void RewardRow::Fields(Engine::FieldVisitor& v) {
    v("_rewardImage", _rewardImage.image);
    v("_rewardCount", _rewardCount);
    v("_progress", _progress);
    v("_progressBar", _progressBar);
    v("_rewardFX", _rewardFX);
    v("_itemButton", _itemButton);
}

void RewardRow::OnCreate() {
    _itemButton->OnPressEvent().Connect(Owned(), [this] { ShowItemInfo(); });
    _itemButton->OnReleaseEvent().Connect(Owned(), [this] {
        if (_itemInfo) _itemInfo->EndShow();
    });
}

void RewardRow::Initialize(ItemInfo& itemInfo) { _itemInfo = &itemInfo; }

void RewardRow::Display(Dunmore::IAssetSession& assetSession, const Reward& reward, bool canBeTaken) {
    _itemId = reward.itemId;
    _rewardImage.Show(assetSession, BrenvaleAssetType::ItemIconMid,
                      AssetNameRule::ItemIconKeyToMidIconKey(reward.iconKey));
    _rewardCount->SetText("x" + std::to_string(reward.count));
    _progress->SetText(std::to_string(reward.current) + "/" + std::to_string(reward.target));

    ShowPart(*_progressBar,
             reward.target > 0 ? static_cast<float>(reward.current) / static_cast<float>(reward.target) : 1);
    _rewardFX->SetActive(canBeTaken);
    _itemButton->SetEnabled(!canBeTaken);
    Get<Engine::Button>()->SetInteractable(canBeTaken);
}

void RewardRow::ShowItemInfo() {
    if (!_itemInfo) return;
    _itemInfo->ShowInfo("Item/item_name_" + _itemId, "Item/item_description_" + _itemId, *_itemButton->Object().Rect(),
                        {1, 0});
}

}  // namespace Tavrin::Omber::GUI
