#include "guild/prestige/GuildDonationPresenter.h"

#include "async/monads/Job.h"
#include "guild/common/GuildErrorCodeString.h"
#include "guild/common/Sentinel.h"
#include "guild/common/Utils.h"
#include "guild/prestige/GuildDonatePopupPanel.h"
#include "ui/common/IBackButtonRegister.h"

namespace Tavrin::Omber::GUI::Guild {

using Tessel::None;
using Tessel::Routine;

// How much the player wants to give, so far.
struct GuildDonationPresenter::Choice {
    const IDonationStrategy& strategy;
    const GuildExchangeRateData rates;
    const int maximumUnits;
    int units = 0;
    bool isOver = false;

    void Cancel() {
        units = 0;
        isOver = true;
    }
};

Tessel::MonadPtr<None> GuildDonationPresenter::Run(std::shared_ptr<const IDonationStrategy> strategy) {
    return Tessel::Monad::Do<None>([this, strategy](Tessel::IReturn<None>& ret) -> Routine {
        bool isCancelled = false;
        Common::BackGuard back(_services.backButton, [&] { isCancelled = true; });
        const auto rates = co_yield Utils::Waiting(
            _services.sending.overlay,
            GuildErrorHandlerUtility::GeneralRetryErrorHandler([this] { return _guild.Model->GetGuildExchangeRate(); },
                                                               *_services.sending.warning));
        if (isCancelled) co_return;

        Choice choice{*strategy, rates, strategy->MaximumUnits(*_guild.Model->LocalPlayerData())};
        _view.SetDonateType(strategy->Type());
        _view.InitializeMaxScrollValue(choice.maximumUnits);
        back = Common::BackGuard(_services.backButton, [&] { choice.Cancel(); });
        co_yield Choose(choice);
        back = Common::BackGuard(_services.backButton, [] {});  // what is decided runs to its end

        const auto given = Tessel::Step([&] { return Give(*strategy, rates, choice.units); });
        if (choice.units > 0) co_yield given->Do();
        co_yield _view.Leave();
        if (choice.units > 0 && given->Error()) ret.Fail(given->Error());
    });
}

Routine GuildDonationPresenter::Choose(Choice& choice) {
    const auto set = [&](int units) {
        if (units < 0 || units > choice.maximumUnits) return;
        choice.units = units;
        _view.SetDonateNumber(choice.strategy.ComputeDonationCount(units));
        _view.SetPrestigeNumber(choice.strategy.ComputeExpectedPrestige(units, choice.rates));
        _view.SetLeftArrowStatus(units > 0);
        _view.SetRightArrowStatus(units < choice.maximumUnits);
        _view.SetConfirmBtnStatus(units > 0);
    };
    const auto step = [&](int by) {
        set(choice.units + by);
        _view.SetSliderStatus(choice.units);
    };
    set(0);
    _view.SetSliderStatus(0);
    co_yield _view.Enter();

    Engine::Connections touches;
    _view.OnIncreaseClicked.Connect(touches, [&] { step(1); });
    _view.OnDecreaseClicked.Connect(touches, [&] { step(-1); });
    _view.OnScrollValueChanged.Connect(touches, set);
    _view.OnConfirmClicked.Connect(touches, [&] { choice.isOver = true; });
    for (Engine::Signal<>* const way : {&_view.OnCancelClicked, &_view.OnExitClicked}) {
        way->Connect(touches, [&] { choice.Cancel(); });
    }
    while (!choice.isOver) co_yield Tessel::NextFrame;
}

Routine GuildDonationPresenter::Give(const IDonationStrategy& strategy, const GuildExchangeRateData& rates, int units) {
    const int amount = strategy.ComputeDonationCount(units);
    const bool isCoin = strategy.Type() == DonateType::Coin;
    IWarningView& warning = *_services.sending.warning;
    const auto sent =
        GuildErrorHandlerUtility::GeneralRetryErrorHandler(
            [&] { return _guild.BackendOperation->DonateGuild(isCoin ? amount : 0, isCoin ? 0 : amount); }, warning)
            ->Map([](None) { return true; });
    const bool isGiven = co_yield Utils::Waiting(
        _services.sending.overlay,
        Sentinel::BypassError(sent, warning, GuildErrorCodeString::INSUFFICIENT_CURRENCY, [] { return false; }));
    _guild.Cache->ClearCache();
    if (isGiven) {
        co_yield _view.DisplayThanksPanel(strategy.Type(), amount, strategy.ComputeExpectedPrestige(units, rates));
    }
}

}  // namespace Tavrin::Omber::GUI::Guild
