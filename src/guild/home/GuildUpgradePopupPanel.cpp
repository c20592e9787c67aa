#include "guild/home/GuildUpgradePopupPanel.h"

#include "engine/text/LocalizedText.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "guild/common/PureTextPopupInvoker.h"
#include "guild/common/Utils.h"

namespace Tavrin::Omber::GUI::Guild {

void GuildUpgradePopupPanel::ResourceView::Fields(Engine::FieldVisitor& v) {
    v("current", current);
    v("necessary", necessary);
}

void GuildUpgradePopupPanel::ResourceView::Show(int has, int needs, bool isEnough) const {
    current->SetText(std::to_string(has));
    necessary->SetText(std::to_string(needs));
    Utils::MarkResourceTextTo(*current, isEnough);
}

void GuildUpgradePopupPanel::Fields(Engine::FieldVisitor& v) {
    PopupPanel::Fields(v);
    v("_coin", _coin);
    v("_ring", _ring);
    v("_mission", _mission);
    v("_guildNextLevel", _guildNextLevel);
    v("_currentMemberCount", _currentMemberCount);
    v("_maintenanceCoinFee", _maintenanceCoinFee);
    v("_maintenanceRingFee", _maintenanceRingFee);
    v("_newAddedMissionLevelParam", _newAddedMissionLevelParam);
    v("_upgradeButton", _upgradeButton);
    v("_nextLevelUpgradeFX", _nextLevelUpgradeFX);
    v("_pureTextPopupInvoker", _pureTextPopupInvoker);
}

Tessel::Routine GuildUpgradePopupPanel::DisplayUpgradeSuccessfullyPanel() {
    return _pureTextPopupInvoker->ShowPureMessageHintPanel({"Guild/guildUpgradeSuccessfully"});
}

void GuildUpgradePopupPanel::SetData(const GuildUpgradeViewData& data) {
    const GuildResource &has = data.CurrentResources, &needs = data.NecessaryResources;
    _coin.Show(has.Coin, needs.Coin, data.HasEnoughCoin());
    _ring.Show(has.Ring, needs.Ring, data.HasEnoughRing());
    _mission.Show(has.Mission, needs.Mission, data.HasEnoughMission());
    _guildNextLevel->SetText(std::to_string(data.GuildNextLevel));
    _currentMemberCount->SetText(std::to_string(data.CurrentMemberCount));
    _newAddedMissionLevelParam->Set("level", std::to_string(data.GuildNextLevel));
    _maintenanceCoinFee->SetText("-" + std::to_string(data.MaintenanceCoin));
    _maintenanceRingFee->SetText("-" + std::to_string(data.MaintenanceRing));
    _upgradeButton->SetInteractable(data.HasEnough());
    _nextLevelUpgradeFX->SetActive(data.HasEnough());
}

}  // namespace Tavrin::Omber::GUI::Guild
