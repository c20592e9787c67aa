#include <dlfcn.h>
#include <gtest/gtest.h>
#include <netdb.h>

#include <atomic>
#include <thread>

#include "engine/net/LoopbackServer.h"
#include "engine/testing/TestApp.h"

using namespace Engine;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::Pair;

// The system's, but one name is looked up until the test lets it go.
static std::atomic<bool> lookupBegun, lookupMayEnd;
extern "C" int getaddrinfo(const char* node, const char* service, const addrinfo* hints, addrinfo** result) {
    static const auto real = reinterpret_cast<decltype(&getaddrinfo)>(dlsym(RTLD_NEXT, "getaddrinfo"));
    if (!node || std::string_view(node) != "silent.example") return real(node, service, hints, result);
    lookupBegun = true;
    lookupBegun.notify_all();
    lookupMayEnd.wait(false);
    return EAI_AGAIN;
}

namespace {

// Lets the silent name server speak when everything else has ended.
struct LastWord {
    ~LastWord() {
        lookupMayEnd = true;
        lookupMayEnd.notify_all();
    }
};

struct Loopback : testing::Test {
    LastWord lastWord;
    std::atomic<bool> begun = false, finish = false;  // for handlers, which may run longer than their test
    LoopbackServer server;                            // outlives the App, whose connections it would wait for
    TestApp app;
    Http& http = app.Install(std::make_unique<Http>(app));

    void SetUp() override { server.Start(); }

    Uri At(const std::string& path) const { return Uri(server.Address(path)); }

    // Steps frames until the answer is there; the network has no clock of ours.
    std::optional<HttpResponse> Wait(const std::shared_ptr<HttpTransfer>& transfer) {
        while (!transfer->IsDone()) {
            app.Frames(1);
            std::this_thread::yield();
        }
        return transfer->Response() ? std::optional(*transfer->Response()) : std::nullopt;
    }
};

TEST_F(Loopback, SendsMethodHeadersFieldsAndBody) {
    const auto echo = [](const httplib::Request& request, httplib::Response& response) {
        response.set_header("X-Echo", request.get_header_value("Access-Token"));
        response.set_header("X-Type", request.get_header_value("Content-Type"));
        response.set_content(request.method + " " + request.path + " " + request.body, "text/plain");
    };
    server.Get("/x", echo).Post("/x", echo).Put("/x", echo).Patch("/x", echo).Delete("/x", echo);

    struct Case {
        HttpRequest request;
        const char *answer, *type;
    };
    const std::string zero("a\0b", 3), raw = "POST /x " + zero;
    const Case cases[] = {
        {{At("/x")}, "GET /x ", ""},
        {{At("/x"), HttpMethod::Post, {}, {{"b", "1 2"}, {"a", "&="}}},
         "POST /x b=1%202&a=%26%3D",
         "application/x-www-form-urlencoded"},
        {{At("/x"), HttpMethod::Post, {{"Content-Type", "application/json"}}, {}, "{}"},
         "POST /x {}",
         "application/json"},
        {{At("/x"), HttpMethod::Post, {}, {}, ""}, "POST /x ", ""},
        {{At("/x"), HttpMethod::Put, {}, {}, "new"}, "PUT /x new", ""},
        {{At("/x"), HttpMethod::Patch, {}, {}, "part"}, "PATCH /x part", ""},
        {{At("/x"), HttpMethod::Delete}, "DELETE /x ", ""},
    };
    for (const Case& c : cases) {
        HttpRequest request = c.request;
        request.headers.emplace_back("Access-Token", "abc\r\nX-Smuggled: 1");
        const auto response = Wait(http.Send(request));
        ASSERT_TRUE(response) << c.answer;
        EXPECT_EQ(response->status, 200);
        EXPECT_EQ(response->body, c.answer);
        EXPECT_EQ(response->Header("x-echo"), "abc");
        EXPECT_EQ(response->Header("X-TYPE"), c.type);
    }
    EXPECT_EQ(Wait(http.Send({At("/x"), HttpMethod::Post, {}, {}, zero}))->body, raw);
    const auto head = Wait(http.Send({At("/x"), HttpMethod::Head}));
    EXPECT_EQ(head->status, 200);
    EXPECT_EQ(head->body, "");
}

// Many networks have a way out that knows nothing of the machines in them.
TEST_F(Loopback, IsReachedPastAProxy) {
    server.Get("/x", [](const httplib::Request&, httplib::Response&) {});
    setenv("http_proxy", "http://127.0.0.1:1", true);
    const auto answer = Wait(http.Send({At("/x")}));
    unsetenv("http_proxy");
    EXPECT_TRUE(answer);
}

TEST_F(Loopback, GetMayCarryFields) {
    // This server reads no body of a get, so the bytes are looked at as they arrive.
    server.set_pre_routing_handler([](const httplib::Request& request, httplib::Response& response) {
        response.set_content(request.get_header_value("Content-Length"), "text/plain");
        return httplib::Server::HandlerResponse::Handled;
    });
    EXPECT_EQ(Wait(http.Send({At("/"), HttpMethod::Get, {}, {{"token", "abc"}}}))->body, "9");
}

TEST_F(Loopback, AnswersAppearInTheInboxPhaseAndStatusesAreNoErrors) {
    server.Get("/gone", [](const httplib::Request&, httplib::Response& response) {
        response.status = 410;
        response.set_content("{\"Error\": 1}", "application/json");
    });
    auto transfer = http.Send({At("/gone")});
    std::vector<std::string> order;
    transfer->Done.Connect([&] { order.push_back("answer"); });
    app.At(Phase::Start, 0, [&] { order.push_back(transfer->IsDone() ? "done" : "waiting"); });
    EXPECT_EQ(Wait(transfer)->status, 410);
    EXPECT_EQ(transfer->Response()->body, "{\"Error\": 1}");
    std::erase(order, "waiting");
    EXPECT_THAT(order, ElementsAre("answer", "done"));
}

TEST_F(Loopback, RedirectsEndAtTheLimit) {
    server.Get("/a", [](const httplib::Request&, httplib::Response& response) { response.set_redirect("/b"); });
    server.Get("/b", [](const httplib::Request&, httplib::Response& response) { response.set_redirect("/c?x=1"); });
    server.Get("/c", [](const httplib::Request&, httplib::Response& response) {
        response.set_header("X-Once", "c");
        response.set_content("there", "text/plain");
    });
    server.Get("/file", [](const httplib::Request&, httplib::Response& response) {
        response.set_redirect("file:///etc/passwd");
    });
    const auto far = Wait(http.Send({At("/a")}));
    EXPECT_EQ(far->body, "there");
    EXPECT_EQ(far->address, At("/c?x=1").Text());
    EXPECT_THAT(far->headers.at("x-once"), ElementsAre("c"));
    EXPECT_EQ(far->headers.count("Location"), 0u);

    const auto limited = http.Send({.uri = At("/a"), .redirects = 1});
    ASSERT_TRUE(Wait(limited));
    EXPECT_EQ(limited->Response()->status, 302);
    EXPECT_EQ(limited->Response()->address, At("/b").Text());
    EXPECT_FALSE(Wait(http.Send({At("/file")})));
}

TEST_F(Loopback, RedirectsLeaveHeadersAndBodyBehind) {
    LoopbackServer other;
    const auto echo = [](const httplib::Request& request, httplib::Response& response) {
        response.set_content(request.method + " " + request.get_header_value("Access-Token") + " " + request.body,
                             "text/plain");
    };
    other.Get("/x", echo).Post("/x", echo);
    other.set_keep_alive_max_count(1);  // it would wait for our connections
    other.Start();
    server.Get("/x", echo).Post("/x", echo).Put("/x", echo);
    std::string target;
    int status = 0;
    const auto lead = [&](const httplib::Request&, httplib::Response& response) {
        response.set_redirect(target, status);
        response.set_content("moved", "text/plain");
    };
    server.Post("/go", lead).Put("/go", lead);

    const std::string there = other.Address("/x");
    const struct {
        std::string target;
        int status;
        HttpMethod method;
        const char* answer;
    } cases[] = {
        {"/x", 302, HttpMethod::Post, "GET secret "},    {"/x", 303, HttpMethod::Put, "GET secret "},
        {"/x", 307, HttpMethod::Put, "PUT secret body"}, {"/x", 308, HttpMethod::Post, "POST secret body"},
        {there, 302, HttpMethod::Post, "GET  "},         {there, 307, HttpMethod::Post, "POST  "},
    };
    for (const auto& c : cases) {
        target = c.target;
        status = c.status;
        const HttpRequest request{At("/go"), c.method, {{"Access-Token", "secret"}}, {}, "body"};
        EXPECT_EQ(Wait(http.Send(request))->body, c.answer) << c.target << " " << c.status;
    }
}

TEST_F(Loopback, ASilentNameServerHoldsUpNobodyElse) {
    lookupMayEnd = false;
    server.Get("/x",
               [](const httplib::Request&, httplib::Response& response) { response.set_content("y", "text/plain"); });
    auto silent = http.Send({Uri("http://silent.example/")});
    lookupBegun.wait(false);
    silent.reset();
    EXPECT_EQ(Wait(http.Send({At("/x")}))->body, "y");
    silent = http.Send({.uri = Uri("http://silent.example/"), .timeout = 0.05f});
    EXPECT_FALSE(Wait(silent));
    silent = http.Send({Uri("http://silent.example/")});
    app.Frames(1);  // and the program ends
}

TEST_F(Loopback, EndlessTrailersAreCutOff) {
    server.Get("/x", [&](const httplib::Request&, httplib::Response& response) {
        response.set_header("Transfer-Encoding", "chunked");
        response.set_content_provider("text/plain", [](std::size_t at, httplib::DataSink& sink) {
            const std::string part = at == 0 ? "1\r\nx\r\n0\r\n" : "X-More: " + std::string(1000, 'x') + "\r\n";
            return sink.write(part.data(), part.size());
        });
    });
    EXPECT_FALSE(Wait(http.Send({At("/x")})));
    EXPECT_THAT(app.Logged(LogLevel::Warning), ElementsAre(HasSubstr("headers are too long")));
}

TEST_F(Loopback, MissingAnswersAreNone) {
    server.Get("/slow", [&](const httplib::Request&, httplib::Response&) {
        while (!finish) std::this_thread::yield();
    });
    server.Get("/large", [](const httplib::Request&, httplib::Response& response) {
        response.set_content(std::string(100'000, 'x'), "text/plain");
    });
    EXPECT_FALSE(Wait(http.Send({Uri("http://127.0.0.1:1/?token=secret")})));
    EXPECT_THAT(app.Logged(LogLevel::Warning), ElementsAre(HasSubstr("GET http://127.0.0.1:1/: ")));
    EXPECT_FALSE(Wait(http.Send({Uri("ftp://127.0.0.1/")})));
    EXPECT_FALSE(Wait(http.Send({.uri = At("/slow"), .timeout = 0.05f})));
    EXPECT_FALSE(Wait(http.Send({.uri = At("/slow"), .timeout = 0, .longestSilence = 1})));
    EXPECT_FALSE(Wait(http.Send({.uri = At("/large"), .bodyLimit = 99'999})));
    EXPECT_TRUE(Wait(http.Send({.uri = At("/large"), .bodyLimit = 100'000})));
    finish = true;
}

// Closes each connection behind its answer, which may be none.
struct RudeServer {
    const int listener = socket(AF_INET, SOCK_STREAM, 0);
    sockaddr_in address{.sin_family = AF_INET, .sin_port = 0, .sin_addr = {htonl(INADDR_LOOPBACK)}, .sin_zero = {}};
    std::jthread thread;

    explicit RudeServer(std::vector<std::string> answers) {
        socklen_t size = sizeof(address);
        bind(listener, reinterpret_cast<sockaddr*>(&address), size);
        listen(listener, 8);
        getsockname(listener, reinterpret_cast<sockaddr*>(&address), &size);
        thread = std::jthread([this, answers = std::move(answers)] {
            for (const std::string& answer : answers) {
                const int client = accept(listener, nullptr, nullptr);
                char request[4096];
                if (recv(client, request, sizeof(request), 0) > 0) send(client, answer.data(), answer.size(), 0);
                close(client);
            }
            close(listener);
        });
    }
};

TEST_F(Loopback, WhatOnlyReadsIsAskedOnceMoreWhenTheConnectionWasClosed) {
    const RudeServer rude({"", "HTTP/1.1 200 OK\r\nContent-Length: 2\r\n\r\nhi", "", "", ""});
    const Uri uri("http://127.0.0.1:" + std::to_string(ntohs(rude.address.sin_port)));
    const auto response = Wait(http.Send({uri}));
    ASSERT_TRUE(response);
    EXPECT_EQ(response->body, "hi");
    EXPECT_FALSE(Wait(http.Send({uri, HttpMethod::Post})));
    EXPECT_FALSE(Wait(http.Send({uri})));
}

TEST_F(Loopback, StreamsPiecesAndKeepsTheBodyOfAFailure) {
    std::string content;
    while (content.size() < 1'300'000) content += std::to_string(content.size()) + " ";
    server.Get("/file", [&](const httplib::Request&, httplib::Response& response) {
        response.set_header("X-Kind", "file");
        response.set_content(content, "text/plain");
    });
    std::string received, kind;
    std::vector<std::size_t> sizes;
    const auto take = [&](const HttpResponse& head, std::string piece) {
        kind = head.Header("x-kind");
        sizes.push_back(piece.size());
        received += piece;
    };
    const auto transfer = http.Send({.uri = At("/file"), .inflate = false}, take);
    EXPECT_EQ(Wait(transfer)->body, "");
    EXPECT_EQ(received, content);
    EXPECT_EQ(kind, "file");
    EXPECT_THAT(sizes, ElementsAre(512u * 1024, 512u * 1024, content.size() - 1024 * 1024));

    sizes.clear();
    const auto missing = Wait(http.Send({At("/nowhere")}, take));
    EXPECT_EQ(missing->status, 404);
    EXPECT_TRUE(sizes.empty());
}

TEST_F(Loopback, UnpacksUnlessToldNotTo) {
    const std::string content(50'000, 'x');
    server.Get("/packed", [&](const httplib::Request&, httplib::Response& response) {
        response.set_content(content, "text/plain");  // packed when the client accepts that
    });
    std::string part;
    server.Get("/part", [&](const httplib::Request&, httplib::Response& response) {
        response.set_header("Content-Encoding", "gzip");
        response.set_content(part, "application/octet-stream");
    });
    EXPECT_EQ(Wait(http.Send({At("/packed")}))->body, content);
    const auto packed = http.Send({.uri = At("/packed"), .headers = {{"Accept-Encoding", "gzip"}}, .inflate = false});
    EXPECT_LT(Wait(packed)->body.size(), 1000u);
    EXPECT_EQ(packed->Response()->Header("Content-Encoding"), "gzip");

    part = packed->Response()->body;
    EXPECT_EQ(Wait(http.Send({At("/part")}))->body, content);
    EXPECT_FALSE(Wait(http.Send({.uri = At("/part"), .bodyLimit = 49'999})));
    std::size_t streamed = 0;
    const auto take = [&](const HttpResponse&, const std::string& piece) { streamed += piece.size(); };
    EXPECT_FALSE(Wait(http.Send({.uri = At("/part"), .bodyLimit = 49'999}, take)));
    EXPECT_TRUE(Wait(http.Send({.uri = At("/part"), .bodyLimit = 50'000}, take)));
    EXPECT_EQ(streamed, 50'000u);
    part.resize(part.size() / 2);
    EXPECT_FALSE(Wait(http.Send({At("/part")})));
    part.clear();
    EXPECT_EQ(Wait(http.Send({At("/part")}))->body, "");
}

TEST_F(Loopback, LettingGoAborts) {
    server.Get("/endless", [&](const httplib::Request&, httplib::Response& response) {
        response.set_chunked_content_provider(
            "text/plain",
            [&](std::size_t, httplib::DataSink& sink) {
                begun = true;
                return sink.write("more", 4);
            },
            [&](bool succeeded) { finish = !succeeded; });
    });
    auto transfer = http.Send({At("/endless")});
    while (!begun) std::this_thread::yield();
    transfer.reset();
    while (!finish) std::this_thread::yield();
    app.Frames(2);
}

TEST(ScriptedHttp, AnswersAfterItsFramesAndFromTheCache) {
    TestApp app;
    app.Http().answer = [&](const HttpRequest& request) -> std::optional<HttpResponse> {
        app.Http().frames = request.uri.Text().ends_with("slow") ? 3 : 1;
        if (request.uri.Text().ends_with("none")) return std::nullopt;
        return HttpResponse{.body = std::string(600'000, 'x')};
    };
    const auto framesUntilDone = [&](const std::string& path) {
        const auto transfer = app.Http().Send({.uri = Uri("https://a.example/" + path), .mayCache = true});
        int frames = 0;
        while (!transfer->IsDone()) {
            app.Frames(1);
            ++frames;
        }
        return std::pair(frames, transfer->Response() ? transfer->Response()->fromCache ? "cached" : "fresh" : "none");
    };
    EXPECT_THAT(framesUntilDone("slow"), Pair(3, std::string("fresh")));
    EXPECT_THAT(framesUntilDone("slow"), Pair(1, std::string("cached")));
    EXPECT_THAT(framesUntilDone("none"), Pair(1, std::string("none")));
    EXPECT_THAT(framesUntilDone("none"), Pair(1, std::string("none")));
    EXPECT_EQ(app.Http().requests.size(), 3u);

    std::vector<std::size_t> sizes;
    const auto streamed =
        app.Http().Send({Uri("https://a.example/file")},
                        [&](const HttpResponse&, const std::string& piece) { sizes.push_back(piece.size()); });
    app.Frames(1);
    EXPECT_THAT(sizes, ElementsAre(512u * 1024, 600'000 - 512u * 1024));
    EXPECT_TRUE(streamed->IsDone());
}

}  // namespace
