// The tables of the game come from a server: whatever can be read must also answer what screens ask of it.

#include <cstdint>

#include "data/design/GameData.h"
#include "data/design/HeroLimit.h"
#include "data/player/Player.h"
#include "data/vexil/DataParser.h"
#include "engine/core/Error.h"
#include "engine/core/Log.h"

using namespace Tavrin::Omber;

namespace {

// Swallows Engine::Exception alone; anything else still ends the process. The outer use covers
// reading the tables, the inner ones let the remaining questions be asked after one is refused.
void Try(auto&& ask) {
    try {
        ask();
    } catch (const Engine::Exception&) {
    }
}

}  // namespace

extern "C" int LLVMFuzzerTestOneInput(const std::uint8_t* bytes, std::size_t size) {
    Engine::Log::SetConsoleLevel(static_cast<Engine::LogLevel>(100));
    Try([&] {
        const std::string_view revision(reinterpret_cast<const char*>(bytes), size);
        const GameData data(Tavrin::Vexil::DataParser::Static<GameDataRaw>(revision), 1);
        const Player player({});
        for (const auto& [id, hero] : data.Heroes) {
            const HeroEntity entity(id, 60, 0, hero.InitRank, 0);
            // These two have no Try of their own, so an exception from them ends the questions for
            // this input.
            hero.GetHeroAtk(entity);
            hero.GetHeroRevive(entity);
            Try([&] { hero.GetItemsForNextRank(entity); });
            Try([&] { hero.GetDefaultFigureSpriteName(); });
            Try([&] { HeroForInspect::CreateForPreview(data.Heroes, id); });
            for (const auto& [skillSet, asset] : hero.Skills) {
                Try([&] { hero.GetSDImageNameWithRankAndSkillSet(1, skillSet); });
                Try([&] { data.GenerateBattleHeroData(asset, 60, 10); });
            }
        }
        for (const auto& [id, limit] : data.TeamLimits) {
            Try([&] { HeroLimit::GetDesinatedHeroEntityTeamByTeamLimitData(limit, player, data.Heroes); });
        }
        // The start of the input serves as the text to filter. substr takes less when there are
        // fewer than 64 bytes, and the cut may fall inside a UTF-8 character.
        data.DisableWordTrie.Filter(revision.substr(0, 64), '*');
    });
    return 0;
}
