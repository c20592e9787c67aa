#pragma once

#include <functional>

#include "async/intents/Intent.h"
#include "guild/common/GuildElementListPagePresenter.h"
#include "guild/model/GuildModelParams.h"

namespace Tavrin::Omber::GUI {
class ILoadingOverlayView;
class IWarningView;
}  // namespace Tavrin::Omber::GUI

namespace Tavrin::Omber::GUI::Guild {

class GuildCreatePanelPresenter;
class RunLoopState;

// A guild that one could belong to.
struct GuildViewData : GuildInfoData {
    const std::string& Id() const { return GuildId; }
    bool IsApplied() const { return JoinRequested; }
    friend bool operator==(const GuildViewData& a, const GuildViewData& b) { return a.GuildId == b.GuildId; }
};

class IGuildInitView : public IGuildElementListPageView<GuildViewData> {
public:
    virtual Tessel::Routine Enter() = 0;
    virtual Tessel::Routine Leave() = 0;
    // How many there are in all.
    virtual void SetCount(int count) = 0;
    // As they are now, as far as they have a row.
    virtual void UpdateElements(const std::vector<GuildInfoData>& guilds) = 0;
    // None when the player has thought better of it.
    virtual Tessel::MonadPtr<std::optional<std::string>> DisplayEnterInvitationCodePanel() = 0;
    virtual Tessel::Routine DisplayOverApplyLimitationPanel() = 0;

    Engine::Signal<const GuildViewData&> OnApply, OnWithdraw;
    Engine::Signal<> OnTypeInvitationCodeBtnClicked, OnCreatGuildBtnClicked;
};

// Home of whoever has no guild: he looks through those that there are, applies, comes with a code, or founds his own.
class GuildEnrollmentPresenter {
public:
    static constexpr int PAGE_SIZE = 10;

    // All outlive it.
    struct Parts {
        std::function<std::shared_ptr<IGuildInitView>()> openView;
        const GuildModelParams& guild;
        GuildCreatePanelPresenter& guildCreatePresenter;
        IWarningView& warningView;
        Engine::Ref<ILoadingOverlayView> loadingIcon = {};  // may be none
    };
    explicit GuildEnrollmentPresenter(Parts parts) : _parts(std::move(parts)) {}

    // Until the player has a guild, or Interrupt(). The block that it hands over plays nothing.
    Gyre::Routine Run(Tessel::IReturn<Gyre::Block>& ret);
    void Interrupt();

private:
    struct Context;
    using SharedContext = std::shared_ptr<Context>;

    Tessel::Routine SendInvitationCode(SharedContext context, RunLoopState& state);
    Tessel::Routine RequestApplication(SharedContext context, std::string guildId, RunLoopState& state);
    Tessel::Routine WithdrawApplication(SharedContext context, std::string guildId);
    Gyre::Intent UserInteractionState(SharedContext context);
    Gyre::Intent CreateGuildState(SharedContext context);
    Gyre::Intent LeaveState(SharedContext context, Engine::ErrorPtr error = nullptr);

    const Parts _parts;
    SharedContext _context;  // while it runs
};

}  // namespace Tavrin::Omber::GUI::Guild
