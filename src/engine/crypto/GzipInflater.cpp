#include "engine/crypto/GzipInflater.h"

#include <zlib.h>

#include <string>

#include "engine/core/Error.h"

namespace Engine {

GzipInflater::GzipInflater() : _stream(std::make_unique<z_stream_s>()) {
    constexpr int kGzipOnly = 16;
    if (inflateInit2(_stream.get(), MAX_WBITS + kGzipOnly) != Z_OK) throw Exception("unpacking can't begin");
}

GzipInflater::~GzipInflater() { inflateEnd(_stream.get()); }

void GzipInflater::Add(std::string_view packed, FunctionRef<void(std::string_view)> unpacked) {
    char buffer[16 * 1024];
    _stream->next_in = reinterpret_cast<Bytef*>(const_cast<char*>(packed.data()));
    _stream->avail_in = static_cast<uInt>(packed.size());
    do {
        if (_complete) {
            if (_stream->avail_in == 0) return;
            inflateReset(_stream.get());  // one file may follow another
            _complete = false;
        }
        _stream->next_out = reinterpret_cast<Bytef*>(buffer);
        _stream->avail_out = sizeof buffer;
        const int result = inflate(_stream.get(), Z_NO_FLUSH);
        _complete = result == Z_STREAM_END;
        if (!_complete && result != Z_OK && result != Z_BUF_ERROR) {
            throw Exception(std::string("packed data is damaged: ") + (_stream->msg ? _stream->msg : zError(result)));
        }
        if (const std::size_t size = sizeof buffer - _stream->avail_out) unpacked({buffer, size});
    } while (_stream->avail_in > 0 || _stream->avail_out == 0);
}

void GzipInflater::Finish() const {
    if (!_complete) throw Exception("packed data was cut off");
}

}  // namespace Engine
