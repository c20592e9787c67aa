#pragma once

#include <memory>
#include <string_view>

#include "engine/core/FunctionRef.h"

struct z_stream_s;

namespace Engine {

// Unpacks a gzip stream that comes in pieces. A damaged one throws.
class GzipInflater {
public:
    GzipInflater();
    ~GzipInflater();

    // Hands on what the piece unpacks to, in pieces of at most 16 KiB.
    void Add(std::string_view packed, FunctionRef<void(std::string_view)> unpacked);
    // To be called after the last piece: throws when the stream was cut off.
    void Finish() const;

private:
    std::unique_ptr<z_stream_s> _stream;
    bool _complete = false;
};

}  // namespace Engine
