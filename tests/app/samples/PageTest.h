#pragma once

#include <map>
#include <string>
#include <vector>

#include "app/Content.h"
#include "app/samples/PageStage.h"
#include "app/samples/SamplePages.h"
#include "engine/scene/PartOf.h"
#include "engine/testing/TestApp.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"

// A page of the game's own content with a prepared player, whose server answers as the test says:
//
//     struct MailboxTest : PageTest {
//         MailboxPanel& view = *stage.Make("pages/mailbox").Get<MailboxPanel>();
//         MailboxPresenter presenter{view, stage.Services()};
//     };
//     TEST_F(MailboxTest, …) {
//         answers["/p/mails"] = R"({"newMails": {}})";
//         stage.Work.Add(presenter.Run());
//         Run();
struct PageTest : testing::Test {
    struct Game : Engine::TestApp {
        Game() {
            SetScreen(1920, 1080);
            Tavrin::Omber::OpenContent(*this, "content", "build/content");
        }
    };

    // What still runs ends before the presenters that it belongs to.
    void TearDown() override { stage.Work.Clear(); }

    Game app;
    Tavrin::Omber::PageStage stage{app};
    // The data of answers, by the path of their calls, or the code of a refusal; to others there is none.
    std::map<std::string, std::string, std::less<>> answers;

    PageTest() {
        app.Http().answer = [this](const Engine::HttpRequest& request) -> std::optional<Engine::HttpResponse> {
            const std::string path =
                request.uri.Text().substr(request.uri.Text().find('/', std::string("http://").size()));
            const auto answer = answers.find(path);
            if (answer == answers.end()) return std::nullopt;
            const std::string& text = answer->second;
            const bool isRefusal = text[0] >= 'A' && text[0] <= 'Z';
            if (isRefusal) return Engine::HttpResponse{400, R"({"error": ")" + text + R"(", "description": ""})"};
            return Engine::HttpResponse{200, R"({"data": )" + text + "}"};
        };
    }
    void Run(int frames = 5) {
        for (int i = 0; i < frames; ++i) {
            app.Frames(1);
            stage.Work.Resume(1 / 60.0f);
        }
    }
    // What was sent to a path, call by call.
    std::vector<std::string> Sent(std::string_view path) {
        std::vector<std::string> bodies;
        for (const auto& request : app.Http().requests) {
            if (request.uri.Text().ends_with(path)) bodies.push_back(request.body.value_or(""));
        }
        return bodies;
    }
    void Press(const Engine::SceneObject& on, const char* button) {
        Part<Engine::Button>(on, button).Click();
        Run();
    }
    void PressBack() {
        app.Press(Engine::InputKey::Back);
        Run();
    }

    template <class T>
    static T& Part(const Engine::SceneObject& page, const char* path) {
        return Engine::PartOf<T>(page, path);
    }
    static std::string Text(const Engine::SceneObject& page, const char* label) {
        return Part<Engine::Label>(page, label).Text();
    }
};
