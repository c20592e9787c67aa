#pragma once

#include <memory>
#include <vector>

#include "data/analytics/IAnalytics.h"

namespace Tavrin::Omber::Analytics {

// Reports everything to several, in their order.
class CompositeAnalytics final : public IAnalytics {
public:
    explicit CompositeAnalytics(std::vector<std::shared_ptr<IAnalytics>> children) : _children(std::move(children)) {}

    void SetUserId(const std::string& userId) override { Tell(&IAnalytics::SetUserId, userId); }
    void SetLocale(const std::string& locale) override { Tell(&IAnalytics::SetLocale, locale); }
    void LogInAppPurchase(const InAppPurchaseEventProperty& event) override {
        Tell(&IAnalytics::LogInAppPurchase, event);
    }
    void LogBuyItem(const BuyItemEventProperty& event) override { Tell(&IAnalytics::LogBuyItem, event); }
    void LogEnterQuest(const EnterQuestEventProperty& event) override { Tell(&IAnalytics::LogEnterQuest, event); }
    void LogLeaveQuest(const LeaveQuestEventProperty& event) override { Tell(&IAnalytics::LogLeaveQuest, event); }
    void LogLevelUpHero(const LevelUpHeroEventProperty& event) override { Tell(&IAnalytics::LogLevelUpHero, event); }
    void LogLogin(const LoginEventProperty& event) override { Tell(&IAnalytics::LogLogin, event); }
    void LogRankUpHero(const RankUpHeroEventProperty& event) override { Tell(&IAnalytics::LogRankUpHero, event); }
    void LogReadMail(const ReadMailEventProperty& event) override { Tell(&IAnalytics::LogReadMail, event); }
    void LogRollGashapon(const RollGashaponEventProperty& event) override { Tell(&IAnalytics::LogRollGashapon, event); }
    void LogSummonHero(const SummonHeroEventProperty& event) override { Tell(&IAnalytics::LogSummonHero, event); }
    void LogTutorialCompleted(const std::string& key) override { Tell(&IAnalytics::LogTutorialCompleted, key); }
    void LogTutorialStep(const std::string& key) override { Tell(&IAnalytics::LogTutorialStep, key); }
    void LogCurrentScreen(const std::string& name, const std::string& screenClass) override {
        Tell(&IAnalytics::LogCurrentScreen, name, screenClass);
    }
    void LogLevelUpGuild(const LevelUpGuildEventProperty& event) override { Tell(&IAnalytics::LogLevelUpGuild, event); }
    void LogCreateGuild(const CreateGuildEventProperty& event) override { Tell(&IAnalytics::LogCreateGuild, event); }
    void LogDonateGuild(const DonateGuildEventProperty& event) override { Tell(&IAnalytics::LogDonateGuild, event); }
    void LogCollectMissionReward(const CollectMissionRewardEventProperty& event) override {
        Tell(&IAnalytics::LogCollectMissionReward, event);
    }
    void LogCollectPointEventReward(const CollectPointEventRewardEventProperty& event) override {
        Tell(&IAnalytics::LogCollectPointEventReward, event);
    }
    void LogRefreshStore(const RefreshStoreEventProperty& event) override { Tell(&IAnalytics::LogRefreshStore, event); }
    void LogExchangeItem(const ExchangeItemEventProperty& event) override { Tell(&IAnalytics::LogExchangeItem, event); }
    void LogSellItem(const ExchangeItemEventProperty& event) override { Tell(&IAnalytics::LogSellItem, event); }
    void LogRevivePlayer(const RevivePlayerEventProperty& event) override { Tell(&IAnalytics::LogRevivePlayer, event); }
    void LogQuitGuild(const QuitGuildEventProperty& event) override { Tell(&IAnalytics::LogQuitGuild, event); }

private:
    template <class... Args>
    void Tell(void (IAnalytics::*what)(const Args&...), const Args&... args) {
        for (const auto& child : _children) (child.get()->*what)(args...);
    }

    std::vector<std::shared_ptr<IAnalytics>> _children;
};

}  // namespace Tavrin::Omber::Analytics
