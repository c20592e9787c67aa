#pragma once

#include "data/player/UnixTimeToDateTimeConverter.h"
#include "engine/core/Clock.h"
#include "engine/data/Fields.h"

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

// What comes with the player's state at login.
struct LoginMeta {
    Engine::Ticks T1 = 0;  // the server's clock when the request arrived
    Engine::Ticks T2 = 0;  // and when the answer left
    bool FirstLogin = false;

    void Fields(Engine::FieldVisitor& v) {
        v({"t1", UnixTimeToDateTimeConverter()}, T1);
        v({"t2", UnixTimeToDateTimeConverter()}, T2);
        v("firstLogin", FirstLogin);
    }
};

}  // namespace Tavrin::Omber::Backend
