#pragma once

#include "guild/model/GuildRecords.h"

namespace Tavrin::Omber::GUI::Guild {

enum class DonateType : int { Coin = 0, Ring = 1 };

// How a kind of money becomes prestige. What is given is counted in units, the least that anybody can give.
class IDonationStrategy {
public:
    virtual ~IDonationStrategy() = default;
    virtual DonateType Type() const = 0;
    // As much as the player has, and no more than brings him to the limit.
    virtual int MaximumUnits(const ILocalPlayerData& player) const = 0;
    // In money, and what comes for it.
    virtual int ComputeDonationCount(int units) const = 0;
    virtual int ComputeExpectedPrestige(int units, const GuildExchangeRateData& rates) const = 0;
};

class DonateCoin final : public IDonationStrategy {
public:
    DonateType Type() const override { return DonateType::Coin; }
    int MaximumUnits(const ILocalPlayerData& player) const override;
    int ComputeDonationCount(int units) const override;
    int ComputeExpectedPrestige(int units, const GuildExchangeRateData& rates) const override;
};

class DonateRing final : public IDonationStrategy {
public:
    DonateType Type() const override { return DonateType::Ring; }
    int MaximumUnits(const ILocalPlayerData& player) const override;
    int ComputeDonationCount(int units) const override { return units; }
    int ComputeExpectedPrestige(int units, const GuildExchangeRateData& rates) const override;
};

}  // namespace Tavrin::Omber::GUI::Guild
