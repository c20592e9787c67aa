#pragma once

#include <string_view>

#include "engine/data/Fields.h"

// What the game and its server say to each other. A call is a record that both include. To add one,
//   1. write it in this folder, with its answer: see LevelUpHero;
//   2. answer it in server/game/, where LevelUpHero is answered.
// Pages send it by an operation of IBackendUser, which calls Ask. An answer that is a GemTotals or PlayerTotals changes
// the player's state by itself; what else it may change is a Player::Accept. A call that takes something has a
// `requestId`, which Ask fills, and the server does it within Visit::Once: sent again after a lost answer, it is paid
// for once.
namespace Tavrin::Omber::Backend {

// The envelope of every answer of the game server. An answer without its contents is none.
template <class T, class TMeta = void>
struct APIResponse {
    T Data;
    TMeta Meta;

    void Fields(Engine::FieldVisitor& v) {
        v(Engine::Key("data").Required(), Data);
        v(Engine::Key("meta").Required(), Meta);
    }
};

template <class T>
struct APIResponse<T, void> {
    T Data;

    void Fields(Engine::FieldVisitor& v) { v(Engine::Key("data").Required(), Data); }
};

// What sets a call apart from most, which are posted, in a hurry, and carry the revision of the player's tables.
enum CallFlags { kGet = 1, kUnhurried = 2, kWithoutRevision = 4, kAlone = 8 };

// Where a call goes, and what it is answered.
template <class T, class TMeta = void>
struct Route {
    using Response = APIResponse<T, TMeta>;

    std::string_view path;
    int flags = 0;
};

template <class Call>
using ResponseTo = typename decltype(Call::route)::Response;

}  // namespace Tavrin::Omber::Backend
