#include "data/design/GameDataLoader.h"

#include <gtest/gtest.h>

#include <nlohmann/json.hpp>

#include "net/Finish.h"

namespace Tavrin::Omber {
namespace {

using namespace Engine;

TEST(GameDataLoader, BringsTheWorldFromTheServiceToTheGame) {
    TestApp app;
    app.Http().answer = [](const HttpRequest& request) -> HttpResponse {
        const std::string& address = request.uri.Text();
        if (!address.ends_with("/latest")) return {.status = 200, .body = Files::Read("fuzz/corpus/gamedata/world")};
        const auto latest = nlohmann::json::to_msgpack({{"I", "r"}, {"CT", 1}, {"PT", 1}, {"R", 12}});
        return {.status = 200, .body = {latest.begin(), latest.end()}};
    };
    const Vexil::VexilClient client(app.Http(), "https://tables.example");
    for (const std::size_t requests : {2, 3}) {
        const auto load = LoadGameData(client, "tag", app.DataPath());
        ASSERT_FALSE(Finished(app, load).Error()) << load->Error()->Text();
        const GameData& data = *load->Result();
        EXPECT_EQ(data.RevisionID, 12u);
        EXPECT_EQ(data.Heroes.At("17").Model, "h0001");
        EXPECT_EQ(data.TeamLimits.At("l").Rules[2].RuleType, TeamLimitRuleType::HeroLevel);
        EXPECT_EQ(app.Http().requests.size(), requests) << "the second time, nothing is downloaded";
    }
}

}  // namespace
}  // namespace Tavrin::Omber
