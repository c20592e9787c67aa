#pragma once

#include "async/executors/Routine.h"
#include "engine/scene/Component.h"

namespace Engine {
class RawImage;
class VideoPlayer;
}  // namespace Engine

namespace Tavrin::Omber::GUI {

class IVideoScreen {
public:
    virtual ~IVideoScreen() = default;
    // Ends with the film, however that ends.
    virtual Tessel::Routine Play() = 0;
    virtual void Skip() = 0;
};

// Plays a film that may be skipped.
class VideoScreen : public Engine::Component, public IVideoScreen {
public:
    void Fields(Engine::FieldVisitor& v) override;
    static void Methods(Engine::MethodList& m) { m("Skip", &VideoScreen::Skip); }
    void OnStart() override;

    Tessel::Routine Play() override;
    void Skip() override { _skip = true; }

private:
    void FitScreen();

    Engine::Ref<Engine::VideoPlayer> _videoPlayer;
    Engine::Ref<Engine::RawImage> _screen;
    bool _skip = false;
};

}  // namespace Tavrin::Omber::GUI
