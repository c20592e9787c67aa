/*
 * Separates the reporting of actions from whoever receives the reports. Callers hold an
 * IAnalytics, make a record and pass it to the method for that action; user and locale are set
 * through calls of their own. All methods return nothing, so a caller can't learn whether a report
 * was taken.
 */
#pragma once

#include <string>

namespace Tavrin::Omber::Analytics {

// Declared only, since the methods take references. This keeps the headers of the server's calls
// out of every screen that merely holds an IAnalytics; whoever makes or reads a record includes
// EventRecords.h.
struct BuyItemEventProperty;
struct CollectMissionRewardEventProperty;
struct CollectPointEventRewardEventProperty;
struct CreateGuildEventProperty;
struct DonateGuildEventProperty;
struct EnterQuestEventProperty;
struct ExchangeItemEventProperty;
struct InAppPurchaseEventProperty;
struct LeaveQuestEventProperty;
struct LevelUpGuildEventProperty;
struct LevelUpHeroEventProperty;
struct LoginEventProperty;
struct QuitGuildEventProperty;
struct RankUpHeroEventProperty;
struct ReadMailEventProperty;
struct RefreshStoreEventProperty;
struct RevivePlayerEventProperty;
struct RollGashaponEventProperty;
struct SummonHeroEventProperty;

// The one way in which the game reports what the player does. Screens and the game server's client call it, on the main
// thread; the records are in EventRecords.h.
class IAnalytics {
public:
    // Lets an owner delete an implementation through this interface.
    virtual ~IAnalytics() = default;

    virtual void SetUserId(const std::string& userId) = 0;
    virtual void SetLocale(const std::string& locale) = 0;
    // The reference may be to a temporary. An implementation that keeps a record, to send it later
    // for instance, has to copy it.
    virtual void LogInAppPurchase(const InAppPurchaseEventProperty& event) = 0;
    virtual void LogBuyItem(const BuyItemEventProperty& event) = 0;
    virtual void LogEnterQuest(const EnterQuestEventProperty& event) = 0;
    virtual void LogLeaveQuest(const LeaveQuestEventProperty& event) = 0;
    virtual void LogLevelUpHero(const LevelUpHeroEventProperty& event) = 0;
    virtual void LogLogin(const LoginEventProperty& event) = 0;
    virtual void LogRankUpHero(const RankUpHeroEventProperty& event) = 0;
    virtual void LogReadMail(const ReadMailEventProperty& event) = 0;
    virtual void LogRollGashapon(const RollGashaponEventProperty& event) = 0;
    virtual void LogSummonHero(const SummonHeroEventProperty& event) = 0;
    virtual void LogTutorialCompleted(const std::string& key) = 0;
    virtual void LogTutorialStep(const std::string& key) = 0;
    virtual void LogCurrentScreen(const std::string& name, const std::string& screenClass) = 0;
    virtual void LogLevelUpGuild(const LevelUpGuildEventProperty& event) = 0;
    virtual void LogCreateGuild(const CreateGuildEventProperty& event) = 0;
    virtual void LogDonateGuild(const DonateGuildEventProperty& event) = 0;
    virtual void LogCollectMissionReward(const CollectMissionRewardEventProperty& event) = 0;
    virtual void LogCollectPointEventReward(const CollectPointEventRewardEventProperty& event) = 0;
    virtual void LogRefreshStore(const RefreshStoreEventProperty& event) = 0;
    virtual void LogExchangeItem(const ExchangeItemEventProperty& event) = 0;
    // Shares its record with LogExchangeItem; only the choice of method says that it was a sale.
    virtual void LogSellItem(const ExchangeItemEventProperty& event) = 0;
    virtual void LogRevivePlayer(const RevivePlayerEventProperty& event) = 0;
    virtual void LogQuitGuild(const QuitGuildEventProperty& event) = 0;
};

}  // namespace Tavrin::Omber::Analytics
