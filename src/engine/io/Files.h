#pragma once

#include <fstream>
#include <string>
#include <string_view>

#include "engine/core/App.h"

namespace Engine {

// Files and folders, on any thread. What fails throws, with the path in its text.
namespace Files {

// All of it, or its first bytes.
std::string Read(const std::string& path, std::size_t most = std::string::npos);
void Write(const std::string& path, std::string_view content);

// The file holds either all of the new content or what it held before, whenever the program or the machine stops.
// Only its owner can read it. Folders that are missing are made.
void WriteAtomically(const std::string& path, std::string_view content);

// A new or emptied file. The stream throws when it can't write.
std::ofstream OpenForWriting(const std::string& path);

// Whether there is a file, no folder, under the path.
bool Exists(const std::string& path);
bool FolderExists(const std::string& path);
// With all folders above it; one that is there is fine.
void CreateFolder(const std::string& path);
// Replaces a file of the new name.
void Move(const std::string& from, const std::string& to);
// Keeps what makes no sense, a file or a folder, under a name that nothing has: FILE.unreadable-1 and so on.
void SetAside(const std::string& path);
// A file, or a folder with all that is in it; one that is missing is fine.
void Delete(const std::string& path);

// Says of a file that its content was checked, until it is changed or somebody finds it damaged all the same. The mark
// is its age: whatever is written has the present time.
void MarkAsChecked(const std::string& path);
void MarkAsDamaged(const std::string& path);
bool IsChecked(const std::string& path);

// The path of something below the root. Throws for a name that would lead elsewhere.
std::string JoinSafe(const std::string& root, std::string_view name);
// The folder that holds what the path names.
std::string FolderOf(const std::string& path);

}  // namespace Files

// A new folder that goes with the object.
class PassingFolder {
public:
    PassingFolder();
    PassingFolder(const PassingFolder&) = delete;
    PassingFolder& operator=(const PassingFolder&) = delete;
    ~PassingFolder();

    const std::string& Path() const { return _path; }

private:
    std::string _path;
};

// Where the program's files lie: installed at start, and readable on every thread from then on.
class Paths : public AppPart {
public:
    Paths(std::string data, std::string streaming) : _data(std::move(data)), _streaming(std::move(streaming)) {}
    // Nobody has said where: throws.
    explicit Paths(App&);

    // The program's own files.
    const std::string& DataPath() const { return _data; }
    // What came with the program; only read.
    const std::string& StreamingPath() const { return _streaming; }

private:
    std::string _data, _streaming;
};

// For tests and tools: the program's own files last no longer than the program.
class PassingPaths : private PassingFolder, public Paths {
public:
    PassingPaths() : Paths(PassingFolder::Path(), "") {}
};

}  // namespace Engine
