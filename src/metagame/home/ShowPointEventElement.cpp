#include "metagame/home/ShowPointEventElement.h"

#include "engine/text/LocalizedText.h"

namespace Tavrin::Omber::GUI {

void ShowPointEventElement::Fields(Engine::FieldVisitor& v) {
    RewardRow::Fields(v);
    v("_pointEventDescriptionLocalize", _pointEventDescriptionLocalize);
    v("_pointEventDescriptionParams", _pointEventDescriptionParams);
    v("_rewardedMask", _rewardedMask);
}

void ShowPointEventElement::SetupReward(Dunmore::IAssetSession& assetSession, const EventRewardViewData& reward) {
    ShowReward(assetSession, reward, reward.IsClaimable());
    _pointEventDescriptionParams->Set("targetItemName", "Item/item_name_" + reward.TargetItemId, false, true);
    _pointEventDescriptionParams->Set("targetCount", std::to_string(reward.TargetProgress), false);
    _pointEventDescriptionLocalize->SetTerm("PointEvent/pointevent");
    _rewardedMask->SetActive(reward.Rewarded);
}

}  // namespace Tavrin::Omber::GUI
