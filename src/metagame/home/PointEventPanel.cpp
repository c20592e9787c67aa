#include "metagame/home/PointEventPanel.h"

#include "data/design/AssetNameRule.h"
#include "engine/text/LocalizedText.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "metagame/home/MissionRewardInformContent.h"
#include "ui/common/IAudioManagerPresenter.h"
#include "ui/shell/CommonDialogs.h"
#include "ui/shell/InformPanel.h"
#include "ui/shell/ItemInfo.h"
#include "ui/shell/LevelProgress.h"
#include "ui/shell/LongList.h"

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
    ShowPart(*_progressBar, itemMaxCount > 0 ? static_cast<float>(itemCount) / static_cast<float>(itemMaxCount) : 1);
}

void PointEventPanel::UpdateRewardList(std::vector<EventRewardViewData> rewards) {
    _rewards = std::move(rewards);
    _target->SetActive(!_rewards.empty());
    _empty->SetActive(_rewards.empty());
    _list->Show(_rewards.size(), [this](Engine::SceneObject& row, std::size_t index) {
        const EventRewardViewData& reward = _rewards[index];
        auto& element = *row.Get<ShowPointEventElement>();
        element.Initialize(*_itemInfo);
        element.SetupReward(Services().assets, reward);
        element.SetItemInfoEnabled(!reward.IsClaimable());
        auto& button = *row.Get<Engine::Button>();
        button.SetInteractable(reward.IsClaimable());
        button.Clicked.DisconnectAll();
        button.Clicked.Connect([this, id = reward.Id] { OnGetPointEventReward.Raise(id); });
    });
    _list->JumpToTop();
}

Tessel::Routine PointEventPanel::DisplayGetRewardContent(EventRewardViewData reward) {
    _rewardContent->SetContentName("Item/item_name_" + reward.RewardItemKey);
    _rewardContent->SetItemWithIconKey(Services().assets, reward.RewardFigureName, reward.RewardCount);
    InformPanel& notice = *Services().dialogs->informPanelMedium;
    notice.AddEvent([this] { Services().audio.PlayGameAudio("quest_receive"); });
    return notice.Show(_rewardContent, "Metagame/mail_got_button");
}

}  // namespace Tavrin::Omber::GUI
