#pragma once

#include <map>
#include <memory>
#include <optional>
#include <string>

#include "data/analytics/ZentoAnalytics.h"

namespace Tavrin::Omber::Analytics {

enum class AttributionEnvironment { Sandbox, Production };

struct AttributionConfig {
    std::string AppToken;  // 12 lower-case letters and digits
    AttributionEnvironment Environment = AttributionEnvironment::Sandbox;
    bool LogsOnlyErrors = true;
};

struct AttributionEvent {
    struct Money {
        double Amount = 0;
        std::string Currency;
    };

    std::string Name;
    std::optional<Money> Revenue = {};
    std::map<std::string, std::string> CallbackParameters = {};
    std::string TransactionId = {};
};

// The client of a service that finds out which advertisement has brought a player.
class IAttributionClient {
public:
    virtual ~IAttributionClient() = default;
    // Once, before all else.
    virtual void Start(const AttributionConfig& config) = 0;
    virtual void TrackEvent(const AttributionEvent& event) = 0;
};

// Tells such a service of logins, purchases and finished tutorials.
class AttributionAnalytics final : public ZentoAnalytics {
public:
    AttributionAnalytics(std::shared_ptr<IAttributionClient> client, std::string appToken,
                         AttributionEnvironment environment);

    void LogInAppPurchase(const InAppPurchaseEventProperty& event) override;
    void LogLogin(const LoginEventProperty& event) override;
    void LogTutorialCompleted(const std::string& key) override;

private:
    std::shared_ptr<IAttributionClient> _client;
};

}  // namespace Tavrin::Omber::Analytics
