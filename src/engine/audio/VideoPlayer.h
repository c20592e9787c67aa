#pragma once

#include <string>
#include <vector>

#include "engine/render/Texture.h"
#include "engine/ui/Image.h"

namespace Engine {

// What stands in for a film: still pictures, each shown from its time on. It is silent: whoever shows it plays its
// music, as loud as the player wants it. The video "name" is the file videos/<name>.json:
//
//     {"width": 1280, "height": 720, "length": 12, "pictures": [{"at": 0, "picture": "pictures/inn"}]}
class Video : public Asset {
public:
    struct Picture {
        float at = 0;  // in seconds
        std::string picture;
        AssetRef<Texture> texture;

        void Fields(FieldVisitor& v) {
            v("at", at);
            v("picture", picture);
        }
    };

    int width = 0, height = 0;
    float length = 0;  // in seconds
    std::vector<Picture> pictures;

    void Fields(FieldVisitor& v) {
        v("width", width);
        v("height", height);
        v("length", length);
        v("pictures", pictures);
    }
};

// Shows a video on an image, in real time. It is ready two frames after the call.
class VideoPlayer : public Component {
public:
    void Fields(FieldVisitor& v) override;
    void OnDisable() override { Stop(); }
    void OnUpdate() override;

    AssetRef<Engine::Video> video;
    Ref<RawImage> screen;

    void Play();
    void Stop() { _state = State::Stopped; }
    // Ends it with an error, as a broken film would.
    void Fail();

    // In milliseconds; 0 until it is ready.
    int Position() const;
    // In pixels; 0 without a video.
    int Width() const { return video ? video->width : 0; }
    int Height() const { return video ? video->height : 0; }
    // The picture of this moment; none until it is ready.
    AssetRef<Engine::Texture> Texture() const;

    Signal<> Ready, Ended, Failed;

private:
    enum class State { Stopped, Preparing, Playing };

    double Seconds() const { return Clock().RealTime() - _started; }

    State _state = State::Stopped;
    std::int64_t _readyFrame = 0;
    double _started = 0;  // in real time
};

}  // namespace Engine
