#include "guild/members/GuildJoinedTeamPresenter.h"

#include "async/executors/Defer.h"
#include "async/executors/Executor.h"
#include "guild/common/GuildErrorCodeString.h"
#include "guild/common/GuildUtility.h"
#include "guild/common/Sentinel.h"
#include "guild/common/Utils.h"
#include "guild/members/GuildApplicantListPresenter.h"
#include "guild/members/GuildMemberListPresenter.h"

namespace Tavrin::Omber::GUI::Guild {

using Gyre::Intent;
using Tessel::IReturn;
using Tessel::Routine;

struct GuildJoinedTeamPresenter::Context : AbstractStateContext {
    explicit Context(const Parts& parts)
        : view(parts.openView()),
          members(view->MemberList(), parts.guild, parts.services, parts.personalInfoPresenter),
          applicants(view->ApplicantList(), parts.guild, parts.services, parts.personalInfoPresenter) {}

    const std::shared_ptr<IGuildJoinedTeamView> view;
    GuildMemberListPresenter members;
    GuildApplicantListPresenter applicants;
};

// Somebody whose position has changed begins anew, and sees what he may do now.
Routine GuildJoinedTeamPresenter::Run(IReturn<Gyre::Block>& ret) {
    _isInterrupted = false;
    const auto visit = Sentinel::Run(
        [this] { return Tessel::Step([this] { return RunOnce(); }); }, Warning(),
        [](const Engine::ErrorPtr& error) { return Net::NetErrorCode(*error) == GuildErrorCodeString::NO_PERMISSION; });
    co_yield visit->Do();
    if (visit->Error()) ret.Fail(visit->Error());
}

void GuildJoinedTeamPresenter::Interrupt() {
    _isInterrupted = true;
    if (_context) _context->Interrupt();
}

Routine GuildJoinedTeamPresenter::RunOnce() {
    if (_isInterrupted) co_return;  // between two attempts
    const auto context = std::make_shared<Context>(_parts);
    const auto work = Tessel::Step([=, this] { return Work(context); });
    co_yield work->Do();
    co_yield context->view->Leave();
    if (work->Error()) co_yield Tessel::Monad::Failed<Tessel::None>(work->Error());
}

// Both lists are there as long as the page. Whoever leaves doesn't wait for what they still ask for.
Routine GuildJoinedTeamPresenter::Work(SharedContext context) {
    _context = context;
    const Tessel::Defer forget([this] { _context = nullptr; });

    Engine::Connections events;
    const auto reload = [context](const std::string&) {
        context->members.UpdateMemberList();
        context->applicants.UpdateApplicantList();
    };
    const ILocalPlayerData& player = *_parts.guild.Model->LocalPlayerData();
    player.OnAvatarChanged().Connect(events, reload);
    player.OnPlayerNameChanged().Connect(events, reload);

    const auto states = Gyre::IntentTool::RunAll(MemberListState(context));
    const std::shared_ptr<Tessel::AnyMonad> jobs[] = {states, context->members.Run(), context->applicants.Run()};
    Tessel::Executor all;
    const auto visit = all.Add(states->Do());
    all.Add(jobs[1]->Do());
    all.Add(jobs[2]->Do());
    all.Add(context->view->Enter());
    co_yield all.JoinWhile([&] { return !visit->Finished() && !jobs[1]->Error() && !jobs[2]->Error(); });
    for (const auto& job : jobs) {
        if (job->Error()) co_yield Tessel::Monad::Failed<Tessel::None>(job->Error());
    }
}

// How many there are, and what the player may do about it.
Routine GuildJoinedTeamPresenter::UpdateTabContext(SharedContext context) {
    const GuildModelParams& guild = _parts.guild;
    const GuildData data = co_yield GuildUtility::GetGuildData(guild.Cache, guild.Model, Warning());
    context->members.SetMemberCount(data.GuildInfo.MemberCount, data.GuildInfo.MemberLimit);
    const GuildPosition position = co_yield GuildUtility::GetOwnPosition(guild.Model, Warning());
    const int applicants = co_yield GuildUtility::GetApplicantCount(guild.Cache, guild.Model, Warning());
    context->applicants.UpdateApplicantCountAndAutoApproveAuthority(applicants, position);
}

// ---- States --------------------------------------------------------------------------------------------------------

// The lists belong to the context, so what listens to them mustn't keep it.
void GuildJoinedTeamPresenter::ListenToLists(SharedContext context, RunLoopState& state, Engine::Connections& events) {
    const auto update = [this, &state, weak = std::weak_ptr(context)] {
        state.SubmitQuestion([this, context = weak.lock()] { return UpdateTabContext(context); });
    };
    context->members.OnMemberListChanged.Connect(events, update);
    context->applicants.OnApplicantListChanged.Connect(events, update);
    update();
}

Intent GuildJoinedTeamPresenter::MemberListState(SharedContext context) {
    return Intent([=, this](IReturn<Intent>& next) -> Routine {
        context->applicants.SetViewActive(false);
        context->members.SetViewActive(true);
        context->members.ResetMemberList();
        const Tessel::Defer clear([context] { context->members.ClearMemberList(); });
        const auto listen = [=, this](RunLoopState& state, Engine::Connections& events) {
            ListenToLists(context, state, events);
            context->applicants.OnApplicantListTabClicked.Connect(
                events,
                [this, &state, weak = std::weak_ptr(context)] { state.SetNext(ApplicantListState(weak.lock())); });
        };
        co_yield RunLoopState::CreateIntent(
            context, {.registerUIEvents = listen, .leaveState = [] { return Gyre::IntentTool::End(); }})(next);
    });
}

Intent GuildJoinedTeamPresenter::ApplicantListState(SharedContext context) {
    return Intent([=, this](IReturn<Intent>& next) -> Routine {
        const auto ask = Utils::Waiting(_parts.services.sending.overlay,
                                        GuildUtility::GetOwnPosition(_parts.guild.Model, Warning()));
        co_yield Tessel::DoUnless(ask, context->Interrupted());
        if (ask->Error()) {
            next.Fail(ask->Error());
            co_return;
        }
        const GuildPosition position = ask->Result();
        if (position != GuildPosition::Leader && position != GuildPosition::DeputyLeader) {
            next.Accept(MemberListState(context));
            co_return;
        }
        context->members.SetViewActive(false);
        context->applicants.SetViewActive(true);
        context->applicants.ResetApplicantList();
        const Tessel::Defer clear([context] { context->applicants.ClearApplicantList(); });
        const auto listen = [=, this](RunLoopState& state, Engine::Connections& events) {
            ListenToLists(context, state, events);
            context->members.OnMemberListTabClicked.Connect(
                events, [this, &state, weak = std::weak_ptr(context)] { state.SetNext(MemberListState(weak.lock())); });
        };
        co_yield RunLoopState::CreateIntent(
            context, {.registerUIEvents = listen, .leaveState = [] { return Gyre::IntentTool::End(); }})(next);
    });
}

}  // namespace Tavrin::Omber::GUI::Guild
