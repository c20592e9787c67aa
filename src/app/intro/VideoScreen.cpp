#include "app/intro/VideoScreen.h"

#include "async/executors/Defer.h"
#include "engine/audio/VideoPlayer.h"
#include "engine/core/Log.h"
#include "engine/text/Format.h"
#include "engine/ui/LayoutGroups.h"

namespace Tavrin::Omber::GUI {

using namespace Engine;
using Tessel::NextFrame;
using Tessel::Routine;

void VideoScreen::Fields(FieldVisitor& v) {
    v("_videoPlayer", _videoPlayer);
    v("_screen", _screen);
}

void VideoScreen::OnStart() {
    _videoPlayer->Ready.Connect(Owned(), [this] { FitScreen(); });
}

void VideoScreen::FitScreen() {
    const Vector2 size{static_cast<float>(_videoPlayer->Width()), static_cast<float>(_videoPlayer->Height())};
    RectTransform& rect = *_screen->Object().Rect();
    rect.SetSizeDelta(size);
    const float ratio = size.x / size.y;
    if (auto* fitter = _screen->Get<RatioFitter>()) fitter->SetRatio(ratio);
    Log::Debug(Format("Video args: width[{0}], height[{1}], screenT[{2}], ratio[{3}]", size.x, size.y,
                      Format("{0} x {1}", rect.Rect().width, rect.Rect().height), ratio));
}

Routine VideoScreen::Play() {
    VideoPlayer& player = *_videoPlayer;
    RawImage& screen = *_screen;
    bool isPlaying = true;
    Connections connections;
    player.Ended.Connect(connections, [&isPlaying] { isPlaying = false; });
    player.Failed.Connect(connections, [&isPlaying] { isPlaying = false; });
    const Tessel::Defer stop([this] {
        if (_videoPlayer) _videoPlayer->Stop();
    });
    const auto goesOn = [&] { return IsPresent() && !_skip && isPlaying; };

    _skip = false;
    screen.SetEnabled(false);
    player.Play();
    while (goesOn() && !screen.Texture()) co_yield NextFrame;
    if (IsPresent()) screen.SetEnabled(true);
    while (goesOn()) co_yield NextFrame;
}

}  // namespace Tavrin::Omber::GUI
