#include "net/http/Request.h"

#include <gtest/gtest.h>

#include "engine/crypto/Crypto.h"
#include "engine/crypto/Encoding.h"
#include "net/Finish.h"

using namespace Tavrin;
using namespace Tavrin::Net;
using Engine::HttpRequest;
using Engine::HttpResponse;
using Engine::TestApp;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::Not;
using testing::Pair;

namespace {

struct Stock {
    std::string Name;
    int Count = 0;
    void Fields(Engine::FieldVisitor& v) {
        v("Name", Name);
        v("Count", Count);
    }
};

std::string Outcome(const Request<Stock>& request) {
    if (request.Error()) return request.Error()->Text();
    return request.Result().Name + " " + std::to_string(request.Result().Count);
}

TEST(Request, AnswersBecomeResultsOrErrors) {
    TestApp app;
    std::optional<HttpResponse> answer;
    app.Http().answer = [&](const HttpRequest&) { return answer; };
    const Uri uri("https://a.example/stock?token=secret");
    const std::string stones = R"({"name": "stones", "COUNT": 3, "more": 1})";
    const struct {
        std::optional<HttpResponse> answer;
        std::string outcome;  // of a request for a record
        std::string none;     // of one that wants nothing, where it differs
    } cases[] = {
        {HttpResponse{200, stones}, "stones 3", ""},
        {HttpResponse{200, "\xEF\xBB\xBF" + stones}, "stones 3", ""},
        {HttpResponse{304, stones}, "stones 3", ""},
        {HttpResponse{204, ""}, " 0", ""},
        {HttpResponse{200, "null"}, " 0", ""},
        {std::nullopt, "NETWORK_ERROR: Request failed", ""},
        {HttpResponse{400, R"({"error": "NO_COIN", "description": "d"})"}, "NO_COIN: d", ""},
        {HttpResponse{404, "nothing here"}, "UNKOWN_CLIENT_ERROR: nothing here", ""},
        {HttpResponse{404, "[]"}, "UNKOWN_CLIENT_ERROR: []", ""},
        {HttpResponse{404, R"(No <a href="/stock?token=secret&amp;a=1">stock</a>? )" + std::string(500, '-')},
         R"(UNKOWN_CLIENT_ERROR: No <a href="/stock?">stock</a>? )" + std::string(268, '-'), ""},
        {HttpResponse{499, R"({"error": 5})"}, R"(UNKOWN_CLIENT_ERROR: {"error": 5})", ""},
        {HttpResponse{403, R"({"message": "no"})"}, R"(UNKOWN_CLIENT_ERROR: {"message": "no"})", ""},
        {HttpResponse{500, ""}, "UNKOWN_SERVER_ERROR: ", ""},
        {HttpResponse{503, "null"}, "UNKOWN_SERVER_ERROR: null", ""},
        {HttpResponse{200, R"({"count": "three"})"}, "PARSE_ERROR: Count: expects whole number, not a text", "fine"},
        {HttpResponse{200, R"({"count": 1e99})"}, "PARSE_ERROR: Count: expects whole number, not a number", "fine"},
    };
    for (const auto& c : cases) {
        answer = c.answer;
        EXPECT_EQ(Outcome(Finished(app, Request<Stock>::Make(app.Http(), uri, HttpMethod::Get))), c.outcome);
        const auto none = Request<Tessel::None>::Make(app.Http(), uri, HttpMethod::Get);
        const bool succeeds = !answer || answer->status >= 400 ? false : true;
        EXPECT_EQ(!Finished(app, none).Error(), succeeds) << c.outcome;
    }
    for (const std::string& line : app.Logged(Engine::LogLevel::Error)) {
        EXPECT_THAT(line, HasSubstr("[TavrinNet] error occurred when send request to https://a.example/stock: "));
    }

    // Broken, whatever it says.
    answer = HttpResponse{200, R"({"name": "secret)"};
    const auto broken = Request<Stock>::Make(app.Http(), uri, HttpMethod::Get);
    EXPECT_EQ(Finished(app, broken).Error()->Code(), "PARSE_ERROR");
    EXPECT_THAT(broken->Error()->Text(), Not(HasSubstr("secret")));
    // A parser's own failure stays what it is, and a request that is sent again starts anew.
    const auto refusing = Request<int>::Make(app.Http(), uri, HttpMethod::Get, [&](std::string_view) -> int {
        if (answer->status == 201) return 1;
        throw Engine::Exception(std::make_shared<RequestException>(std::make_shared<RequestError>("MINE", "")));
    });
    EXPECT_EQ(Finished(app, refusing).Error()->Code(), "MINE");
    answer->status = 201;
    EXPECT_FALSE(Finished(app, refusing).Error());
    EXPECT_EQ(refusing->Result(), 1);
}

TEST(Request, CallsBackWithoutAnExecutor) {
    TestApp app;
    std::vector<std::string> outcomes;
    const auto ask = [&](const char* address) {
        return Request<Stock>::Make(app.Http(), Uri(address), HttpMethod::Get)
            ->DoCallback([&](const Request<Stock>& request) { outcomes.push_back(Outcome(request)); });
    };
    app.Http().answer = [](const HttpRequest& request) -> std::optional<HttpResponse> {
        if (request.uri.Text().ends_with("lost")) return std::nullopt;
        return HttpResponse{200, R"({"name": "stones", "count": 3})"};
    };
    const auto stock = ask("https://a.example/stock"), lost = ask("https://a.example/lost");
    ask("https://a.example/given_up").reset();
    app.Frames(3);
    EXPECT_THAT(outcomes, ElementsAre("stones 3", "NETWORK_ERROR: Request failed"));
}

TEST(Request, ExplainedFailures) {
    TestApp app;
    app.Http().answer = [&](const HttpRequest& request) {
        return HttpResponse{
            request.uri.Text().ends_with("old") ? 410 : 503,
            R"({"error": "E", "url": {"android": "market://x"}, "message": {"en-US": "later"}, "eta": 7})"};
    };
    const auto failure = [&](const char* address) {
        return Finished(app, Request<Stock>::Make(app.Http(), Uri(address), HttpMethod::Get)).Error();
    };
    const auto upgrade = failure("https://a.example/old"), maintenance = failure("https://a.example/");
    EXPECT_TRUE(IsClientUpgrade(upgrade));
    const auto& raw = static_cast<const RequestException&>(*upgrade).Raw();
    EXPECT_EQ(dynamic_cast<const ClientUpgradeError&>(raw).Url.at("android"), "market://x");
    EXPECT_TRUE(IsMaintainance(maintenance));
    EXPECT_EQ(ExtractMessage(*maintenance, "English"), "later");
}

TEST(Request, SendsWhatItWasToldTo) {
    TestApp app;
    const Uri uri("https://a.example/");
    const auto sent = [&](const auto& request) {
        Finished(app, request);
        return app.Http().requests.back();
    };
    const HttpRequest json = sent(Request<Stock>::PostJSON(app.Http(), uri, Stock{"é", 2})->AddHeader("Token", "t"));
    EXPECT_EQ(json.method, HttpMethod::Post);
    EXPECT_EQ(json.body, R"({"Name":"é","Count":2})");
    EXPECT_THAT(json.headers, ElementsAre(Pair("Content-Type", "application/json"), Pair("Token", "t")));
    EXPECT_EQ(json.timeout, 60);
    EXPECT_EQ(json.connectTimeout, 20);
    EXPECT_TRUE(json.inflate);

    const HttpRequest form = sent(
        Request<Stock>::Make(app.Http(), uri, HttpMethod::Put)->AddField("b", "1")->AddField("a", "2")->WithTimeout(6));
    EXPECT_EQ(form.method, HttpMethod::Put);
    EXPECT_FALSE(form.body);
    EXPECT_THAT(form.fields, ElementsAre(Pair("b", "1"), Pair("a", "2")));
    EXPECT_EQ(form.timeout, 10);
    EXPECT_EQ(form.connectTimeout, 8);

    // Nothing is sent by a request that nobody runs.
    Request<Stock>::Make(app.Http(), uri, HttpMethod::Get);
    EXPECT_EQ(app.Http().requests.size(), 2u);
}

TEST(Request, SignedAnswers) {
    TestApp app;
    HttpResponse answer{200, R"({"name": "stones"})"};
    app.Http().answer = [&](const HttpRequest&) { return answer; };
    const std::string nonce("\x01\x02\x03\x00\x05\x06\x07\xff", 8);
    const auto verifier = std::make_shared<HMACResponseVerifier>(nonce);
    const std::string signature = Engine::ToHex(Engine::HmacSha1(nonce, answer.body));
    std::string upper = signature;
    std::ranges::transform(upper, upper.begin(), [](unsigned char c) { return std::toupper(c); });
    std::string wrong = signature;
    wrong[5] = wrong[5] == '0' ? '1' : '0';
    const std::string invalid = "Invalid hmac string: ", failed = "HMAC verification failed";

    const struct {
        std::string header, warning;
        bool isAccepted;
    } cases[] = {
        {"sha1=" + signature, "", true},
        {"sha1=" + upper + "; v=1", "", true},
        {"sha1=" + wrong, failed, false},
        {"sha1=" + signature.substr(1), failed, false},
        {"md5=" + signature, invalid, false},
        {"sha1=", invalid, false},
        {"", "", false},
    };
    for (const auto& c : cases) {
        const std::size_t before = app.Logged(Engine::LogLevel::Warning).size();
        answer.headers = {{"tv-content-hmac", {c.header}}};
        const auto request = Request<Stock>::Make(app.Http(), Uri("https://a.example/"), HttpMethod::Get);
        Finished(app, request->WithResponseVerifier(verifier));
        EXPECT_EQ(request->Error() ? request->Error()->Text() : "",
                  c.isAccepted ? "" : "VERIFICATION_ERROR: Verification failed")
            << c.header;
        const auto warnings = app.Logged(Engine::LogLevel::Warning);
        EXPECT_EQ(warnings.size() - before, c.warning.empty() ? 0u : 1u) << c.header;
        if (!c.warning.empty()) EXPECT_THAT(warnings.back(), HasSubstr(c.warning));
    }
    answer.headers.clear();
    EXPECT_FALSE(verifier->Verify(answer));
    answer.headers = {{"TV-CONTENT-HMAC", {"sha1=" + signature}}};
    EXPECT_TRUE(verifier->Verify(answer));
    answer.body.back() = ']';
    EXPECT_FALSE(verifier->Verify(answer));
}

}  // namespace
