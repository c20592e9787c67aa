/*
 * Measures 200 small GET calls through Net::Request, against the same calls on a bare libcurl
 * handle. Both ask one local server for the same JSON and finish a call before the next. The
 * request side runs frames of the app meanwhile, and aborts if the coin it parsed is wrong.
 */
#include <curl/curl.h>

#include "Ratio.h"
#include "async/executors/Coroutine.h"
#include "engine/net/LoopbackServer.h"
#include "net/http/Request.h"

using namespace Tavrin;

namespace {

struct Purse {
    int coin = 0;
    void Fields(Engine::FieldVisitor& v) { v("coin", coin); }
};

constexpr int kCalls = 200;

}  // namespace

// Calls one after the other, against libcurl alone on one connection.
RATIO(http_calls) {
    LoopbackServer server;
    // So high that the server doesn't close the connection after some number of calls, which would
    // add connecting to the time.
    server.set_keep_alive_max_count(1'000'000);
    server.Get("/purse", [](const httplib::Request&, httplib::Response& response) {
        response.set_content(R"({"coin": 12})", "application/json");
    });
    server.Start();
    Engine::App app;
    auto& http = app.Part<Engine::Http>();
    const Engine::Uri uri(server.Address("/purse"));
    const auto call = [&] {
        const auto request = Net::Request<Purse>::Make(http, uri, Net::HttpMethod::Get);
        Tessel::Coroutine running(request->Do());
        for (running.Resume(0); !running.Finished(); running.Resume(0)) app.Frame(0);
        if (request->Result().coin != 12) std::abort();
    };

    CURL* const curl = curl_easy_init();
    std::string body;
    curl_easy_setopt(curl, CURLOPT_URL, uri.Text().c_str());
    curl_easy_setopt(curl, CURLOPT_ACCEPT_ENCODING, "gzip");
    curl_easy_setopt(curl, CURLOPT_WRITEDATA, &body);
    // The plus turns the lambda into a function pointer, which the variadic curl_easy_setopt
    // needs. libcurl takes any other number than the bytes it passed as a failure.
    curl_easy_setopt(
        curl, CURLOPT_WRITEFUNCTION, +[](char* data, std::size_t size, std::size_t count, std::string* into) {
            into->append(data, size * count);
            return size * count;
        });
    const double ratio = TimeRatio(
        [&] {
            for (int i = 0; i < kCalls; ++i) call();
        },
        [&] {
            for (int i = 0; i < kCalls; ++i) {
                body.clear();
                curl_easy_perform(curl);
            }
        });
    curl_easy_cleanup(curl);
    return ratio;
}
