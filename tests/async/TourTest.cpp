/*
 * Compares the complete report of Tour(), frame numbers included, with a fixed text.
 */
#include "Tour.h"

#include <gtest/gtest.h>

#include <cstdio>
#include <string>

TEST(Tour, EachStepRunsInItsFrame) {
    std::string told;
    Tavrin::Tessel::Tour(
        [&](int frame, std::string_view step) { told += std::to_string(frame) + " " + std::string(step) + "\n"; });
    std::fputs(told.c_str(), stdout);
    // A run's last frame is counted before the next run starts: the queue ends in 2, so the jobs
    // begin in 3.
    EXPECT_EQ(told, R"(0 queue: first block begins
2 queue: first block ends
2 queue: second block begins
2 queue: second block ends
3 side by side: short job begins
3 side by side: long job begins
4 side by side: short job ends
4 side by side: long job ends
4 side by side: failed with "no luck"
5 worker: begins
6 worker: may finish now
7 worker: answers 42
8 intents: menu begins
9 intents: menu ends
9 intents: shop begins
10 intents: shop ends
10 intents: the menu was left
10 intents: home begins
11 intents: home ends
)");
}
