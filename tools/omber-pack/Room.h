#pragma once

#include <vector>

namespace Pack {

// What both ears hear: left and right, equally long.
struct Stereo {
    std::vector<float> sides[2];
};

// Lets it sound in a small wooden room: 0 is outdoors, 1 more room than sound. In a loop the end sounds on into the
// beginning.
void AddRoom(Stereo& sound, float share, bool loops);

}  // namespace Pack
