#pragma once

#include <optional>

#include "async/intents/Intent.h"
#include "guild/common/GuildElementListPagePresenter.h"
#include "guild/common/RunLoopState.h"
#include "guild/members/GuildPersonView.h"
#include "guild/model/GuildModelParams.h"
#include "ui/shell/PageServices.h"

namespace Tavrin::Omber::GUI::Guild {

class IGuildPersonalInfoPanelPresenter;

struct GuildMemberViewData : GuildPersonViewData {
    std::string Description;  // what he says about himself
    Guild::Authority Authority = Guild::Authority::OrdinaryMember;
    bool IsOwn = false;  // the player himself
};

class IGuildMemberListView : public IGuildElementListPageView<GuildMemberViewData> {
public:
    virtual void SetActive(bool isActive) = 0;
    virtual void SetCount(int count, int maxCount) = 0;
    // What the player wants to say about himself; none when he has thought better of it.
    virtual Tessel::MonadPtr<std::optional<std::string>> DisplayEnterMessagePanel() = 0;
    virtual Tessel::Routine DisplayDeputyLeaderNumExceedPanel() = 0;

    Engine::Signal<const GuildMemberViewData&> OnPersonalInfoClicked, OnSetMessageClicked;
    Engine::Signal<> OnTabClicked;
};

// Who belongs to the guild. Each leads to his profile, the player's own row also to the line about himself.
class GuildMemberListPresenter {
public:
    static constexpr int PAGE_SIZE = 20;

    // All outlive it.
    GuildMemberListPresenter(IGuildMemberListView& view, const GuildModelParams& guild, const PageServices& services,
                             IGuildPersonalInfoPanelPresenter& personalInfoPresenter);

    // Once, for as long as its page is there. Nothing is shown before ResetMemberList().
    Tessel::MonadPtr<Tessel::None> Run();

    void SetViewActive(bool active) { _view.SetActive(active); }
    void SetMemberCount(int count, int limit) { _view.SetCount(count, limit); }
    void ResetMemberList() { _pages.ResetPage(); }
    void UpdateMemberList() { _pages.UpdatePage(); }
    void ClearMemberList() { _pages.ClearPage(); }

    Engine::Signal<> OnMemberListTabClicked;
    Engine::Signal<> OnMemberListChanged;  // who belongs to it, or in which position

private:
    class ElementListContentProvider final : public IGuildElementListContentProvider<GuildMemberViewData> {
    public:
        ElementListContentProvider(const GuildModelParams& guild, const PageServices& services)
            : _guild(guild), _services(services) {}
        Tessel::MonadPtr<GuildElementListNumberInfo> GetNumberInfo() override;
        Tessel::MonadPtr<std::vector<GuildMemberViewData>> GetElements(int pagenum, int pagesize) override;

    private:
        const GuildModelParams& _guild;
        const PageServices& _services;
    };

    Tessel::Routine WriteSummary();
    Gyre::Intent UserInteractionState();
    Gyre::Intent PersonalInfoState(std::string memberId);

    IGuildMemberListView& _view;
    const GuildModelParams& _guild;
    const PageServices& _services;
    IGuildPersonalInfoPanelPresenter& _personalInfoPresenter;
    const std::shared_ptr<AbstractStateContext> _context = std::make_shared<AbstractStateContext>();
    ElementListContentProvider _provider;
    GuildElementListPagePresenter<GuildMemberViewData> _pages;
};

}  // namespace Tavrin::Omber::GUI::Guild
