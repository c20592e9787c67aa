#pragma once

#include <atomic>
#include <string>

#include "engine/render/Texture.h"

namespace Engine {

// The file of a texture's picture, which is read as often as its pixels are needed: on the spot, or ahead by a worker.
class PictureFile {
public:
    // Throws when its first bytes show no picture of a sensible size.
    PictureFile(std::string path, std::string content);

    int Width() const { return _width; }
    int Height() const { return _height; }

    // Waits only while a worker is at it. A broken file is logged and gives a clear picture.
    Pixels Read();
    // A worker is going to call ReadAhead().
    void Ask() { _state = State::Asked; }
    void ReadAhead();
    // A worker will have read it soon.
    bool IsComing() const { return _state == State::Asked || _state == State::Reading; }

private:
    enum class State { Idle, Asked, Reading, Read };

    void ReadNow();

    std::string _path, _content;  // the second is empty once it turned out to be broken
    int _width, _height;
    std::atomic<State> _state = State::Idle;
    // Of whoever reads; of the main thread otherwise.
    Pixels _pixels;
    std::string _fault;
};

}  // namespace Engine
