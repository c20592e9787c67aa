#include "metagame/home/MissionRewardInformContent.h"

#include "data/design/AssetNameRule.h"
#include "engine/text/LocalizedText.h"
#include "ui/shell/ItemFigure.h"

namespace Tavrin::Omber::GUI {

void MissionRewardInformContent::Fields(Engine::FieldVisitor& v) {
    v("_itemFigure", _itemFigure);
    v("_rewardName", _rewardName);
}

void MissionRewardInformContent::SetItemWithIconKey(Dunmore::IAssetSession& assetSession, const std::string& iconKey,
                                                    int count) {
    _itemFigure->DisplayCount(count);
    _itemFigure->ShowImage(assetSession, BrenvaleAssetType::ItemIconMid,
                           AssetNameRule::ItemIconKeyToMidIconKey(iconKey));
}

void MissionRewardInformContent::SetContentName(const std::string& term) { _rewardName->SetTerm(term); }

}  // namespace Tavrin::Omber::GUI
