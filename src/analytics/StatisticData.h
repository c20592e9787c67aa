#pragma once

#include <cstddef>
#include <cstdint>
#include <deque>
#include <fstream>
#include <optional>
#include <string>

#include "engine/data/Json.h"

namespace ZentoStatistic {

// What is reported together: a device with its program, and what has happened there. Each event lies in the batch's
// file as soon as it is added, and until the service has it, so that none is lost with the program.
class StatisticData {
public:
    static constexpr const char* sdkVersion = "4.0.8";

    // A new one, in place of what the file holds.
    StatisticData(std::string path, Engine::Json::Object description);
    // What an earlier run has left. Of a damaged file, the events up to the damage; none when there is nothing.
    static std::optional<StatisticData> Read(std::string path);

    void AddEvent(const Engine::Json& event);
    std::size_t EventCount() const { return _events.size(); }
    // How many of the first events fit into so many bytes; one always does.
    std::size_t CountWithin(std::size_t bytes) const;
    // Those that the service has.
    void Forget(std::size_t first);
    // "deviceId" and the like.
    const Engine::Json& Get(std::string_view name) const;
    void Set(std::string_view name, Engine::Json value);
    // When it is sent, which the file needn't know.
    void SetTime(std::int64_t time) { Change("ts", time); }
    const std::string& Path() const { return _path; }

    // With its first events, at most so many.
    std::string ToJson(std::size_t most) const;

private:
    explicit StatisticData(std::string path) : _path(std::move(path)) {}
    void Change(std::string_view name, const Engine::Json& value);
    void Write();

    std::string _path;
    Engine::Json _description;
    std::deque<std::string> _events;  // as JSON
    std::ofstream _file;              // open while it holds all events
    std::int64_t _end = 0;            // of the last event in it
    std::size_t _writesAgainAt = 0;   // as many events; the disk was full
};

}  // namespace ZentoStatistic
