#include "analytics/AttributionAnalytics.h"

#include "data/analytics/EventRecords.h"

namespace Tavrin::Omber::Analytics {

AttributionAnalytics::AttributionAnalytics(std::shared_ptr<IAttributionClient> client, std::string appToken,
                                           AttributionEnvironment environment)
    : _client(std::move(client)) {
    _client->Start({.AppToken = std::move(appToken), .Environment = environment});
}

void AttributionAnalytics::LogInAppPurchase(const InAppPurchaseEventProperty& event) {
    _client->TrackEvent({.Name = "in_app_purchase",
                         .Revenue = AttributionEvent::Money{event.Value, event.Currency},
                         .CallbackParameters = {{"productId", event.ProductId}},
                         .TransactionId = event.TransactionId});
}

void AttributionAnalytics::LogLogin(const LoginEventProperty&) { _client->TrackEvent({.Name = "login"}); }

void AttributionAnalytics::LogTutorialCompleted(const std::string& key) {
    _client->TrackEvent({.Name = "tutorial_completed_" + key});
}

}  // namespace Tavrin::Omber::Analytics
