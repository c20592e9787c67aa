#include "app/Game.h"

#include "app/Classes.h"
#include "app/Pages.h"
#include "async/executors/Coroutine.h"
#include "engine/Project.h"
#include "engine/assets/Assets.h"
#include "engine/core/App.h"

namespace Tavrin::Omber {

using namespace Engine;

namespace {

Routine Play(App& app) {
    Pages pages(app);
    for (;;) {
        co_yield pages.Show("title");
        co_yield pages.WaitForButton("Begin");
        if (pages.WentBack()) co_return;
        co_yield pages.Show("home");
        co_yield pages.WaitForButton("FunctionBar/Ball");
    }
}

}  // namespace

void OpenContent(App& app, const std::string& content, const std::string& baked) {
    Assets& assets = app.Part<Assets>();
    assets.AddSource(std::make_shared<FolderSource>(baked));
    assets.AddSource(std::make_shared<FolderSource>(content));
    OpenProject(app, RegisterGame);
}

Game::Game(App& app) {
    _executor.Add(Play(app));
    app.At(Phase::Update, 0, [this, &app] {
        _executor.Resume(app.Clock().Delta());
        if (_executor.Empty()) app.Quit();
    });
}

}  // namespace Tavrin::Omber
