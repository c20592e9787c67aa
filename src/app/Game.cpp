#include "app/Game.h"

#include "app/Classes.h"
#include "app/Pages.h"
#include "app/SamplePages.h"
#include "async/executors/Coroutine.h"
#include "engine/Project.h"
#include "engine/assets/Assets.h"
#include "engine/core/App.h"
#include "engine/core/Error.h"
#include "engine/scene/Templates.h"
#include "engine/ui/Input.h"
#include "ui/common/GameAudio.h"
#include "ui/common/PresetMusicPlayingArgs.h"

namespace Tavrin::Omber {

using namespace Engine;
using namespace Common::Audio;

namespace {

// The tunes of the title and of home follow each other over the same evening.
Routine Play(App& app) {
    auto& audio = app.Part<GameAudio>().Presenter();
    audio.SwitchSnapshot(MusicSnapshot::UI);
    audio.PlaySFX("evening", AudioSFXType::SFX, "evening", true, 0.5f, 1);
    Pages pages(app);
    for (;;) {
        audio.PlayMusic(PresetMusicPlayingArgs::TitleMusicPresetArgs());
        co_yield pages.Show("title");
        co_yield pages.WaitForButton("Begin");
        if (pages.WentBack()) co_return;
        audio.PlayMusic(PresetMusicPlayingArgs::MenuMusicPresetArgs());
        co_yield pages.Show("home");
        co_yield pages.WaitForButton("FunctionBar/Ball");
    }
}

// Its code fills the page first, and goes on while it comes in.
Routine RunPage(App& app, std::string name) {
    Pages pages(app);
    Tessel::Executor code;
    const SamplePage* const sample = FindSamplePage("pages/" + name);
    Tessel::Coroutine showing(pages.Show(name, [&](SceneObject& page) {
        if (sample) code.Add(sample->run(app, page));
        code.Resume(0);
    }));
    while (!app.Part<Input>().WentDown(InputKey::Back)) {
        showing.Resume(Tessel::Coroutine::Delta());
        code.Resume(Tessel::Coroutine::Delta());
        co_yield Tessel::NextFrame;
    }
}

Routine PlayPage(App& app, const std::string& name) {
    if (!app.Part<Assets>().Load<Template>("pages/" + name)) throw Exception("there is no page \"" + name + "\"");
    return RunPage(app, name);
}

}  // namespace

void OpenContent(App& app, const std::string& content, const std::string& baked) {
    Assets& assets = app.Part<Assets>();
    assets.AddSource(std::make_shared<FolderSource>(baked));
    assets.AddSource(std::make_shared<FolderSource>(content));
    OpenProject(app, RegisterGame);
    AddGameLoaders(app);
}

Game::Game(App& app) : Game(app, Play(app)) {}
Game::Game(App& app, const std::string& page) : Game(app, PlayPage(app, page)) {}

Game::Game(App& app, Tessel::Routine play) {
    _executor.Add(std::move(play));
    app.At(Phase::Update, 0, [this, &app] {
        _executor.Resume(app.Clock().Delta());
        if (_executor.Empty()) app.Quit();
    });
}

}  // namespace Tavrin::Omber
