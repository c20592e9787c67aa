/*
 * Checks that a composite passes each call to its children in order, and that the attribution sink
 * turns purchases, logins and finished tutorials into events for its client.
 */
#include <gtest/gtest.h>

#include "analytics/AttributionAnalytics.h"
#include "analytics/CompositeAnalytics.h"
#include "data/analytics/AnalyticsMock.h"
#include "data/analytics/EventRecords.h"

namespace Tavrin::Omber::Analytics {
namespace {

using testing::ElementsAre;

TEST(CompositeAnalytics, TellsEachInItsTurn) {
    // Both children write to one list held by reference, which makes the order between them
    // visible. The list has to outlive them.
    struct Child : AnalyticsMock {
        std::vector<std::string>& told;
        std::string name;
        Child(std::vector<std::string>& told, std::string name) : told(told), name(std::move(name)) {}
        void LogQuitGuild(const QuitGuildEventProperty& event) override { told.push_back(name + event.GuildId); }
        void LogCurrentScreen(const std::string& screen, const std::string& screenClass) override {
            told.push_back(name + screen + screenClass);
        }
    };
    std::vector<std::string> told;
    CompositeAnalytics both({std::make_shared<Child>(told, "a "), std::make_shared<Child>(told, "b ")});
    Backend::QuitGuildResult left;
    // The result was never filled in, so GuildId is empty and each entry is the child's name
    // alone.
    both.LogQuitGuild(QuitGuildEventProperty(left));
    both.LogCurrentScreen("Home", "Panel");
    EXPECT_THAT(told, ElementsAre("a ", "b ", "a HomePanel", "b HomePanel"));
    // With no children the call must simply return.
    CompositeAnalytics({}).LogTutorialStep("nobody hears it");
}

TEST(AttributionAnalytics, TellsOfPurchasesLoginsAndLessons) {
    // Puts each event on one line. The space before the transaction id is written even when the id
    // is empty, hence the trailing spaces expected below, and to_string gives six decimals, so 1.5
    // reads 1.500000.
    struct Client : IAttributionClient {
        std::vector<std::string> told;
        void Start(const AttributionConfig& config) override { told.push_back("start " + config.AppToken); }
        void TrackEvent(const AttributionEvent& event) override {
            std::string line = event.Name;
            if (event.Revenue) line += " " + std::to_string(event.Revenue->Amount) + event.Revenue->Currency;
            for (const auto& [name, value] : event.CallbackParameters) line += " " + name + "=" + value;
            told.push_back(line + " " + event.TransactionId);
        }
    };
    const auto client = std::make_shared<Client>();
    AttributionAnalytics sink(client, "abcdefghijk1", AttributionEnvironment::Sandbox);
    sink.LogInAppPurchase({"t1", "gem_60", "EUR", 1.5, 60});
    sink.LogLogin({PlayerState(), Backend::LoginMeta()});
    sink.LogTutorialCompleted("");
    // Leaves no line: four calls follow the start, but three events are expected.
    sink.LogTutorialStep("a step");
    EXPECT_THAT(client->told, ElementsAre("start abcdefghijk1", "in_app_purchase 1.500000EUR productId=gem_60 t1",
                                          "login ", "tutorial_completed_ "));
}

}  // namespace
}  // namespace Tavrin::Omber::Analytics
