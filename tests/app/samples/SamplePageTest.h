#pragma once

#include <string>

#include "app/Content.h"
#include "app/samples/SamplePages.h"
#include "async/executors/Executor.h"
#include "engine/assets/Assets.h"
#include "engine/scene/Templates.h"
#include "engine/testing/TestApp.h"

// A page of the game's own content, with the code that shows it.
struct SamplePageTest : testing::Test {
    Engine::TestApp app;
    Engine::SceneObject* page = nullptr;
    Tavrin::Tessel::Executor executor;

    explicit SamplePageTest(const std::string& name) {
        app.SetScreen(1920, 1080);
        Tavrin::Omber::OpenContent(app, "content", "build/content");
        page = Engine::Instantiate(app.Part<Engine::Assets>().Load<Engine::Template>(name));
        executor.Add(Tavrin::Omber::FindSamplePage(name)->run(app, *page));
    }
    void Run(float seconds) {
        for (float time = 0; time < seconds; time += 1 / 60.0f) {
            app.Frames(1);
            executor.Resume(1 / 60.0f);
        }
    }
};
