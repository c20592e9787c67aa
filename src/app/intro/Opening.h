#pragma once

#include <cstdint>
#include <optional>
#include <string>

#include "app/intro/Subtitles.h"
#include "app/intro/VideoScreen.h"
#include "assets/bundles/IBundleCache.h"

namespace Engine {
class Animator;
class Image;
class Label;
}  // namespace Engine

namespace Tavrin::Omber::GUI {

class IOpeningView {
public:
    virtual ~IOpeningView() = default;
    // Bytes of the download that runs meanwhile.
    virtual void DisplayProgress(std::int64_t progress, std::int64_t total) = 0;
};

// What lies over the opening movie: subtitles, the way to skip it, and how far the download has come.
class OpeningView : public Engine::Component, public IOpeningView {
public:
    void Fields(Engine::FieldVisitor& v) override;
    static void Methods(Engine::MethodList& m) { m("ShowSkipButton", &OpeningView::ShowSkipButton); }
    void OnCreate() override;
    void OnUpdate() override;

    void DisplayProgress(std::int64_t progress, std::int64_t total) override;
    // For a touch of the movie.
    void ShowSkipButton();

private:
    const std::string& SubtitlesOf(std::string_view language) const;

    Engine::Ref<Engine::Label> _textProgressCurrrnet, _textProgressTotal, _textSubtitle;
    Engine::Ref<Engine::Image> _progressBar;
    std::string _enusSrt, _zhtwSrt, _zhcnSrt, _jajpSrt, _kokrSrt;  // files
    Engine::Ref<Engine::VideoPlayer> _videoPlayer;
    Engine::Ref<Engine::Animator> _animator;  // "Click" brings the skip button
    std::optional<Srt::SubtitlePlayer> _subtitlePlayer;
    std::int64_t _progress = -1;
};

// Plays the movie, and shows beside it how far the download has come; it doesn't wait for that.
class OpeningPresenter {
public:
    OpeningPresenter(IOpeningView& view, IVideoScreen& videoScreen, const Dunmore::IDownloader& downloader)
        : _view(view), _videoScreen(videoScreen), _downloader(downloader) {}

    // The presenter outlives it.
    Tessel::Routine Run();

private:
    IOpeningView& _view;
    IVideoScreen& _videoScreen;
    const Dunmore::IDownloader& _downloader;
};

}  // namespace Tavrin::Omber::GUI
