#pragma once

#include "async/intents/Intent.h"
#include "guild/common/GuildElementListPagePresenter.h"
#include "guild/common/RunLoopState.h"
#include "guild/members/GuildPersonView.h"
#include "guild/model/GuildModelParams.h"
#include "ui/shell/PageServices.h"

namespace Tavrin::Omber::GUI::Guild {

class IGuildPersonalInfoPanelPresenter;

using GuildMemberApplyData = GuildPersonViewData;

class IGuildMemberApproveListView : public IGuildElementListPageView<GuildMemberApplyData> {
public:
    virtual void SetActive(bool isActive) = 0;
    virtual void SetCount(int count) = 0;
    virtual void SetCurrentlyNoApplicationsTextStatus(bool active) = 0;
    virtual void ShowNotificationSign() = 0;
    virtual void HideNotificationSign() = 0;
    // Whoever isn't reads why when he touches the tab.
    virtual void SetAuthorizedToEnter(bool isAuthorized) = 0;
    virtual void SetAutoApproveCheckStatus(bool check) = 0;
    virtual void SetAutoApproveCheckInteractive(bool interactive) = 0;
    virtual Tessel::Routine DisplayAutoApproveContentPanel() = 0;

    Engine::Signal<const GuildMemberApplyData&> OnApplyMemberPersonalIconClicked, OnRejectMemberButtonClicked,
        OnAcceptMemberButtonClicked;
    Engine::Signal<> OnAutoApproveCheckBoxClicked, OnTabClicked;
};

// Who would like to belong to the guild. Its leader and the deputies let them in or don't; only the leader lets in
// everybody.
class GuildApplicantListPresenter {
public:
    static constexpr int PAGE_SIZE = 20;

    // All outlive it.
    GuildApplicantListPresenter(IGuildMemberApproveListView& view, const GuildModelParams& guild,
                                const PageServices& services, IGuildPersonalInfoPanelPresenter& personalInfoPresenter);

    // Once, for as long as its page is there. Nothing is shown before ResetApplicantList().
    Tessel::MonadPtr<Tessel::None> Run();

    void SetViewActive(bool active);
    void UpdateApplicantCountAndAutoApproveAuthority(int applicantCount, GuildPosition currentPosition);
    void UpdateApplicantList();
    void ResetApplicantList();
    void ClearApplicantList() { _pages.ClearPage(); }

    Engine::Signal<> OnApplicantListTabClicked;
    Engine::Signal<> OnApplicantListChanged;  // there may be a new member

private:
    class ElementListContentProvider final : public IGuildElementListContentProvider<GuildMemberApplyData> {
    public:
        ElementListContentProvider(const GuildModelParams& guild, const PageServices& services)
            : _guild(guild), _services(services) {}
        Tessel::MonadPtr<GuildElementListNumberInfo> GetNumberInfo() override;
        Tessel::MonadPtr<std::vector<GuildMemberApplyData>> GetElements(int pagenum, int pagesize) override;

    private:
        const GuildModelParams& _guild;
        const PageServices& _services;
    };

    void Keep(const std::vector<GuildApplicantData>& applicants);
    Tessel::Routine CheckAutoApprove();
    Tessel::Routine AcceptOrRejectApplicant(std::string memberId, bool accept);
    Tessel::Routine SwitchAutoApprove();
    Gyre::Intent UserInteractionState();
    Gyre::Intent PersonalInfoState(std::string memberId);

    IGuildMemberApproveListView& _view;
    const GuildModelParams& _guild;
    const PageServices& _services;
    IGuildPersonalInfoPanelPresenter& _personalInfoPresenter;
    GuildPosition _position = GuildPosition::Member;
    bool _isShown = false;
    bool _isAutoApproveChecked = false;
    const std::shared_ptr<AbstractStateContext> _context = std::make_shared<AbstractStateContext>();
    Engine::Signal<> OnTriggerCheckAutoApprove;
    ElementListContentProvider _provider;
    GuildElementListPagePresenter<GuildMemberApplyData> _pages;
};

}  // namespace Tavrin::Omber::GUI::Guild
