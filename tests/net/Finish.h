#pragma once

#include <memory>
#include <thread>

#include "async/executors/Coroutine.h"
#include "async/monads/Monad.h"
#include "engine/testing/TestApp.h"

// Runs a job, frame by frame, until it has ended.
template <class M>
M& Finished(Engine::TestApp& app, const std::shared_ptr<M>& monad) {
    Tavrin::Tessel::Coroutine coroutine(monad->Do());
    while (true) {
        coroutine.Resume(0.02f);
        if (coroutine.Finished()) return *monad;
        app.Frames(1);
        std::this_thread::yield();  // a real server has no clock of ours
    }
}

// "POST /path?query type header=value field=value body", without what every request has.
inline std::string Wire(const Engine::HttpRequest& request) {
    std::string text = request.method == Engine::HttpMethod::Post ? "POST " : "GET ";
    text += request.uri.Text().substr(std::string("https://a.example").size());
    for (const auto& [name, value] : request.headers) text += " " + name + "=" + value;
    for (const auto& [name, value] : request.fields) text += " " + name + "=" + value;
    return request.body ? text + " " + *request.body : text;
}
