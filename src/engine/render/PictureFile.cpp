#include "engine/render/PictureFile.h"

#include <algorithm>
#include <utility>

#include "engine/core/Error.h"
#include "engine/core/Log.h"
#include "engine/render/Pictures.h"

namespace Engine {
namespace {

// Some say it only behind long notes.
PixelArea SizeOf(const LateFile& file) {
    try {
        return SizeOfPicture(file.beginning);
    } catch (const Exception&) {
        return SizeOfPicture(file.Read());
    }
}

bool HasNoClearPixel(const Pixels& pixels) {
    for (std::size_t i = 3; i < pixels.data.size(); i += 4) {
        if (pixels.data[i] != 255) return false;
    }
    return true;
}

int Half(int length) { return (length + 1) / 2; }

Pixels Whitened(const Pixels& pixels) {
    Pixels white(Half(pixels.width), Half(pixels.height));
    for (int y = 0; y < white.height; ++y) {
        const int below = std::min(2 * y + 1, pixels.height - 1);
        for (int x = 0; x < white.width; ++x) {
            const int right = std::min(2 * x + 1, pixels.width - 1);
            const int alpha = pixels.At(2 * x, 2 * y)[3] + pixels.At(right, 2 * y)[3] + pixels.At(2 * x, below)[3] +
                              pixels.At(right, below)[3];
            std::uint8_t* const to = white.At(x, y);
            to[0] = to[1] = to[2] = 255;
            to[3] = static_cast<std::uint8_t>((alpha + 2) / 4);
        }
    }
    return white;
}

}  // namespace

std::shared_ptr<PictureFile> PictureFile::SilhouetteOf(const PictureFile& file) {
    return std::shared_ptr<PictureFile>(new PictureFile(file, Half(file._width), Half(file._height)));
}

PictureFile::PictureFile(std::string path, LateFile file) : _path(std::move(path)), _file(std::move(file)) {
    const PixelArea size = SizeOf(_file);
    _width = size.width;
    _height = size.height;
    if (!_file.isWhole) _file = _file.Later();
}

Pixels PictureFile::Read() {
    State state = State::Asked;
    if (_state.compare_exchange_strong(state, State::Idle) || state == State::Idle) {
        ReadNow();  // no worker has begun
    } else {
        _state.wait(State::Reading);
        _state = State::Idle;
    }
    if (!_fault.empty()) Log::Error("the picture " + _path + " stays empty: " + std::exchange(_fault, {}));
    return std::exchange(_pixels, {});
}

void PictureFile::ReadAhead() {
    State state = State::Asked;
    if (!_state.compare_exchange_strong(state, State::Reading)) return;
    ReadNow();
    _state = State::Read;
    _state.notify_all();
}

Pixels PictureFile::ReadChecked() {
    const std::string content = _file.Take();
    Pixels pixels = ReadPicture(content);
    if (_isSilhouette) pixels = Whitened(pixels);
    if (pixels.width != _width || pixels.height != _height) throw Exception("it has another size than before");
    if (!IsBaked(content) && !_isSilhouette) SpreadColors(pixels);
    return pixels;
}

void PictureFile::ReadNow() {
    try {
        if (!_isBroken) _pixels = ReadChecked();
    } catch (...) {
        _fault = CurrentError()->Text();
        _isBroken = true;
    }
    if (_isBroken) _pixels = Pixels(_width, _height);
    _isOpaque = HasNoClearPixel(_pixels);
}

}  // namespace Engine
