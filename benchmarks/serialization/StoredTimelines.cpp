#include <filesystem>
#include <nlohmann/json.hpp>

#include "Ratio.h"
#include "engine/data/Json.h"
#include "engine/io/Files.h"
#include "engine/testing/TestApp.h"
#include "engine/wire/Wire.h"
#include "sequencer/Sequencer.h"
#include "sequencer/model/KTimeline.h"

using namespace Engine;

namespace {

// All lists of timelines in an authored file.
void Collect(const Json& value, std::vector<Json>& lists) {
    for (const Json& item : value.Items()) Collect(item, lists);
    for (const auto& [name, member] : value.Members()) {
        if (name == "_timelines") {
            lists.push_back(member);
        } else {
            Collect(member, lists);
        }
    }
}

}  // namespace

// Reading every skill of the sample game from its stored form, against parsing the same as JSON into a plain tree.
RATIO(stored_timelines) {
    TestApp app(RegisterSequencer);
    std::vector<Json> lists;
    for (const auto& file : std::filesystem::directory_iterator("content/bodies")) {
        if (file.is_regular_file()) Collect(Json::Parse(Files::Read(file.path().string())), lists);
    }
    std::vector<std::string> texts, messages;
    for (const Json& list : lists) {
        texts.push_back(list.ToText());
        messages.push_back(WriteWire(FromJson<Kyrra::TimelineList>(list)));
    }
    return CostRatio(
        [&] {
            for (const std::string& message : messages) Keep(ReadWire<Kyrra::TimelineList>(message));
        },
        [&] {
            for (const std::string& text : texts) Keep(nlohmann::json::parse(text));
        });
}
