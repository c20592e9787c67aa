#include "omber-pack/Jobs.h"

#include <algorithm>
#include <atomic>
#include <cstdio>
#include <exception>
#include <fstream>
#include <mutex>
#include <set>
#include <sstream>
#include <thread>

#include "engine/core/Error.h"

namespace Pack {

namespace fs = std::filesystem;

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

void WriteFile(const fs::path& path, std::string_view content) {
    fs::create_directories(path.parent_path());
    const fs::path part = path.string() + ".part";
    std::ofstream stream(part, std::ios::binary);
    stream << content;
    stream.close();
    if (!stream) throw Engine::Exception("can't write " + path.string());
    fs::rename(part, path);
}

Jobs::Jobs(fs::path output) : _output(std::move(output)) {
    std::ifstream made(_output / "made.txt");
    for (std::string key, name; made >> key && std::getline(made >> std::ws, name);) _made[name] = key;
}

void Jobs::Add(std::string name, const Key& key, std::function<void(const fs::path&)> make) {
    _jobs.push_back({std::move(name), key.Text(), std::move(make)});
}

int Jobs::Run() {
    std::set<std::string> wanted;
    std::vector<const Job*> due;
    for (const Job& job : _jobs) {
        wanted.insert(job.name);
        if (_made[job.name] != job.key || !fs::exists(_output / job.name)) due.push_back(&job);
    }
    for (auto entry = _made.begin(); entry != _made.end();) {
        if (wanted.contains(entry->first)) {
            ++entry;
        } else {
            fs::remove(_output / entry->first);
            entry = _made.erase(entry);
        }
    }

    std::atomic<std::size_t> next = 0;
    std::mutex mutex;
    std::string failure;
    const auto work = [&] {
        for (std::size_t i; (i = next++) < due.size();) {
            const Job& job = *due[i];
            std::string problem;
            try {
                fs::create_directories((_output / job.name).parent_path());
                job.make(_output / job.name);
            } catch (...) {
                problem = job.name + ": " + Engine::CurrentError()->Text();
            }
            std::scoped_lock lock(mutex);
            if (problem.empty()) {
                _made[job.name] = job.key;
            } else {
                _made.erase(job.name);
                failure += problem + "\n";
            }
        }
    };
    std::vector<std::thread> threads;
    for (unsigned i = 0; i < std::max(1u, std::thread::hardware_concurrency()); ++i) threads.emplace_back(work);
    for (std::thread& thread : threads) thread.join();

    std::string list;
    for (const auto& [name, key] : _made) list += key + " " + name + "\n";
    WriteFile(_output / "made.txt", list);
    if (!failure.empty()) throw Engine::Exception(failure);
    return static_cast<int>(due.size());
}

}  // namespace Pack
