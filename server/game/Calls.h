#pragma once

#include <string>

#include "data/backend/APIResponse.h"
#include "data/backend/GuildAnswers.h"
#include "server/Accounts.h"
#include "server/Routes.h"
#include "server/game/Visit.h"

namespace StandIn {

// The game server's calls. Each is a function of the player's visit that answers with a record of the client's own:
//
//     calls.Post("/p/hero/summon", [](Visit& visit, const Call& call) -> SummonHeroResult { ... });
class Calls {
public:
    Calls(Routes& routes, Database& database, const Accounts& accounts, const World& world,
          const Engine::WallClock& clock)
        : _routes(routes), _database(database), _accounts(accounts), _world(world), _clock(clock) {}

    template <class F>
    void Post(std::string path, F answer) {
        _routes.Post(std::move(path), Handler(std::move(answer)));
    }
    template <class F>
    void Get(std::string path, F answer) {
        _routes.Get(std::move(path), Handler(std::move(answer)));
    }

private:
    template <class T>
    static constexpr bool kIsEnvelope = false;
    template <class T, class M>
    static constexpr bool kIsEnvelope<Tavrin::Omber::Backend::APIResponse<T, M>> = true;

    template <class F>
    Routes::Handler Handler(F answer) const {
        return [*this, answer](const Call& call) {
            std::string text;
            Run(call, [&](Visit& visit) {
                auto data = answer(visit, call);
                if constexpr (kIsEnvelope<decltype(data)>) {
                    text = Engine::WriteJson(data);
                } else {
                    text = Engine::WriteJson(Tavrin::Omber::Backend::APIResponse<decltype(data)>{std::move(data)});
                }
            });
            return Answer{std::move(text)};
        };
    }
    void Run(const Call& call, Engine::FunctionRef<void(Visit& visit)> answer) const;

    Routes& _routes;
    Database& _database;
    const Accounts& _accounts;
    const World& _world;
    const Engine::WallClock& _clock;
};

// Each adds the calls of one concern.
void AddPlayerCalls(Calls& calls);                                     // login, name, teams, lessons, other players
void AddHeroCalls(Calls& calls);                                       // levels, ranks, keepsakes
void AddQuestCalls(Calls& calls, const std::string& battleRecordKey);  // chapters, quests, what is open when
void AddRewardCalls(Calls& calls);                                     // mails, missions, point events, banners
void AddStoreCalls(Calls& calls, const Accounts& accounts);            // shelves, selling, dewdrops for money
void AddSummonCalls(Calls& calls);                                     // packs and rolls
void AddGuildCalls(Calls& calls);                                      // guilds and their members
void AddChatCalls(Calls& calls);                                       // what is said there

// What anybody may know of a player.
Tavrin::Omber::Backend::GetPlayerProfileData ProfileOf(Visit& visit, const std::string& oid);

// What the account service has to sell; anybody may ask.
void AddPackages(Routes& routes, const World& world);

}  // namespace StandIn
