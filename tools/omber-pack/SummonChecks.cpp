#include "omber-pack/SummonChecks.h"

#include <algorithm>
#include <nlohmann/json.hpp>

#include "omber-pack/Jobs.h"

namespace Pack {

void CheckSummons(const std::filesystem::path& content, const Tavrin::Omber::GameDataRaw& data,
                  const std::function<void(const std::string&)>& problem) {
    using Json = nlohmann::ordered_json;
    constexpr int kFirstRank = 2, kLastRank = 5, kTen = 10;
    const std::filesystem::path file = content / "server/summons.json";
    if (!std::filesystem::exists(file)) return;

    for (const Json& pack : ReadJson(file)) {
        const auto report = [&](const std::string& text) {
            problem("server/summons.json: pack " + pack.value("id", "") + ": " + text);
        };
        const auto need = [&](const std::string& picture) {
            if (!std::filesystem::exists(content / picture)) report("there is no " + picture);
        };
        need("summon/banners/" + pack.value("banner", "") + ".template.json");
        need("summon/covers/" + pack.value("background", "") + ".template.json");
        if (pack.value("limit", 0) % kTen != 0) report("the limit is no number of tens");

        int all = 0;
        for (const Json& odds : pack.value("odds", Json::array())) {
            const int rank = odds.value("rank", 0), weight = odds.value("weight", 0);
            if (rank < kFirstRank || rank > kLastRank) report("nobody is called in rank " + std::to_string(rank));
            if (weight < 0) report("a weight is below 0");
            all += std::max(weight, 0);
            for (const std::string id : odds.value("heroes", Json::array())) {
                const auto hero = std::ranges::find(data.Heroes, id, &Tavrin::Omber::HeroRaw::Id);
                if (hero == data.Heroes.end() || hero->Empty) report("there is no hero " + id);
            }
        }
        if (all == 0) report("the odds add up to nothing");
    }
}

}  // namespace Pack
