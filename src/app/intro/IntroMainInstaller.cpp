/*
 * Runs the title from its scene: sets up the dialogs and the start panel, sees to the download,
 * and hands over to the IntroPresenter. If everything is there already, the title music and the
 * presenter follow at once. Otherwise the player is told the size, and the download runs beside
 * the opening and the presenter. The panel of the terms and the opening are made from templates
 * only when their turn comes.
 */
#include "app/intro/IntroMainInstaller.h"

#include "app/Launch.h"
#include "app/intro/FirstLoginPanel.h"
#include "app/intro/Opening.h"
#include "async/executors/Executor.h"
#include "async/util/CommonUtility.h"
#include "engine/assets/Assets.h"
#include "engine/core/Error.h"
#include "engine/render/PictureLoads.h"
#include "engine/scene/OwnedObject.h"
#include "engine/scene/Templates.h"
#include "engine/text/Format.h"
#include "ui/common/PresetMusicPlayingArgs.h"
#include "ui/shell/CheckPanel.h"
#include "ui/shell/CommonDialogs.h"
#include "ui/shell/WarningPanels.h"

namespace Tavrin::Omber::GUI {

using namespace Engine;
using Common::Audio::PresetMusicPlayingArgs;
using Tessel::NextFrame;
using Tessel::Routine;

namespace {

// Until everything is there. After each failure the player decides when to try again.
Routine Download(Dunmore::IDownloader& downloader, IWarningView& warning) {
    for (;;) {
        // Each round asks for a new download, and only one without an error leaves the loop.
        const auto download = downloader.Download();
        co_yield download->Do();
        if (!download->Error()) co_return;
        co_yield WarningViewExtension::Show(warning, download->Error());
    }
}

// Makes the panel of the terms for as long as it is shown.
class FirstLogin final : public IFirstLoginView {
public:
    FirstLogin(App& app, std::string panel, RectTransform& place)
        : _app(app), _panel(std::move(panel)), _place(&place) {}

    Routine Show() override {
        const auto source = _app.Part<Assets>().Load<Template>(_panel);
        while (!_app.Part<PictureLoads>().AreReady()) co_yield NextFrame;
        // Made inactive, so that Initialize can find and connect the parts before anything is
        // seen; the panel's own Show makes it active.
        const OwnedObject page(Instantiate(source, {.parent = &_place->Object(), .inactive = true}));
        auto* const panel = page ? page->Get<FirstLoginPanel>() : nullptr;
        // Reached both when no page could be made and when the page has no FirstLoginPanel on it.
        if (!panel) throw Exception("the terms can't be shown; the log says why");
        panel->Initialize();
        co_yield panel->Show();
    }

private:
    App& _app;
    std::string _panel;
    Ref<RectTransform> _place;
};

}  // namespace

void IntroMainInstaller::Fields(FieldVisitor& v) {
    v("_startPanel", _startPanel);
    v("_dialogs", _dialogs);
    v("_firstLoginPanel", _firstLoginPanel);
    v("_termsPlace", _termsPlace);
    v("_opening", _opening);
}

Routine IntroMainInstaller::Resolve(IntroServices services, Common::Audio::IAudioManagerPresenter& audioPresenter,
                                    Common::IBackButtonRegister& backButtonRegister, IWarningView& globalWarningView,
                                    IntroResult& result) {
    _dialogs->Initialize(backButtonRegister, &audioPresenter);
    _startPanel->Initialize(services.app, *_dialogs->checkPanelSmall, backButtonRegister);
    // The presenter is given this object and the others by reference. All of them live in the
    // frame of Resolve, which lasts until the presenter has run, on either way below.
    FirstLogin firstLogin(services.app, _firstLoginPanel, *_termsPlace);
    IntroPresenter presenter(*_startPanel, *_dialogs->warning, firstLogin, services, result);

    audioPresenter.SwitchSnapshot(Common::Audio::MusicSnapshot::UI);

    Dunmore::IDownloader& downloader = services.downloader;
    // When films are skipped the download is completed first, so that the check below can take the
    // way without the movie.
    if (services.app.Part<Launch>().skipsFilms) co_yield Download(downloader, globalWarningView);
    // Equal numbers mean that nothing is left to fetch, which includes a total of zero.
    if (downloader.Progress() == downloader.Total()) {
        audioPresenter.PlayMusic(PresetMusicPlayingArgs::TitleMusicPresetArgs());
        co_yield presenter.Run(true);
        co_return;
    }

    const std::string size = CommonUtility::FormatSize(static_cast<std::uint64_t>(downloader.Size()));
    // The text and its arguments are locals of the coroutine, so they are still there while the
    // warning waits for the player.
    const FormatValue args[]{size};
    co_yield WarningViewExtension::Show(globalWarningView, "Metagame/download_size", args);

    // The movie has a tune of its own.
    audioPresenter.PlayMusic({.AudioKey = "music_opening", .Loop = false, .CrossFade = 0});
    // Download and title take turns in one executor, so the player can watch and go on while files
    // still arrive.
    Tessel::Executor both;
    both.Add(Download(downloader, globalWarningView));
    // The lambda captures nothing on purpose of lifetime: it is a temporary that is gone after
    // this statement, and captures would go with it. What is passed as a parameter is kept in the
    // coroutine's own frame, and the objects referred to outlive the Join.
    both.Add([](auto& self, auto& presenter, auto& audio, const auto& downloader) -> Routine {
        co_yield self.PlayOpening(downloader);
        audio.PlayMusic(PresetMusicPlayingArgs::TitleMusicPresetArgs());
        co_yield presenter.Run(false);
    }(*this, presenter, audioPresenter, downloader));
    // Waits for both, so Resolve can't end with a download unfinished, even if the presenter is
    // done early.
    co_yield both.Join();
}

Routine IntroMainInstaller::PlayOpening(const Dunmore::IDownloader& downloader) {
    const auto source = Part<Assets>().Load<Template>(_opening);
    while (!Part<PictureLoads>().AreReady()) co_yield NextFrame;
    const OwnedObject opening(Instantiate(source));
    // An opening that can't be made is no error: the title simply follows at once.
    if (!opening) co_return;
    // The presenter uses parts of the opening, which is declared before it and is therefore
    // destroyed after it.
    OpeningPresenter presenter(*opening->GetInChildren<IOpeningView>(), *opening->GetInChildren<IVideoScreen>(),
                               downloader);
    co_yield presenter.Run();
}

}  // namespace Tavrin::Omber::GUI
