#include "guild/home/GuildUpgradePanelPresenter.h"

#include "guild/common/GuildErrorCodeString.h"
#include "guild/common/PopupRun.h"
#include "guild/common/Sentinel.h"
#include "guild/common/Utils.h"

namespace Tavrin::Omber::GUI::Guild {

using GuildErrorHandlerUtility::GeneralRetryErrorHandler;
using Gyre::Intent;
using Tessel::IReturn;
using Tessel::None;
using Tessel::Routine;

GuildUpgradeViewData GuildUpgradeViewData::FromModelData(const GuildUtility::GuildLevels& levels,
                                                         const GuildData& guild) {
    const int next = std::min(guild.GuildInfo.Level + 1, HIGHEST_LEVEL);
    GuildUpgradeViewData data{.GuildNextLevel = next,
                              .CurrentMemberCount = guild.GuildInfo.MemberCount,
                              .CurrentResources = GuildResource::Of(guild)};
    if (const GuildLevelData* const row = levels.Find(next)) {
        data.MaintenanceCoin = row->MaintainCoin;
        data.MaintenanceRing = row->MaintainRing;
    }
    // The row of a level says what it takes to leave it.
    if (const GuildLevelData* const row = levels.Find(guild.GuildInfo.Level)) {
        data.NecessaryResources = {row->UpgradeCoin, row->UpgradeRing, row->UpgradeMission};
    }
    return data;
}

struct GuildUpgradePanelPresenter::Context : AbstractStateContext {
    std::shared_ptr<IGuildUpgradePopupView> view;
};

Tessel::MonadPtr<None> GuildUpgradePanelPresenter::Run() {
    return Sentinel::Run([this] { return Tessel::Step([this] { return RunOnce(); }); }, _parts.warningView,
                         [](const Engine::ErrorPtr& error) {
                             return Net::NetErrorCode(*error) == GuildErrorCodeString::LEVLE_UP_GUILD_FAILED;
                         });
}

Routine GuildUpgradePanelPresenter::RunOnce() {
    const auto context = std::make_shared<Context>();
    context->view = _parts.openView();
    co_yield RunPopup(_parts.backButton, context, InitialState(context));
}

Routine GuildUpgradePanelPresenter::UpdateData(SharedContext context) {
    const GuildModelParams& guild = _parts.guild;
    const GuildData data = co_yield GuildUtility::GetGuildData(guild.Cache, guild.Model, _parts.warningView);
    context->view->SetData(GuildUpgradeViewData::FromModelData(_parts.levels, data));
    if (!data.CanLevelUp) co_return;
    const auto clear = GeneralRetryErrorHandler([&guild] { return guild.BackendOperation->ClearGuildUpgradeHint(); },
                                                _parts.warningView);
    co_yield Sentinel::BypassError(clear, _parts.warningView, GuildErrorCodeString::NO_PERMISSION,
                                   [] { return None(); });
}

Tessel::MonadPtr<bool> GuildUpgradePanelPresenter::Upgrade() {
    const GuildModelParams& guild = _parts.guild;
    auto upgrade =
        GeneralRetryErrorHandler([&guild] { return guild.BackendOperation->LevelUpGuild(); }, _parts.warningView)
            ->Map([&guild](const GuildData& upgraded) {
                guild.Cache->ClearCache();
                guild.Cache->FromOtherAPIsOwnGuild = upgraded;
                return true;
            });
    for (const char* const code : {GuildErrorCodeString::NO_PERMISSION, GuildErrorCodeString::REACH_MAX_GUILD_LEVEL}) {
        upgrade = Sentinel::BypassError(upgrade, _parts.warningView, code, [] { return false; });
    }
    return upgrade;
}

Intent GuildUpgradePanelPresenter::InitialState(SharedContext context) {
    return Intent([=, this](IReturn<Intent>& next) -> Routine {
        co_yield Utils::Waiting(_parts.loadingIcon, Tessel::Step([=, this] { return UpdateData(context); }));
        co_yield context->view->Enter();
        next.Accept(UserInteractionState(context));
    });
}

Intent GuildUpgradePanelPresenter::UserInteractionState(SharedContext context) {
    return RunLoopState::CreateIntent(
        context, {.registerUIEvents =
                      [=, this](RunLoopState& state, Engine::Connections& events) {
                          context->view->OnExitBtnClicked.Connect(events, [&state] { state.Stop(); });
                          context->view->OnUpgradeBtnClicked.Connect(
                              events, [=, this, &state] { state.SetNext(OperationState(context)); });
                      },
                  .leaveState = [=, this] { return LeaveState(context, nullptr); },
                  .errorState = [=, this](const Engine::ErrorPtr& error) { return LeaveState(context, error); }});
}

Intent GuildUpgradePanelPresenter::OperationState(SharedContext context) {
    return Intent([=, this](IReturn<Intent>& next) -> Routine {
        const auto upgrade = Utils::Waiting(_parts.loadingIcon, Upgrade());
        co_yield upgrade->Do();
        if (!upgrade->Error() && upgrade->Result()) co_yield context->view->DisplayUpgradeSuccessfullyPanel();
        next.Accept(LeaveState(context, upgrade->Error()));
    });
}

Intent GuildUpgradePanelPresenter::LeaveState(SharedContext context, Engine::ErrorPtr error) {
    return CommonLeaveState::CreateIntent([context] { return context->view->Leave(); }, error);
}

}  // namespace Tavrin::Omber::GUI::Guild
