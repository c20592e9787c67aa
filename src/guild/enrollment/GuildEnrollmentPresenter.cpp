/*
 * Lets a player without a guild page through guilds, apply, withdraw, enter an invitation code or
 * found a guild. Run() drives two jobs side by side, the paged list and a chain of states, and
 * stops waiting when the states finish or the list fails. In the interaction state, clicks become
 * commands or the next state. Successful commands leave the server's answer in the shared cache,
 * and joining a guild leads to the leave state. Refusals that a player can live with keep the page
 * open, while other errors fail the command.
 */
#include "guild/enrollment/GuildEnrollmentPresenter.h"

#include "async/executors/Defer.h"
#include "async/executors/Executor.h"
#include "guild/common/GuildErrorCodeString.h"
#include "guild/common/GuildUtility.h"
#include "guild/common/RunLoopState.h"
#include "guild/common/Sentinel.h"
#include "guild/common/Utils.h"
#include "guild/enrollment/GuildCreatePanelPresenter.h"

namespace Tavrin::Omber::GUI::Guild {

using namespace GuildErrorCodeString;
using GuildErrorHandlerUtility::GeneralRetryErrorHandler;
using Gyre::Block;
using Gyre::Intent;
using Tessel::IReturn;
using Tessel::MonadPtr;
using Tessel::Routine;

namespace {

// After these the player looks on.
constexpr std::initializer_list<std::string_view> kRefusals = {JOIN_GUILD_COOL_DOWN, REACH_MAX_GUILD_APPLICATIONS,
                                                               REACH_MAX_GUILD_MEMBERS, GUILD_NOT_FOUND};

// The error must not be null, as it is dereferenced; callers ask only after they have found one.
bool IsOneOf(const Engine::ErrorPtr& error, std::initializer_list<std::string_view> codes) {
    return std::ranges::find(codes, Net::NetErrorCode(*error)) != codes.end();
}

// The server names as many as it wants to, and always all of them.
class ElementListContentProvider final : public IGuildElementListContentProvider<GuildViewData> {
public:
    ElementListContentProvider(const GuildModelParams& guild, IWarningView& warningView, IGuildInitView& view)
        : _guild(guild), _warningView(warningView), _view(view) {}

    MonadPtr<GuildElementListNumberInfo> GetNumberInfo() override {
        return GuildUtility::GetGuildCount(_guild.Cache, _guild.Model, _warningView)->Map([this](int count) {
            // The view hears the total here, so its sign for an empty list follows each count that
            // is fetched.
            _view.SetCount(count);
            return GuildElementListNumberInfo{count, count};
        });
    }
    MonadPtr<std::vector<GuildViewData>> GetElements(int pagenum, int pagesize) override {
        // Pages count from zero: page 2 with 10 rows starts at guild 20.
        return GuildUtility::GetGuilds(pagenum * pagesize, pagesize, _guild.Cache, _guild.Model, _warningView)
            ->Map([](const std::vector<GuildInfoData>& guilds) {
                std::vector<GuildViewData> rows;
                for (const GuildInfoData& guild : guilds) rows.push_back({guild});
                return rows;
            });
    }

private:
    const GuildModelParams& _guild;
    IWarningView& _warningView;
    IGuildInitView& _view;
};

}  // namespace

// What one visit shares between its states. The members are built in the order of their
// declaration, and each needs those above it: the provider takes the view, the page presenter
// takes both. Changing the order would hand out a view that doesn't exist yet.
struct GuildEnrollmentPresenter::Context : AbstractStateContext {
    explicit Context(const Parts& parts)
        : view(parts.openView()),
          guilds(parts.guild, parts.warningView, *view),
          pagePresenter(PAGE_SIZE, *view, guilds) {}

    std::shared_ptr<IGuildInitView> view;
    ElementListContentProvider guilds;
    GuildElementListPagePresenter<GuildViewData> pagePresenter;
};

Routine GuildEnrollmentPresenter::Run(IReturn<Block>& ret) {
    const auto context = std::make_shared<Context>(_parts);
    // Kept in the member as well, so that Interrupt() can reach the visit; the Defer clears it
    // however the routine ends.
    _context = context;
    const Tessel::Defer forget([this] { _context = nullptr; });
    context->pagePresenter.UpdatePage();
    const auto pages = context->pagePresenter.Run();
    const auto states = Gyre::IntentTool::RunAll(UserInteractionState(context));
    // Whoever leaves doesn't wait for the rest of the list.
    Tessel::Executor both;
    both.Add(pages->Do());
    const auto visit = both.Add(states->Do());
    // Finished states end the wait even while the list is loading, and a failed list ends it even
    // while the player is still choosing.
    co_yield both.JoinWhile([=] { return !visit->Finished() && !pages->Error(); });
    // An error from the states takes precedence; one from the list is reported only if they have
    // none.
    if (states->Error()) {
        ret.Fail(states->Error());
    } else if (pages->Error()) {
        ret.Fail(pages->Error());
    }
}

void GuildEnrollmentPresenter::Interrupt() {
    // Does nothing when no visit is running.
    if (_context) _context->Interrupt();
}

// ---- What the player does ------------------------------------------------------------------------------------------

Routine GuildEnrollmentPresenter::SendInvitationCode(SharedContext context, RunLoopState& state) {
    const GuildModelParams& guild = _parts.guild;
    // Only an unknown code comes round again, so that the player can correct it. Cancelling,
    // success and the listed refusals return, and any other error fails the routine.
    while (!context->Interrupted()) {
        const std::optional<std::string> code = co_yield context->view->DisplayEnterInvitationCodePanel();
        if (!code) co_return;
        const auto join = Utils::Waiting(
            _parts.loadingIcon,
            GeneralRetryErrorHandler(
                [=, &guild] { return guild.BackendOperation->SendInvitationCode(*code, GuildUtility::Locale()); },
                _parts.warningView));
        co_yield join->Do();
        if (!join->Error()) {
            // An accepted code need not mean membership. Without JoinSuccess the page stays, and
            // only the cache and the rows are brought up to date.
            if (join->Result().JoinSuccess) state.SetNext(LeaveState(context));
            guild.Cache->FromOtherAPIsOwnGuild = join->Result().GuildDetail;
            guild.Cache->FromOtherAPIsGuilds = join->Result().Guilds;
            // The list stays as it is, but for the row of a guild that was asked.
            if (join->Result().Guilds) context->view->UpdateElements(*join->Result().Guilds);
            co_return;
        }
        if (IsOneOf(join->Error(), kRefusals)) co_return;
        if (!IsOneOf(join->Error(), {INVITE_CODE_NOT_FOUND})) co_yield Tessel::Monad::Failed<bool>(join->Error());
    }
}

// Sends the application without a waiting sign, since the row has already switched its buttons.
// The id is taken by value, because the routine goes on after the row's data may have changed.
Routine GuildEnrollmentPresenter::RequestApplication(SharedContext context, std::string guildId, RunLoopState& state) {
    const GuildModelParams& guild = _parts.guild;
    const auto join = GeneralRetryErrorHandler(
        [=, &guild] { return guild.BackendOperation->RequestApplication(guildId, GuildUtility::Locale()); },
        _parts.warningView);
    co_yield join->Do();
    if (!join->Error()) {
        if (join->Result().JoinSuccess) state.SetNext(LeaveState(context));
        guild.Cache->FromOtherAPIsOwnGuild = join->Result().GuildDetail;
        guild.Cache->FromOtherAPIsGuilds = join->Result().Guilds;
    } else if (IsOneOf(join->Error(), kRefusals)) {
        context->pagePresenter.UpdatePage();  // its row already says that the player has applied
    } else {
        // Yielding a failed job makes this routine fail with the same error, which is how it gets
        // to the run loop.
        co_yield Tessel::Monad::Failed<bool>(join->Error());
    }
}

Routine GuildEnrollmentPresenter::WithdrawApplication(SharedContext context, std::string guildId) {
    const GuildModelParams& guild = _parts.guild;
    const auto withdraw = GeneralRetryErrorHandler(
        [=, &guild] { return guild.BackendOperation->WithdrawApplication(guildId, GuildUtility::Locale()); },
        _parts.warningView);
    co_yield withdraw->Do();
    if (!withdraw->Error()) {
        // Cleared first, so that the list from the answer, stored next, isn't thrown away with the
        // old entries.
        guild.Cache->ClearCache();
        guild.Cache->FromOtherAPIsGuilds = withdraw->Result().Guilds;
    } else if (IsOneOf(withdraw->Error(), {GUILD_NOT_FOUND})) {
        // The row already shows the application as withdrawn, but the guild is gone, so the page
        // is fetched again.
        context->pagePresenter.UpdatePage();
    } else {
        co_yield Tessel::Monad::Failed<bool>(withdraw->Error());
    }
}

// ---- States --------------------------------------------------------------------------------------------------------

Intent GuildEnrollmentPresenter::UserInteractionState(SharedContext context) {
    return Intent([=, this](IReturn<Intent>& next) -> Routine {
        // Entered anew each time this state begins, also on the way back from a founding popup
        // that was closed without a guild.
        co_yield context->view->Enter();
        // The run loop gets this state's own next, so whatever state it chooses follows directly.
        co_yield RunLoopState::CreateIntent(
            context,
            {.registerUIEvents =
                 [=, this](RunLoopState& state, Engine::Connections& events) {
                     IGuildInitView& view = *context->view;
                     view.OnCreatGuildBtnClicked.Connect(
                         events, [=, this, &state] { state.SetNext(CreateGuildState(context)); });
                     view.OnTypeInvitationCodeBtnClicked.Connect(events, [=, this, &state] {
                         state.SubmitCommand([=, this, &state] { return SendInvitationCode(context, state); });
                     });
                     view.OnApply.Connect(events, [=, this, &state](const GuildViewData& guild) {
                         // The id is copied out of the row's data, as the command may run after
                         // the reference has gone stale.
                         state.SubmitCommand(
                             [=, this, &state, id = guild.GuildId] { return RequestApplication(context, id, state); });
                     });
                     view.OnWithdraw.Connect(events, [=, this, &state](const GuildViewData& guild) {
                         state.SubmitCommand(
                             [=, this, id = guild.GuildId] { return WithdrawApplication(context, id); });
                     });
                 },
             .leaveState = [=, this] { return LeaveState(context); },
             .errorState = [=, this](const Engine::ErrorPtr& error) { return LeaveState(context, error); }})(next);
    });
}

Intent GuildEnrollmentPresenter::CreateGuildState(SharedContext context) {
    return Intent([=, this](IReturn<Intent>& next) -> Routine {
        const auto create = _parts.guildCreatePresenter.Run();
        co_yield create->Do();
        // An error or a new guild ends the visit, and the error is null in the second case.
        // Result() is read only when there is no error; false means the popup was just closed, and
        // the player returns to the list.
        next.Accept(create->Error() || create->Result() ? LeaveState(context, create->Error())
                                                        : UserInteractionState(context));
    });
}

Intent GuildEnrollmentPresenter::LeaveState(SharedContext context, Engine::ErrorPtr error) {
    // Captures the context alone, which keeps the view alive until it has left.
    return CommonLeaveState::CreateIntent([context] { return context->view->Leave(); }, error);
}

}  // namespace Tavrin::Omber::GUI::Guild
