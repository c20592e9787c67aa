#include "engine/render/PictureFile.h"

#include <utility>

#include "engine/core/Error.h"
#include "engine/core/Log.h"
#include "engine/render/Pictures.h"

namespace Engine {

PictureFile::PictureFile(std::string path, std::string content) : _path(std::move(path)), _content(std::move(content)) {
    const PixelArea size = SizeOfPicture(_content);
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

void PictureFile::ReadNow() {
    try {
        if (!_content.empty()) _pixels = ReadPicture(_content);
        if (!IsBaked(_content)) SpreadColors(_pixels);
    } catch (...) {
        _fault = CurrentError()->Text();
        _content.clear();
    }
    if (_pixels.IsEmpty()) _pixels = Pixels(_width, _height);
}

}  // namespace Engine
