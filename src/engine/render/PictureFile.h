#pragma once

#include <atomic>
#include <memory>
#include <string>

#include "engine/assets/Assets.h"
#include "engine/render/Texture.h"

namespace Engine {

// The file of a texture's picture, which is read as often as its pixels are needed: on the spot, or ahead by a worker.
class PictureFile {
public:
    // Throws when its first bytes show no picture of a sensible size.
    PictureFile(std::string path, LateFile file);
    // The same shape in plain white and half the size, for what is drawn in one colour over a picture.
    static std::shared_ptr<PictureFile> SilhouetteOf(const PictureFile& file);

    int Width() const { return _width; }
    int Height() const { return _height; }
    // Known once it was read.
    bool IsOpaque() const { return _isOpaque; }

    // Waits only while a worker is at it. A broken file is logged and gives a clear picture.
    Pixels Read();
    // A worker is going to call ReadAhead().
    void Ask() { _state = State::Asked; }
    void ReadAhead();
    // Whether that is still to be waited for.
    bool IsComing() const { return _state == State::Asked || _state == State::Reading; }

private:
    enum class State { Idle, Asked, Reading, Read };

    PictureFile(const PictureFile& file, int width, int height)
        : _path(file._path), _file(file._file.Later()), _width(width), _height(height), _isSilhouette(true) {}
    Pixels ReadChecked();
    void ReadNow();

    std::string _path;
    LateFile _file;
    int _width, _height;
    bool _isSilhouette = false;
    bool _isBroken = false;
    std::atomic<bool> _isOpaque = false;
    std::atomic<State> _state = State::Idle;
    // Of whoever reads; of the main thread otherwise.
    Pixels _pixels;
    std::string _fault;
};

}  // namespace Engine
