#include "analytics/StatisticData.h"

#include <algorithm>
#include <vector>

#include "engine/core/Log.h"
#include "engine/io/Files.h"

namespace ZentoStatistic {

using namespace Engine;

namespace {

constexpr std::string_view kMark = "\xEF\xBB\xBF";  // of UTF-8
constexpr std::string_view kEvents = R"(,"data":[)";

std::string Ending(std::size_t count) { return R"(],"EventCount":)" + std::to_string(count) + "}"; }

// Where each event ends that a text holds from beginning to end.
std::vector<std::size_t> EndsOfEvents(std::string_view text) {
    constexpr int kDepth = 3;  // an object in the list of the topmost one
    std::vector<std::size_t> ends;
    int depth = 0;
    bool isQuoted = false;
    for (std::size_t i = 0; i < text.size(); ++i) {
        const char c = text[i];
        if (isQuoted) {
            if (c == '\\') {
                ++i;
            } else {
                isQuoted = c != '"';
            }
        } else if (c == '"') {
            isQuoted = true;
        } else if (c == '{' || c == '[') {
            ++depth;
        } else if ((c == '}' || c == ']') && depth-- == kDepth) {
            ends.push_back(i + 1);
        }
    }
    return ends;
}

// As it would be if nothing had been written after the last whole event.
std::optional<Json> ParseBeginning(std::string_view text) {
    std::vector<std::size_t> ends = EndsOfEvents(text);
    constexpr int kTries = 4;  // where the writing broke off, an older text may go on
    for (int i = 0; i < kTries && !ends.empty(); ++i, ends.pop_back()) {
        try {
            return Json::Parse(std::string(text.substr(0, ends.back())) + "]}");
        } catch (const Exception&) {
        }
    }
    return std::nullopt;
}

}  // namespace

StatisticData::StatisticData(std::string path, Json::Object description)
    : _path(std::move(path)), _description(std::move(description)) {
    Write();
}

std::optional<StatisticData> StatisticData::Read(std::string path) {
    if (!Files::Exists(path)) return std::nullopt;
    std::optional<Json> stored;
    try {
        const std::string text = Files::Read(path);
        const std::string_view content = std::string_view(text).substr(text.starts_with(kMark) ? kMark.size() : 0);
        try {
            stored = Json::Parse(content);
        } catch (const Exception& damage) {
            Log::Warning("ReadLocalFile: " + std::string(damage.what()));
            stored = ParseBeginning(content);
        }
    } catch (const Exception& error) {
        Log::Warning("ReadLocalFile: " + std::string(error.what()));
    }
    if (!stored || !stored->IsObject()) return std::nullopt;
    StatisticData data(std::move(path));
    data._description = Json::Object();
    for (const Json::Member& member : stored->Members()) {
        if (member.name == "data") {
            for (const Json& event : member.value.Items()) {
                if (event["event"].IsText()) data._events.push_back(event.ToText());
            }
        } else if (member.name != "EventCount") {
            data._description.Add(member.name, member.value);
        }
    }
    if (data._events.empty()) return std::nullopt;
    return data;
}

const Json& StatisticData::Get(std::string_view name) const { return _description[name]; }

void StatisticData::Set(std::string_view name, Json value) {
    Change(name, value);
    Write();
}

void StatisticData::Change(std::string_view name, const Json& value) {
    Json::Object changed;
    for (const Json::Member& member : _description.Members()) {
        changed.push_back({member.name, member.name == name ? value : member.value});
    }
    _description = std::move(changed);
}

// Only the end of the file changes, so that the length of the rest costs nothing.
void StatisticData::AddEvent(const Json& event) {
    _events.push_back(event.ToText());
    if (!_file.is_open()) {
        if (_events.size() >= _writesAgainAt) Write();
        return;
    }
    const std::string added = (_events.size() > 1 ? "," : "") + _events.back();
    try {
        _file.seekp(_end);
        _file << added + Ending(_events.size()) << std::flush;
        _end += static_cast<std::int64_t>(added.size());
    } catch (const std::ios_base::failure&) {
        Log::Warning("can't write " + _path);
        _file = {};
    }
}

std::size_t StatisticData::CountWithin(std::size_t bytes) const {
    std::size_t count = 0;
    for (std::size_t length = 0; count < _events.size(); ++count) {
        length += _events[count].size() + 1;
        if (length > bytes && count > 0) break;
    }
    return count;
}

void StatisticData::Forget(std::size_t first) {
    _events.erase(_events.begin(), _events.begin() + static_cast<std::ptrdiff_t>(std::min(first, _events.size())));
    Write();
}

std::string StatisticData::ToJson(std::size_t most) const {
    std::string text = _description.ToText();
    text.pop_back();
    text += kEvents;
    const std::size_t count = std::min(most, _events.size());
    for (std::size_t i = 0; i < count; ++i) text.append(i > 0 ? "," : "").append(_events[i]);
    return text + Ending(count);
}

// The file is whole at every moment. It goes on under its name while events are added to it.
void StatisticData::Write() {
    _file = {};
    try {
        const std::string text = std::string(kMark) + ToJson(_events.size()), passing = _path + ".new";
        std::ofstream file = Files::OpenForWriting(passing);
        file << text << std::flush;
        Files::Move(passing, _path);
        _file = std::move(file);
        _end = static_cast<std::int64_t>(text.size() - Ending(_events.size()).size());
    } catch (const std::exception& error) {
        Log::Warning("can't write " + _path + ": " + error.what());
        constexpr std::size_t kPatience = 50;  // each try writes them all
        _writesAgainAt = _events.size() + kPatience;
    }
}

}  // namespace ZentoStatistic
