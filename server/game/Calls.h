#pragma once

#include <string>

#include "data/backend/Call.h"
#include "server/Accounts.h"
#include "server/Routes.h"
#include "server/game/Visit.h"

namespace StandIn {

// The game server's calls. Each is a function of the player's visit and of what he says, and answers as the call's
// record wants it:
//
//     calls.On([](Visit& visit, const SummonHero& wish) -> SummonHeroResult { ... });
class Calls {
public:
    Calls(Routes& routes, Database& database, const Accounts& accounts, const World& world,
          const Engine::WallClock& clock)
        : _routes(routes), _database(database), _accounts(accounts), _world(world), _clock(clock) {}

    template <class F>
    void On(F answer) {
        Add(std::move(answer), &F::operator());
    }

private:
    template <class F, class Result, class Wish>
    void Add(F answer, Result (F::*)(Visit&, const Wish&) const) {
        Add(Wish::route.path, Wish::route.flags & Tavrin::Omber::Backend::kGet, [*this, answer](const Call& call) {
            std::string text;
            Run(call, [&](Visit& visit) {
                Wish wish{};
                if constexpr (Engine::Described<Wish>) wish = call.Body<Wish>();
                text = Engine::WriteJson(Tavrin::Omber::Backend::ResponseTo<Wish>{answer(visit, wish)});
            });
            return Answer{std::move(text)};
        });
    }
    void Add(std::string_view path, bool isGet, Routes::Handler handler);
    void Run(const Call& call, Engine::FunctionRef<void(Visit& visit)> answer) const;

    Routes& _routes;
    Database& _database;
    const Accounts& _accounts;
    const World& _world;
    const Engine::WallClock& _clock;
};

// Each adds the calls of one concern.
void AddPlayerCalls(Calls& calls);                                     // login, name, teams, lessons
void AddHeroCalls(Calls& calls);                                       // levels, ranks, keepsakes
void AddQuestCalls(Calls& calls, const std::string& battleRecordKey);  // chapters, quests, what is open when
void AddRewardCalls(Calls& calls);                                     // mails, missions, point events, banners
void AddStoreCalls(Calls& calls, const Accounts& accounts);            // shelves, selling, dewdrops for money
void AddSummonCalls(Calls& calls);                                     // packs and rolls
void AddGuildCalls(Calls& calls);                                      // guilds and their members, other players
void AddChatCalls(Calls& calls);                                       // what is said there

// What the account service has to sell; anybody may ask.
void AddPackages(Routes& routes, const World& world);

}  // namespace StandIn
