/*
 * Opens a regular file once and then serves reads at given offsets from its descriptor. The
 * constructor settles the size and refuses what isn't a regular file; Read returns exactly the
 * bytes asked for or throws.
 */
#include "engine/io/OpenFile.h"

#include <fcntl.h>
#include <sys/stat.h>
#include <unistd.h>

#include <cerrno>
#include <cstring>

namespace Engine {
namespace {

[[noreturn]] void Fail(const std::string& path, std::string_view fault) {
    throw Exception(std::make_shared<const FileError>("can't read \"" + path + "\": " + std::string(fault)));
}

}  // namespace

// O_NONBLOCK keeps the opening of a pipe from waiting for a writer; the check below then refuses
// the pipe.
OpenFile::OpenFile(std::string path)
    : _path(std::move(path)), _file(open(_path.c_str(), O_RDONLY | O_CLOEXEC | O_NONBLOCK)) {
    if (_file < 0) Fail(_path, std::strerror(errno));
    struct stat status{};
    if (fstat(_file, &status) != 0 || !S_ISREG(status.st_mode)) {
        // The destructor doesn't run when the constructor throws, so the descriptor is closed by
        // hand.
        close(_file);
        Fail(_path, "it is no file");
    }
    _size = static_cast<std::uint64_t>(status.st_size);
}

OpenFile::~OpenFile() { close(_file); }

std::string OpenFile::Read(std::uint64_t offset, std::uint64_t length) const {
    std::string bytes;
    int error = 0;
    bytes.resize_and_overwrite(length, [&](char* into, std::size_t) {
        std::size_t done = 0;
        while (done < length) {
            // pread leaves the shared file position alone, so threads don't disturb each other.
            const ssize_t count = pread(_file, into + done, length - done, static_cast<off_t>(offset + done));
            if (count < 0 && errno == EINTR) continue;
            if (count < 0) error = errno;
            if (count <= 0) break;
            done += static_cast<std::size_t>(count);
        }
        return done;
    });
    // Of a 10-byte file, offset 4 and length 8 yield 6 bytes and then a count of 0. With no error
    // noted, that reads as ending too early.
    if (bytes.size() < length) Fail(_path, error ? std::strerror(error) : "it ends too early");
    return bytes;
}

}  // namespace Engine
