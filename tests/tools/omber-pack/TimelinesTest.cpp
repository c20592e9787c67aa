#include "omber-pack/Timelines.h"

#include <gtest/gtest.h>

#include <sstream>

#include "engine/io/Files.h"
#include "serialization/StoredSequence.h"

using namespace Engine;
using testing::HasSubstr;

namespace {

struct TimelinesTest : testing::Test {
    PassingFolder folder;

    void Save(const std::string& name, const std::string& text) {
        const std::string path = folder.Path() + "/" + name;
        Files::CreateFolder(Files::FolderOf(path));
        Files::Write(path, text);
    }
    int Pack() {
        std::ostringstream out;
        const int faults = Pack::PackTimelines(folder.Path() + "/content", folder.Path() + "/out", out);
        report = out.str();
        return faults;
    }

    std::string report;
};

TEST_F(TimelinesTest, ListWhatTheyCallForAndWhatIsntThere) {
    Save("content/project.json", "{}");
    Save("out/sounds/drum.ogg", "");
    Save("content/sequences/talk.sequence.json", R"({"timelines": [{"$type": "KTimeline", "tracks": [
        {"$type": "KTrack", "childs": [
          {"$type": "KSFXTriggerEvent", "AudioKey": "drum"},
          {"$type": "KPlayMusicEvent", "AudioKey": "march"}]}]}]})");
    EXPECT_EQ(Pack(), 1);
    EXPECT_THAT(report, HasSubstr("talk: 2 events, "));
    EXPECT_THAT(report, HasSubstr(" bytes; music march, sound drum\n"));
    EXPECT_THAT(report, HasSubstr("sequences/talk.sequence.json:4: talk: there is no music \"march\"\n"));
    EXPECT_THAT(report, HasSubstr("timelines: 1 sequences, 1 made, 1 faults\n"));

    Save("out/sounds/march.ogg", "");
    EXPECT_EQ(Pack(), 0);
    EXPECT_EQ(report, "") << "nothing has changed";
    const auto packed = StoredSequence::Read(Files::Read(folder.Path() + "/out/timelines/talk.json"), {.strict = true});
    EXPECT_EQ(packed.RefernceMusicKeys, std::vector<std::string>{"march"});
    EXPECT_EQ(packed.timelines->items.size(), 1u);
}

}  // namespace
