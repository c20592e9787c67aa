#pragma once

#include <cstdint>
#include <string>

#include "engine/core/Error.h"

namespace Engine {

// The device won't give or keep a file. The text names it, for the log.
class FileError final : public Error {
public:
    using Error::Error;
    std::string Code() const override { return "STORAGE_FAILED"; }
};

// A file that is open for reading, by any thread. Whoever has it can read it, even when its name is gone.
class OpenFile {
public:
    // Throws when there is no such file.
    explicit OpenFile(std::string path);
    OpenFile(const OpenFile&) = delete;
    OpenFile& operator=(const OpenFile&) = delete;
    ~OpenFile();

    std::uint64_t Size() const { return _size; }  // when it was opened
    // Throws when there are fewer bytes.
    std::string Read(std::uint64_t offset, std::uint64_t length) const;

private:
    std::string _path;
    int _file;
    std::uint64_t _size = 0;
};

}  // namespace Engine
