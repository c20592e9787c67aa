/*
 * Wraps POSIX calls and std::filesystem so that a failed read, write, move or deletion throws with
 * the path in its text, while the questions about what exists answer false on an error. Content
 * goes either straight into the emptied target, or through a NewFile that is filled in the same
 * folder, flushed and then renamed over the target. One group of functions keeps a mark in a
 * file's modification time, and PassingFolder ties a temporary folder to the life of an object.
 */
#include "engine/io/Files.h"

#include <fcntl.h>
#include <sys/stat.h>
#include <unistd.h>

#include <algorithm>
#include <cerrno>
#include <cstdlib>
#include <filesystem>
#include <system_error>

#include "engine/io/OpenFile.h"

namespace Engine {

Paths::Paths(App&) { throw Exception("nobody has said where the program's files lie"); }

namespace Files {
namespace {

namespace fs = std::filesystem;

// One second after the epoch, which a fresh write doesn't leave behind. IsChecked compares it to
// the nanosecond.
constexpr timespec kChecked{.tv_sec = 1, .tv_nsec = 0};

[[noreturn]] void Fail(std::string_view what, const std::string& path, const std::error_code& error) {
    throw Exception(
        std::make_shared<const FileError>("can't " + std::string(what) + " \"" + path + "\": " + error.message()));
}
// Takes the reason from errno, so it has to come right after the failed call.
[[noreturn]] void Fail(std::string_view what, const std::string& path) {
    Fail(what, path, std::error_code(errno, std::generic_category()));
}

// A file being written. It has no name until it is whole, if the file system can do that: nothing is left of it when
// the program is killed.
class NewFile {
public:
    // Made in the target's own folder, because rename can't cross file systems.
    explicit NewFile(const std::string& path)
        : _path(path), _file(open(FolderOf(path).c_str(), O_TMPFILE | O_WRONLY | O_CLOEXEC, S_IRUSR | S_IWUSR)) {
        if (_file >= 0) return;
        // mkostemp puts the real letters into _name, which the destructor needs to remove the
        // file.
        _name = path + ".XXXXXX";
        _file = mkostemp(_name.data(), O_CLOEXEC);
        if (_file < 0) Fail("write", path);
    }
    NewFile(const NewFile&) = delete;
    NewFile& operator=(const NewFile&) = delete;
    ~NewFile() {
        close(_file);
        if (!_name.empty()) unlink(_name.c_str());
    }

    void Write(std::string_view content) {
        while (!content.empty()) {
            // The system may take less than it is offered: if 4 of 10 bytes go, the next round
            // offers the other 6. An interrupted call is simply repeated.
            const ssize_t written = write(_file, content.data(), content.size());
            if (written < 0 && errno != EINTR) Fail("write", _path);
            if (written > 0) content.remove_prefix(static_cast<std::size_t>(written));
        }
    }
    // Puts it in the place of what was there.
    void Finish() {
        // The order matters: the content is flushed before rename gives it the target's name, or a
        // crash could leave that name on incomplete content.
        if (fsync(_file) != 0 || !HasName() || rename(_name.c_str(), _path.c_str()) != 0) Fail("write", _path);
        // After the rename nothing is left under this name; an empty one tells the destructor not
        // to unlink.
        _name.clear();
    }

private:
    // Only a file with a name can replace another. This one is nobody else's as long as the file is open.
    bool HasName() {
        if (!_name.empty()) return true;
        const std::string file = std::to_string(_file);
        // Process 4711 with descriptor 5 gives "save.json.4711-5". A leftover of that name would
        // make linkat fail, so it is unlinked first.
        std::string name = _path + "." + std::to_string(getpid()) + "-" + file;
        unlink(name.c_str());
        // The entry in /proc is a symbolic link; following it links the open file itself.
        if (linkat(AT_FDCWD, ("/proc/self/fd/" + file).c_str(), AT_FDCWD, name.c_str(), AT_SYMLINK_FOLLOW) != 0)
            return false;
        _name = std::move(name);
        return true;
    }

    const std::string _path;
    int _file;
    std::string _name;
};

}  // namespace

std::string Read(const std::string& path, std::size_t most) {
    const OpenFile file(path);
    return file.Read(0, std::min<std::uint64_t>(most, file.Size()));
}

void Write(const std::string& path, std::string_view content) {
    std::ofstream stream = OpenForWriting(path);
    try {
        stream.write(content.data(), static_cast<std::streamsize>(content.size()));
        // Closing pushes out what is still buffered. Left to the stream's destructor, a failure
        // there would go unnoticed.
        stream.close();
    } catch (const std::ios_base::failure&) {
        Fail("write", path);
    }
}

void WriteAtomically(const std::string& path, std::string_view content) {
    CreateFolder(FolderOf(path));
    NewFile file(path);
    file.Write(content);
    file.Finish();
}

std::ofstream OpenForWriting(const std::string& path) {
    std::ofstream stream(path, std::ios::binary | std::ios::trunc);
    if (!stream) Fail("write", path);
    // Set after the check above, so that a failed opening throws a FileError with the path and not
    // the stream's own exception.
    stream.exceptions(std::ios::failbit | std::ios::badbit);
    return stream;
}

bool Exists(const std::string& path) {
    std::error_code ignored;
    return fs::is_regular_file(path, ignored);
}

bool FolderExists(const std::string& path) {
    std::error_code ignored;
    return fs::is_directory(path, ignored);
}

void CreateFolder(const std::string& path) {
    std::error_code error;
    fs::create_directories(path, error);
    if (error) Fail("make the folder", path, error);
}

void Move(const std::string& from, const std::string& to) {
    std::error_code error;
    fs::rename(from, to, error);
    if (error) Fail("move to \"" + to + "\" the file", from, error);
}

void SetAside(const std::string& path) {
    std::string aside;
    // Move would replace a file of the new name, so this counts up to the first free one.
    for (int i = 1; fs::exists(aside = path + ".unreadable-" + std::to_string(i)); ++i) {
    }
    Move(path, aside);
}

void Delete(const std::string& path) {
    std::error_code error;
    fs::remove_all(path, error);
    if (error) Fail("delete", path, error);
}

void MarkAsChecked(const std::string& path) {
    const timespec times[] = {kChecked, kChecked};
    utimensat(AT_FDCWD, path.c_str(), times, 0);  // where that can't be done, it is checked again
}

// Null stands for the present time, which no longer equals kChecked.
void MarkAsDamaged(const std::string& path) { utimensat(AT_FDCWD, path.c_str(), nullptr, 0); }

bool IsChecked(const std::string& path) {
    struct stat status{};
    return stat(path.c_str(), &status) == 0 && status.st_mtim.tv_sec == kChecked.tv_sec &&
           status.st_mtim.tv_nsec == kChecked.tv_nsec;
}

// Judges the normal form: "a/../b" becomes "b" and passes, "a/../../b" becomes "../b" and throws.
// A zero byte is refused because system calls would end the path there.
std::string JoinSafe(const std::string& root, std::string_view name) {
    const fs::path below = fs::path(name).lexically_normal();
    if (below.empty() || below == "." || below.is_absolute() || *below.begin() == ".." ||
        name.find('\0') != std::string_view::npos) {
        throw Exception("\"" + std::string(name) + "\" leads out of its folder");
    }
    return (fs::path(root) / below).string();
}

std::string FolderOf(const std::string& path) {
    const std::string folder = fs::path(path).parent_path().string();
    // A bare "save.json" has an empty parent, which open wouldn't take as a folder.
    return folder.empty() ? "." : folder;
}

}  // namespace Files

PassingFolder::PassingFolder() : _path((std::filesystem::temp_directory_path() / "omber-XXXXXX").string()) {
    if (!mkdtemp(_path.data()))
        throw Exception("there is no room for passing files in \"" + Files::FolderOf(_path) + "\"");
}

PassingFolder::~PassingFolder() {
    std::error_code ignored;
    std::filesystem::remove_all(_path, ignored);
}

}  // namespace Engine
