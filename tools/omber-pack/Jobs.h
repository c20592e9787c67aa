#pragma once

#include <cstdint>
#include <filesystem>
#include <functional>
#include <map>
#include <nlohmann/json_fwd.hpp>
#include <string>
#include <string_view>
#include <vector>

namespace Pack {

// A fingerprint of everything that a result depends on.
class Key {
public:
    Key& Add(std::string_view bytes);
    std::string Text() const;

private:
    std::uint64_t _hash = 14695981039346656037ull;
};

// Makes files, several at a time, and only those whose sources have changed since they were made. What is done stays
// done, however a run ends.
class Jobs {
public:
    explicit Jobs(std::filesystem::path output);

    // The function makes the file at the given path; it throws when it can't. More files may lie beside it, under its
    // name with a dot and something behind it.
    void Add(std::string name, const Key& key, std::function<void(const std::filesystem::path& path)> make);
    // Runs what is needed, and removes what nobody asked for any more. Answers how many files were made. Throws when
    // some couldn't be, after all others.
    int Run();

private:
    struct Job {
        std::string name, key;
        std::function<void(const std::filesystem::path&)> make;
    };

    // A job's file and all that lies beside it, as far as it is there.
    std::vector<std::filesystem::path> FilesOf(const std::string& name) const;
    // Its file is there, and none was emptied.
    bool IsWhole(const std::string& name) const;
    void Remove(const std::string& name) const;
    void WriteList() const;

    std::filesystem::path _output;
    std::map<std::string, std::string> _made;  // name to key, kept in made.txt
    std::vector<Job> _jobs;
};

std::string ReadFile(const std::filesystem::path& path);
// Throws with the file's name when it is broken.
nlohmann::ordered_json ReadJson(const std::filesystem::path& path);
// A file that holds this already keeps its age.
void WriteFile(const std::filesystem::path& path, std::string_view content);

}  // namespace Pack
