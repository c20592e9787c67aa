#include "guild/prestige/DonationStrategy.h"

#include <algorithm>
#include <cmath>

#include "guild/prestige/IGuildAssistantView.h"

namespace Tavrin::Omber::GUI::Guild {

namespace {

constexpr int kCoinsInUnit = 50;      // which bring one prestige, by and large
constexpr int kPrestigeForRing = 10;  // the same for a ring

// Whoever is beyond the limit gives nothing.
int Least(int owned, int room) { return std::max(0, std::min(owned, room)); }

}  // namespace

int DonateCoin::MaximumUnits(const ILocalPlayerData& player) const {
    return Least(player.Coin() / kCoinsInUnit, DONATION_LIMIT - player.Prestige());
}
int DonateCoin::ComputeDonationCount(int units) const { return units * kCoinsInUnit; }
int DonateCoin::ComputeExpectedPrestige(int units, const GuildExchangeRateData& rates) const {
    return static_cast<int>(
        std::floor(static_cast<float>(units) * static_cast<float>(kCoinsInUnit) * rates.CoinToPrestige));
}

int DonateRing::MaximumUnits(const ILocalPlayerData& player) const {
    const int room = DONATION_LIMIT + kPrestigeForRing - 1 - player.Prestige();  // the last ring may bring too much
    return Least(player.Ring(), room / kPrestigeForRing);
}
int DonateRing::ComputeExpectedPrestige(int units, const GuildExchangeRateData& rates) const {
    return static_cast<int>(std::floor(static_cast<float>(units) * rates.RingToPrestige));
}

}  // namespace Tavrin::Omber::GUI::Guild
