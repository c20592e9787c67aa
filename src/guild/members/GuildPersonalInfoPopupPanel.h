#pragma once

#include "guild/common/PopupPanel.h"
#include "guild/members/GuildPersonalInfoPanelPresenter.h"

namespace Engine {
class Label;
class LocalizedText;
}  // namespace Engine
namespace Tavrin::Omber::GUI {
class RigDisplayer;
}

namespace Tavrin::Omber::GUI::Guild {

class PureTextPopupInvoker;

class GuildPersonalInfoPopupPanel final : public PopupPanel, public PagePart, public IGuildPersonalInfoPopupView {
public:
    static constexpr int MAX_GUILD_NAME_LENGTH = 16;  // columns

    void Fields(Engine::FieldVisitor& v) override;
    static void Methods(Engine::MethodList& m) {
        m("Close", &GuildPersonalInfoPopupPanel::Close);
        m("ShowSid", &GuildPersonalInfoPopupPanel::ShowSid);
        m("TransferAuthority", &GuildPersonalInfoPopupPanel::TransferAuthority);
        m("TransferPresident", &GuildPersonalInfoPopupPanel::TransferPresident);
        m("KickOutMember", &GuildPersonalInfoPopupPanel::KickOutMember);
    }

    Tessel::Routine Enter() override { return PopupPanel::Enter(); }
    Tessel::Routine Leave() override { return PopupPanel::Leave(); }
    void SetData(const GuildPersonalInfoViewData& data) override;
    void ClearAssistantImgData() { _assistant.Show({}); }  // nobody is lent
    void ShowButtons(const std::vector<MemberChange>& changes) override;
    Tessel::MonadPtr<bool> DisplayInquirePanel(MemberChange change) override;
    Tessel::Routine DisplaySucceededPanel(MemberChange change) override;

    // For its buttons.
    void Close() { OnExitButtonClicked.Raise(); }
    void ShowSid() { OnSidButtonClicked.Raise(); }
    void TransferAuthority() { OnChangeButtonClicked.Raise(_authorityTransfer); }
    void TransferPresident() { OnChangeButtonClicked.Raise(MemberChange::PresidentTransfer); }
    void KickOutMember() { OnChangeButtonClicked.Raise(MemberChange::KickOutMember); }

private:
    // A hero who stands by the player.
    struct GuildPersonalInfoBattlerUiView {
        Engine::Ref<Engine::Label> levelText;  // none for one who is lent
        Engine::Ref<RigDisplayer> rigDisplayer;

        void Fields(Engine::FieldVisitor& v);
        void Show(const std::optional<HeroViewData>& hero) const;
    };

    ImageSlot _icon{ImageSlot::Missing::Keep};  // at first the default portrait
    Engine::Ref<Engine::Label> _name, _guildJoinedName, _coin, _ring, _mission;
    Engine::Ref<Engine::SceneObject> _guildNotJoinedName;
    Engine::Ref<Engine::LocalizedParams> _level, _prestigeLevel;
    Engine::Ref<GuildLoginStatusSwitcherView> _loginStatusSwitcher;
    std::vector<GuildPersonalInfoBattlerUiView> _battlersUiView;
    GuildPersonalInfoBattlerUiView _assistant;
    Engine::Ref<Engine::SceneObject> _authorityTransferBtn, _presidentTransferBtn, _kickOutMemberBtn;
    Engine::Ref<Engine::LocalizedText> _authorityTransferLocalize;
    Engine::Ref<PureTextPopupInvoker> _pureTextPopupInvoker;

    MemberChange _authorityTransfer = MemberChange::PromoteToVicePresident;  // what its button does
};

}  // namespace Tavrin::Omber::GUI::Guild
