#pragma once

#include "guild/common/PopupPanel.h"
#include "guild/home/GuildUpgradePanelPresenter.h"

namespace Engine {
class Button;
class Label;
class LocalizedParams;
}  // namespace Engine

namespace Tavrin::Omber::GUI::Guild {

class PureTextPopupInvoker;

class GuildUpgradePopupPanel final : public PopupPanel, public IGuildUpgradePopupView {
public:
    void Fields(Engine::FieldVisitor& v) override;
    static void Methods(Engine::MethodList& m) {
        m("Upgrade", &GuildUpgradePopupPanel::Upgrade);
        m("Close", &GuildUpgradePopupPanel::Close);
    }

    Tessel::Routine Enter() override { return PopupPanel::Enter(); }
    Tessel::Routine Leave() override { return PopupPanel::Leave(); }
    Tessel::Routine DisplayUpgradeSuccessfullyPanel() override;
    void SetData(const GuildUpgradeViewData& data) override;

    // For its buttons.
    void Upgrade() { OnUpgradeBtnClicked.Raise(); }
    void Close() { OnExitBtnClicked.Raise(); }

private:
    // What there is of something, and how much it takes.
    struct ResourceView {
        Engine::Ref<Engine::Label> current, necessary;

        void Fields(Engine::FieldVisitor& v);
        void Show(int has, int needs, bool isEnough) const;
    };

    ResourceView _coin, _ring, _mission;
    Engine::Ref<Engine::Label> _guildNextLevel, _currentMemberCount, _maintenanceCoinFee, _maintenanceRingFee;
    Engine::Ref<Engine::LocalizedParams> _newAddedMissionLevelParam;
    Engine::Ref<Engine::Button> _upgradeButton;
    Engine::Ref<Engine::SceneObject> _nextLevelUpgradeFX;
    Engine::Ref<PureTextPopupInvoker> _pureTextPopupInvoker;
};

}  // namespace Tavrin::Omber::GUI::Guild
