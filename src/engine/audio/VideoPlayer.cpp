/*
 * Shows still pictures against the real clock. Play only prepares; OnUpdate starts the clock,
 * looks up the picture of the moment in each update and stops at the end, so slow frames skip
 * pictures instead of delaying them.
 */
#include "engine/audio/VideoPlayer.h"

namespace Engine {

void VideoPlayer::Fields(FieldVisitor& v) {
    v("video", video);
    v(Key("screen").Optional(), screen);
}

void VideoPlayer::Play() {
    Stop();
    _state = State::Preparing;
    _readyFrame = Clock().FrameNumber() + 2;
    if (screen) screen->SetTexture({});
}

void VideoPlayer::Fail() {
    // Stopped before the signal, so that a listener may call Play again at once.
    Stop();
    Failed.Raise();
}

void VideoPlayer::OnUpdate() {
    if (_state == State::Preparing && Clock().FrameNumber() >= _readyFrame) {
        if (!video) return Fail();
        // Must be set before Texture is called, which gives nothing in any other state.
        _state = State::Playing;
        _started = Clock().RealTime();
        if (screen) screen->SetTexture(Texture());
        Ready.Raise();
    } else if (_state == State::Playing) {
        if (!video) return Fail();
        if (Seconds() >= video->length) {
            Stop();
            Ended.Raise();
        } else if (screen) {
            screen->SetTexture(Texture());
        }
    }
}

int VideoPlayer::Position() const { return _state == State::Playing ? static_cast<int>(Seconds() * 1000) : 0; }

AssetRef<Engine::Texture> VideoPlayer::Texture() const {
    if (_state != State::Playing || !video) return {};
    // Finds the first picture still to come; the one before it is shown. With pictures at 0 and 5,
    // second 3 shows the first. They must be sorted by their times.
    const auto next = std::ranges::upper_bound(video->pictures, Seconds(), {}, &Video::Picture::at);
    return next == video->pictures.begin() ? AssetRef<Engine::Texture>() : std::prev(next)->texture;
}

}  // namespace Engine
