#include "engine/core/Arguments.h"

#include <gtest/gtest.h>

using namespace Engine;

namespace {

struct Row {
    std::vector<std::string> words;
    int result, seed;
};

TEST(Arguments, ReadsAProgramsWords) {
    const Row rows[] = {
        {{}, 0, 0},
        {{"--seed", "7"}, 0, 7},
        {{"--seed"}, 2, 0},
        {{"--seed", "abc"}, 2, 0},
        {{"--seed", ""}, 2, 0},
        {{"--seed", "7x"}, 2, 0},
        {{"--seed", "-1"}, 2, 0},
        {{"--seed", "99"}, 2, 0},
        {{"--sead", "7"}, 2, 0},
        {{"--help"}, 0, 0},
    };
    for (const Row& row : rows) {
        std::vector<std::string> words = row.words;
        words.insert(words.begin(), "program");
        std::vector<char*> pointers;
        for (std::string& word : words) pointers.push_back(word.data());

        int seed = 0;
        const int result = RunProgram("program", "usage", [&] {
            Arguments arguments(static_cast<int>(pointers.size()), pointers.data());
            while (arguments.Next()) {
                if (arguments.Word() != "--seed") arguments.Refuse();
                seed = arguments.Number(0, 50);
            }
            return 0;
        });
        EXPECT_EQ(result, row.result) << testing::PrintToString(row.words);
        EXPECT_EQ(seed, row.seed) << testing::PrintToString(row.words);
    }
}

TEST(Arguments, OtherFaultsEndAProgramWithoutItsUsage) {
    testing::internal::CaptureStderr();
    EXPECT_EQ(RunProgram("program", "usage", []() -> int { throw Exception("the disk is full"); }), 1);
    EXPECT_EQ(testing::internal::GetCapturedStderr(), "program: the disk is full\n");
}

// What others have written would command the terminal.
TEST(Log, IsPrintedWithoutControlCharacters) {
    testing::internal::CaptureStderr();
    Log::Error("GET /\x1b]0;é\a\r\x7f\xC2\x9b\n\tend\xC2");
    EXPECT_EQ(testing::internal::GetCapturedStderr(), "error: GET /?]0;é????\n\tend\xC2\n");
}

}  // namespace
