#pragma once

#include <functional>
#include <memory>

#include "async/monads/Monad.h"
#include "data/player/Player.h"
#include "net/http/Request.h"

namespace Tavrin::Omber::Backend {

// An answer that says nothing is no answer.
template <class Response>
void ParseAnswer(std::string_view body, Response& answer) {
    if (!Net::Parser::ParseJSON(body, &answer, Engine::TypeOf<Response>())) {
        throw Engine::Exception("the answer is empty");
    }
}

// A call as it goes out.
struct OutgoingCall {
    Engine::Http& http;
    Engine::HttpRequest request;
    std::shared_ptr<Omber::Player> player;  // whom the answer changes; he keeps his session
};

// A call on its way. What its answer changes stands in the player's state before whoever has asked sees it.
template <class Response>
class CallRequest final : public Tessel::RunningMonad<Response>, private Net::AnyRequest {
public:
    // Sees the answer while the player's state is still the old one.
    using Step = std::function<void(Response& answer)>;

    CallRequest(OutgoingCall call, Step step)
        : AnyRequest(call.http, std::move(call.request)), _player(std::move(call.player)), _step(std::move(step)) {}

protected:
    Tessel::Routine Run() override { return Send(*this); }
    void Read(std::string_view body) override {
        _answer = {};
        ParseAnswer(body, _answer);
    }
    void Use() override {
        if (_step) _step(_answer);
        if constexpr (requires { _player->Accept(_answer.Data, _answer.Meta); }) {
            _player->Accept(_answer.Data, _answer.Meta);
        } else if constexpr (requires { _player->Accept(_answer.Data); }) {
            _player->Accept(_answer.Data);
        }
        this->Accept(std::move(_answer));
    }

private:
    std::shared_ptr<Omber::Player> _player;
    Step _step;
    Response _answer;
};

}  // namespace Tavrin::Omber::Backend
