#include "omber-pack/Jobs.h"

#include <gtest/gtest.h>
#include <unistd.h>

#include "engine/core/Error.h"
#include "engine/io/Files.h"
#include "omber-pack/Svg.h"

using namespace Pack;
namespace fs = std::filesystem;

namespace {

struct JobsTest : testing::Test {
    const Engine::PassingFolder passing;
    const fs::path folder = passing.Path();

    // Each name with its source, all in one run.
    int Run(std::initializer_list<std::pair<std::string, std::string>> sources) {
        Jobs jobs(folder);
        for (const auto& [name, source] : sources) {
            jobs.Add(name, Key().Add(source), [source = source](const fs::path& path) {
                WriteFile(path.string() + ".0", source);
                if (source == "broken") throw Engine::Exception("can't be drawn");
                if (source == "killed") _exit(0);
                WriteFile(path, source);
            });
        }
        return jobs.Run();
    }
};

TEST_F(JobsTest, MakesOnlyWhatChanged) {
    EXPECT_EQ(Run({{"a/one", "1"}, {"a/two", "2"}}), 2);
    EXPECT_EQ(Run({{"a/one", "1"}, {"a/two", "2"}}), 0);
    EXPECT_EQ(Run({{"a/one", "1"}, {"a/two", "3"}}), 1);
    EXPECT_EQ(ReadFile(folder / "a/two"), "3");
    fs::remove(folder / "a/one");
    EXPECT_EQ(Run({{"a/one", "1"}, {"a/two", "3"}}), 1);
    for (const char* emptied : {"a/one", "a/one.0"}) {
        WriteFile(folder / emptied, "");
        EXPECT_EQ(Run({{"a/one", "1"}, {"a/two", "3"}}), 1) << emptied;
    }
    EXPECT_EQ(Run({{"a/one", "1"}}), 0);
    EXPECT_FALSE(fs::exists(folder / "a/two"));
    EXPECT_FALSE(fs::exists(folder / "a/two.0"));
}

TEST_F(JobsTest, OneThatFailsLeavesTheOthers) {
    try {
        Run({{"one", "1"}, {"two", "broken"}, {"three", "broken"}, {"four", "4"}});
        ADD_FAILURE() << "it went well";
    } catch (const Engine::Exception& e) {
        EXPECT_THAT(e.what(), testing::MatchesRegex("(two|three) and 1 more: can't be drawn"));
    }
    EXPECT_EQ(Run({{"one", "1"}, {"two", "2"}, {"three", "3"}, {"four", "4"}}), 2);
}

TEST_F(JobsTest, AnInterruptedRunKeepsWhatWasDone) {
    Run({{"one", "1"}, {"two", "2"}});
    // One after the other, so that it is known what was done.
    EXPECT_EXIT((Run({{"one", "new"}, {"two", "2"}}), Run({{"one", "new"}, {"two", "killed"}})),
                testing::ExitedWithCode(0), "");
    // The second is half made: its old source doesn't bring it back.
    EXPECT_EQ(Run({{"one", "new"}, {"two", "2"}}), 1);
    EXPECT_EQ(ReadFile(folder / "two.0"), "2");
}

TEST(SvgTest, RefusesWhatWouldBeDrawnWithoutAPart) {
    const std::string open = R"(<svg xmlns="http://www.w3.org/2000/svg" width="8" height="8" viewBox="0 0 8 8">)";
    const Engine::PassingFolder folder;
    const fs::path png = folder.Path() + "/drawing.png";
    const std::string lost = open + "<rect fill=\"url(#gone)\"/></svg>", none = open + "<use href=\"#gone\"/></svg>";
    for (const std::string& broken : {lost, none, open + "<rect", std::string("no drawing")}) {
        EXPECT_THROW(Bake(broken, "", {8, 8}, png), Engine::Exception) << broken;
    }
    EXPECT_FALSE(fs::exists(png));
    EXPECT_THROW(WithViewBox("<svg>", "0 0 1 1"), Engine::Exception);
    EXPECT_THROW(SizeOf("<svg>"), Engine::Exception);
}

}  // namespace
