#pragma once

#include <map>
#include <memory>
#include <string>

#include "data/analytics/AnalyticsMock.h"
#include "net/Finish.h"
#include "net/backend/BackendClient.h"
#include "net/nimbra/NimbraContext.h"

// A player who is logged in, for the tests of pages. The server knows his state, and what else the test says:
//     LoggedIn player{app, R"({"coin": 5})"};
//     player.answers["/guild/assistants"] = R"({"guildAssistants": []})";
//     MailPresenter presenter(view, player.User());
class LoggedIn {
public:
    LoggedIn(Engine::TestApp& app, const std::string& state) : _app(app) {
        answers["/p/login"] = state;
        app.Http().answer = [this](const Engine::HttpRequest& request) { return Answer(request); };
        Tavrin::Omber::Backend::BackendClient client(
            {app.Http(), app.Clock(), Engine::Uri("https://a.example"), _key, {}});
        const auto account =
            Tavrin::Nimbra::NimbraTools::CreateClient(app.Http(), app.Clock(), {"https://a.example", "", "", "", _key})
                ->WithUser({"token", "", ""});
        const auto login = client.Login(account, 1, _analytics);
        if (Finished(app, login).Error()) throw Engine::Exception(login->Error());
        _user = login->Result();
        requests.clear();
    }
    LoggedIn(const LoggedIn&) = delete;
    LoggedIn& operator=(const LoggedIn&) = delete;
    ~LoggedIn() { _app.Http().answer = nullptr; }

    Tavrin::Omber::Backend::IBackendUser& User() const { return *_user; }

    std::map<std::string, std::string> answers;  // the data of each answer, by path; without one, the server refuses
    std::vector<std::string> requests;           // since the login: path and body

private:
    std::optional<Engine::HttpResponse> Answer(const Engine::HttpRequest& request) {
        const std::string path = request.uri.Text().substr(std::string("https://a.example").size());
        requests.push_back(path + " " + request.body.value_or(""));
        const auto answer = answers.find(path);
        if (answer == answers.end()) return Engine::HttpResponse{400, R"({"error": "REFUSED"})"};
        return Engine::HttpResponse{200, R"({"meta": {"t1": 1, "t2": 1}, "data": )" + answer->second + "}"};
    }

    Engine::TestApp& _app;
    const Tavrin::Crypto::KeyHolderPtr _key = std::make_shared<Tavrin::Crypto::KeyHolder>("key");
    Tavrin::Omber::Analytics::AnalyticsMock _analytics;
    std::shared_ptr<Tavrin::Omber::Backend::IBackendUser> _user;
};
