#include "omber-pack/Instruments.h"

#include <gtest/gtest.h>

using namespace Pack;

namespace {

TEST(InstrumentsTest, WhatIsBlownEndsWithTheNextNoteAndAllElseRingsOn) {
    std::vector<float> blown, plucked;
    Play(blown, 0, "bottle", 440, 1, 0.5f);
    Play(plucked, 0, "thumb piano", 440, 1, 0.5f);
    EXPECT_LT(blown.size(), 0.6 * kSampleRate);
    EXPECT_GT(plucked.size(), 1.0 * kSampleRate);
    EXPECT_NEAR(blown.back(), 0, 0.001) << "it clicks";
    EXPECT_NEAR(plucked.back(), 0, 0.001) << "it clicks";
}

}  // namespace
