#pragma once

#include <functional>

#include "async/intents/Intent.h"
#include "guild/GuildPresenters.h"
#include "guild/model/GuildModelParams.h"
#include "ui/shell/PageServices.h"

namespace Tavrin::Omber::GUI::Guild {

class IGuildMemberApproveListView;
class IGuildMemberListView;
class RunLoopState;

class IGuildJoinedTeamView {
public:
    virtual ~IGuildJoinedTeamView() = default;
    virtual Tessel::Routine Enter() = 0;
    virtual Tessel::Routine Leave() = 0;
    virtual IGuildMemberListView& MemberList() = 0;
    virtual IGuildMemberApproveListView& ApplicantList() = 0;
};

// The page with those who belong to the guild, and those at its door, whom only the leader and the deputies see.
class GuildJoinedTeamPresenter final : public IGuildJoinedTeamPresenter {
public:
    // All outlive it.
    struct Parts {
        std::function<std::shared_ptr<IGuildJoinedTeamView>()> openView;
        const GuildModelParams& guild;
        const PageServices& services;
        IGuildPersonalInfoPanelPresenter& personalInfoPresenter;
    };
    explicit GuildJoinedTeamPresenter(Parts parts) : _parts(std::move(parts)) {}

    Gyre::Routine Run(Tessel::IReturn<Gyre::Block>& ret) override;
    void Interrupt() override;

private:
    struct Context;
    using SharedContext = std::shared_ptr<Context>;

    Tessel::Routine RunOnce();
    Tessel::Routine Work(SharedContext context);
    Tessel::Routine UpdateTabContext(SharedContext context);
    void ListenToLists(SharedContext context, RunLoopState& state, Engine::Connections& events);
    Gyre::Intent MemberListState(SharedContext context);
    Gyre::Intent ApplicantListState(SharedContext context);

    IWarningView& Warning() const { return *_parts.services.sending.warning; }

    const Parts _parts;
    SharedContext _context;  // while it works
    bool _isInterrupted = false;
};

}  // namespace Tavrin::Omber::GUI::Guild
