/*
 * Runs the popup in which a player founds a guild, as a chain of states that share one Context.
 * The first state shows the cost and opens the view, the next waits for a click, and a click on
 * create leads to the request to the server. That request ends in a leave state or, when the name
 * was refused, back at the waiting state with the popup still open. The leave state writes the
 * result, which Run() reads once the popup is over.
 */
#include "guild/enrollment/GuildCreatePanelPresenter.h"

#include "guild/common/GuildErrorCodeString.h"
#include "guild/common/GuildUtility.h"
#include "guild/common/PopupRun.h"
#include "guild/common/Sentinel.h"
#include "guild/common/Utils.h"

namespace Tavrin::Omber::GUI::Guild {

using Gyre::Intent;
using Tessel::IReturn;
using Tessel::None;
using Tessel::Routine;

// Made anew for each Run(). The result stays false unless a leave state after a successful
// founding sets it.
struct GuildCreatePanelPresenter::Context : AbstractStateContext {
    std::shared_ptr<IGuildCreatePopupView> view;
    bool result = false;
};

Tessel::MonadPtr<bool> GuildCreatePanelPresenter::Run() {
    return Tessel::Monad::Do<bool>([this](IReturn<bool>& created) -> Routine {
        const auto context = std::make_shared<Context>();
        context->view = _parts.openView();
        co_yield RunPopup(_parts.backButton, context, InitialState(context));
        created.Accept(context->result);
    });
}

Intent GuildCreatePanelPresenter::InitialState(SharedContext context) {
    return Intent([=, this](IReturn<Intent>& next) -> Routine {
        const ILocalPlayerData& player = *_parts.guild.Model->LocalPlayerData();
        // Strictly more than the price is needed: 2000 coins are too few, 2001 are enough. Each is
        // marked by itself, but the button needs both.
        const bool hasCoins = player.Coin() > CREATE_GUILD_COIN, hasRings = player.Ring() > CREATE_GUILD_RING;
        IGuildCreatePopupView& view = *context->view;
        view.SetCoin(CREATE_GUILD_COIN, hasCoins);
        view.SetRing(CREATE_GUILD_RING, hasRings);
        hasCoins&& hasRings ? view.EnableCreateButton() : view.DisableCreateButton();
        co_yield view.Enter();
        next.Accept(UserInteractionState(context));
    });
}

Intent GuildCreatePanelPresenter::UserInteractionState(SharedContext context) {
    return RunLoopState::CreateIntent(
        context,
        {.registerUIEvents =
             [=, this](RunLoopState& state, Engine::Connections& events) {
                 // The handlers hold the state by reference, so they must not outlive it; they are
                 // connected through events for that reason.
                 context->view->OnExitButtonClicked.Connect(events, [&state] { state.Stop(); });
                 context->view->OnCreateButtonClicked.Connect(events, [=, this, &state](const std::string& name) {
                     state.SetNext(OperationState(context, name));
                 });
             },
         .leaveState = [=, this] { return LeaveState(context, false); },
         .errorState = [=, this](const Engine::ErrorPtr& error) { return LeaveState(context, false, error); }});
}

Intent GuildCreatePanelPresenter::OperationState(SharedContext context, std::string name) {
    return Intent([=, this](IReturn<Intent>& next) -> Routine {
        // Success becomes the leave state, so from here on the job yields the next state and the
        // error cases below can put another in its place.
        auto founding =
            GuildErrorHandlerUtility::GeneralRetryErrorHandler(
                [=, this] { return _parts.guild.BackendOperation->CreateGuild(name, GuildUtility::Locale()); },
                _parts.warningView)
                ->Map([=, this](None) { return LeaveState(context, true); });
        // A name that is taken or invalid can be typed again, so these codes lead back to the
        // input.
        for (const char* const code : {GuildErrorCodeString::GUILD_NAME_DUP, GuildErrorCodeString::INVALID_NAME}) {
            founding = Sentinel::BypassError(founding, _parts.warningView, code,
                                             [=, this] { return UserInteractionState(context); });
        }
        // Another name wouldn't help against these, so the popup closes without a guild and
        // without passing on an error.
        for (const char* const code :
             {GuildErrorCodeString::INSUFFICIENT_CURRENCY, GuildErrorCodeString::JOIN_GUILD_COOL_DOWN}) {
            founding = Sentinel::BypassError(founding, _parts.warningView, code,
                                             [=, this] { return LeaveState(context, false); });
        }
        // Wrapped last, so that the sign covers the whole chain, retries included.
        founding = Utils::Waiting(_parts.loadingIcon, founding);
        co_yield founding->Do();
        next.Accept(founding->Error() ? LeaveState(context, false, founding->Error()) : founding->Result());
    });
}

Intent GuildCreatePanelPresenter::LeaveState(SharedContext context, bool created, Engine::ErrorPtr error) {
    return CommonLeaveState::CreateIntent(
        [=] {
            // Set when the leave state runs, not when it is created, and before the view begins to
            // leave.
            context->result = created;
            return context->view->Leave();
        },
        error);
}

}  // namespace Tavrin::Omber::GUI::Guild
