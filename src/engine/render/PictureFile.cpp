#include "engine/render/PictureFile.h"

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

}  // namespace

PictureFile::PictureFile(std::string path, LateFile file) : _path(std::move(path)), _file(std::move(file)) {
    const PixelArea size = SizeOf(_file);
    _width = size.width;
    _height = size.height;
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

Pixels PictureFile::ReadChecked() const {
    const std::string content = _file.Read();
    Pixels pixels = ReadPicture(content);
    if (pixels.width != _width || pixels.height != _height) throw Exception("it has another size than before");
    if (!IsBaked(content)) SpreadColors(pixels);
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
}

}  // namespace Engine
