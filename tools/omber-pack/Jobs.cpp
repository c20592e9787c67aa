#include "omber-pack/Jobs.h"

#include <algorithm>
#include <atomic>
#include <cstdio>
#include <fstream>
#include <mutex>
#include <nlohmann/json.hpp>
#include <set>
#include <sstream>
#include <thread>

#include "engine/core/Error.h"

namespace Pack {

namespace fs = std::filesystem;

namespace {

// A line for each file that was made: its key and its name. Later lines hold over earlier ones.
constexpr const char* kList = "made.txt";

}  // namespace

Key& Key::Add(std::string_view bytes) {
    for (const char c : bytes) _hash = (_hash ^ static_cast<std::uint8_t>(c)) * 1099511628211ull;
    _hash = (_hash ^ 0xFF) * 1099511628211ull;  // so that "ab", "c" differs from "a", "bc"
    return *this;
}

std::string Key::Text() const {
    char text[17];
    std::snprintf(text, sizeof text, "%016llx", static_cast<unsigned long long>(_hash));
    return text;
}

std::string ReadFile(const fs::path& path) {
    std::ifstream stream(path, std::ios::binary);
    if (!stream) throw Engine::Exception("can't read " + path.string());
    std::ostringstream content;
    content << stream.rdbuf();
    return std::move(content).str();
}

nlohmann::ordered_json ReadJson(const fs::path& path) {
    try {
        return nlohmann::ordered_json::parse(ReadFile(path));
    } catch (const nlohmann::json::exception& e) {
        throw Engine::Exception(path.string() + ": " + e.what());
    }
}

void WriteFile(const fs::path& path, std::string_view content) {
    std::error_code error;
    if (fs::file_size(path, error) == content.size() && !error && ReadFile(path) == content) return;
    fs::create_directories(path.parent_path());
    const fs::path part = path.string() + ".part";
    std::ofstream stream(part, std::ios::binary);
    stream << content;
    stream.close();
    if (!stream) throw Engine::Exception("can't write " + path.string());
    fs::rename(part, path);
}

Jobs::Jobs(fs::path output) : _output(std::move(output)) {
    std::ifstream made(_output / kList);
    for (std::string key, name; made >> key && std::getline(made >> std::ws, name);) _made[name] = key;
}

void Jobs::Add(std::string name, const Key& key, std::function<void(const fs::path&)> make) {
    _jobs.push_back({std::move(name), key.Text(), std::move(make)});
}

std::vector<fs::path> Jobs::FilesOf(const std::string& name) const {
    const fs::path path = _output / name;
    const std::string own = path.filename().string(), beside = own + ".";
    std::vector<fs::path> files;
    std::error_code error;
    for (const auto& entry : fs::directory_iterator(path.parent_path(), error)) {
        const std::string file = entry.path().filename().string();
        if (file == own || file.starts_with(beside)) files.push_back(entry.path());
    }
    return files;
}

bool Jobs::IsWhole(const std::string& name) const {
    const std::vector<fs::path> files = FilesOf(name);
    std::error_code error;
    return std::ranges::find(files, _output / name) != files.end() &&
           std::ranges::none_of(files, [&](const fs::path& file) { return fs::file_size(file, error) == 0; });
}

void Jobs::Remove(const std::string& name) const {
    std::error_code error;
    for (const fs::path& file : FilesOf(name)) fs::remove(file, error);
}

void Jobs::WriteList() const {
    std::string list;
    for (const auto& [name, key] : _made) list += key + " " + name + "\n";
    WriteFile(_output / kList, list);
}

int Jobs::Run() {
    std::set<std::string> wanted;
    std::vector<const Job*> due;
    for (const Job& job : _jobs) {
        wanted.insert(job.name);
        const auto made = _made.find(job.name);
        if (made == _made.end() || made->second != job.key || !IsWhole(job.name)) due.push_back(&job);
    }
    // What is about to be made anew is struck off first: half of it may be there when the run is interrupted.
    for (const Job* job : due) _made.erase(job->name);
    std::erase_if(_made, [&](const auto& entry) {
        const bool unwanted = !wanted.contains(entry.first);
        if (unwanted) Remove(entry.first);
        return unwanted;
    });
    WriteList();

    std::ofstream list(_output / kList, std::ios::app);
    std::atomic<std::size_t> next = 0;
    std::mutex mutex;
    std::map<std::string, std::vector<std::string>> failures;  // what went wrong, and for whom
    const auto work = [&] {
        for (std::size_t i; (i = next++) < due.size();) {
            const Job& job = *due[i];
            std::string problem;
            try {
                fs::create_directories((_output / job.name).parent_path());
                Remove(job.name);
                job.make(_output / job.name);
            } catch (...) {
                problem = Engine::CurrentError()->Text();
            }
            std::scoped_lock lock(mutex);
            if (problem.empty()) {
                _made[job.name] = job.key;
                list << job.key << " " << job.name << std::endl;
            } else {
                failures[problem].push_back(job.name);
            }
        }
    };
    std::vector<std::thread> threads;
    for (unsigned i = 0; i < std::max(1u, std::thread::hardware_concurrency()); ++i) threads.emplace_back(work);
    for (std::thread& thread : threads) thread.join();
    if (failures.empty()) return static_cast<int>(due.size());

    std::string text;
    for (const auto& [problem, names] : failures) {
        const std::string more = names.size() > 1 ? " and " + std::to_string(names.size() - 1) + " more" : "";
        text += (text.empty() ? "" : "\n") + names.front() + more + ": " + problem;
    }
    throw Engine::Exception(text);
}

}  // namespace Pack
