#pragma once

#include "guild/members/GuildApplicantListPresenter.h"

class TabElement;
namespace Engine {
class Button;
}

namespace Tavrin::Omber::GUI::Guild {

class PureTextPopupInvoker;

// Somebody at the door. He is answered once.
class GuildMemberApproveElementView final : public GuildPersonElementView {
public:
    static void Methods(Engine::MethodList& m) {
        GuildPersonElementView::Methods(m);
        m("Accept", &GuildMemberApproveElementView::Accept);
        m("Reject", &GuildMemberApproveElementView::Reject);
    }

    void SetData(Dunmore::IAssetSession& assetSession, const GuildMemberApplyData& data);

    // For its buttons.
    void Accept() { Answer(OnAcceptButtonClicked); }
    void Reject() { Answer(OnRejectButtonClicked); }

    Engine::Signal<> OnAcceptButtonClicked, OnRejectButtonClicked;

private:
    void Answer(const Engine::Signal<>& answer);

    bool _isAnswered = false;
};

class GuildMemberApproveListPanel final : public Engine::Component,
                                          public PagePart,
                                          public IGuildMemberApproveListView {
public:
    static constexpr int APPLICATION_NOTIFY_TEXT_MAX = 99;

    void Fields(Engine::FieldVisitor& v) override;
    static void Methods(Engine::MethodList& m) { m("AutoApprove", &GuildMemberApproveListPanel::AutoApprove); }
    void OnCreate() override;

    void SetActive(bool isActive) override;
    void SetCount(int count) override;
    void SetCurrentlyNoApplicationsTextStatus(bool active) override { _currentlyNoApplicationsText->SetActive(active); }
    void ShowNotificationSign() override { _notificationSign->SetActive(true); }
    void HideNotificationSign() override { _notificationSign->SetActive(false); }
    void SetAuthorizedToEnter(bool isAuthorized) override { _entranceForbidden->SetActive(!isAuthorized); }
    void SetAutoApproveCheckStatus(bool check) override;
    void SetAutoApproveCheckInteractive(bool interactive) override;
    Tessel::Routine DisplayAutoApproveContentPanel() override;

    IGuildChangePageView& Pages() override { return *_list; }
    Tessel::Routine AddElement(GuildMemberApplyData data) override;
    Tessel::Routine RemoveElement(int index) override { return _list->RemoveEntry(index); }
    Tessel::Routine ClearElements() override { return _list->ClearEntry(); }

    // For its switch.
    void AutoApprove();

private:
    Engine::Ref<TabElement> _tab;
    Engine::Ref<Engine::SceneObject> _notificationSign, _body, _currentlyNoApplicationsText;
    Engine::Ref<Engine::SceneObject> _entranceForbidden;  // lies over the tab, and says so
    Engine::Ref<Engine::Label> _applicationNumTxt;
    Engine::Ref<GuildAnimateChangePageView> _list;
    Engine::Ref<Engine::Button> _autoApproveCheckBox;
    Engine::Ref<Engine::SceneObject> _checkMark, _noCheckMark;
    Engine::Ref<PureTextPopupInvoker> _pureTextPopupInvoker;
};

}  // namespace Tavrin::Omber::GUI::Guild
