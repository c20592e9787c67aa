/*
 * Gives every method of IAnalytics an empty body, which makes the class usable as it is and spares
 * a derived class from writing out the methods that don't concern it. AnalyticsMock derives from
 * it and adds nothing. A method added to IAnalytics needs an empty one here too, or this class and
 * those that rely on it become abstract.
 */
#pragma once

#include "data/analytics/IAnalytics.h"

namespace Tavrin::Omber::Analytics {

// What the game itself reports to: nobody hears it. Whoever reports only some of it begins here.
class ZentoAnalytics : public IAnalytics {
public:
    // The parameters have no names because nothing reads them. For the same reason the records may
    // stay incomplete types here; an override that looks into one needs EventRecords.h.
    void SetUserId(const std::string&) override {}
    void SetLocale(const std::string&) override {}
    void LogInAppPurchase(const InAppPurchaseEventProperty&) override {}
    void LogBuyItem(const BuyItemEventProperty&) override {}
    void LogEnterQuest(const EnterQuestEventProperty&) override {}
    void LogLeaveQuest(const LeaveQuestEventProperty&) override {}
    void LogLevelUpHero(const LevelUpHeroEventProperty&) override {}
    void LogLogin(const LoginEventProperty&) override {}
    void LogRankUpHero(const RankUpHeroEventProperty&) override {}
    void LogReadMail(const ReadMailEventProperty&) override {}
    void LogRollGashapon(const RollGashaponEventProperty&) override {}
    void LogSummonHero(const SummonHeroEventProperty&) override {}
    void LogTutorialCompleted(const std::string&) override {}
    void LogTutorialStep(const std::string&) override {}
    void LogCurrentScreen(const std::string&, const std::string&) override {}
    void LogLevelUpGuild(const LevelUpGuildEventProperty&) override {}
    void LogCreateGuild(const CreateGuildEventProperty&) override {}
    void LogDonateGuild(const DonateGuildEventProperty&) override {}
    void LogCollectMissionReward(const CollectMissionRewardEventProperty&) override {}
    void LogCollectPointEventReward(const CollectPointEventRewardEventProperty&) override {}
    void LogRefreshStore(const RefreshStoreEventProperty&) override {}
    void LogExchangeItem(const ExchangeItemEventProperty&) override {}
    // Not passed on to LogExchangeItem: a derived class that wants both has to override both.
    void LogSellItem(const ExchangeItemEventProperty&) override {}
    void LogRevivePlayer(const RevivePlayerEventProperty&) override {}
    void LogQuitGuild(const QuitGuildEventProperty&) override {}
};

}  // namespace Tavrin::Omber::Analytics
