#pragma once

#include "guild/model/GuildModelParams.h"
#include "guild/prestige/DonationStrategy.h"
#include "ui/shell/PageServices.h"

namespace Tavrin::Omber::GUI::Guild {

class IGuildDonatePopupView;

// The player gives something to his guild, and rises in its esteem.
class GuildDonationPresenter {
public:
    // All outlive it.
    GuildDonationPresenter(IGuildDonatePopupView& view, const PageServices& services, const GuildModelParams& guild)
        : _view(view), _services(services), _guild(guild) {}

    // Until the popup has gone. What the player can't help, such as having spent his money elsewhere, he was told of.
    Tessel::MonadPtr<Tessel::None> Run(std::shared_ptr<const IDonationStrategy> strategy);

private:
    struct Choice;

    Tessel::Routine Choose(Choice& choice);
    Tessel::Routine Give(const IDonationStrategy& strategy, const GuildExchangeRateData& rates, int units);

    IGuildDonatePopupView& _view;
    const PageServices& _services;
    const GuildModelParams& _guild;
};

}  // namespace Tavrin::Omber::GUI::Guild
