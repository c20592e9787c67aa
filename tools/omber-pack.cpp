// Packs the sample game from its sources: omber-pack art <content> <output>

#include <chrono>
#include <cstdio>
#include <cstdlib>
#include <string_view>

#include "engine/core/Arguments.h"
#include "omber-pack/Art.h"
#include "omber-pack/Sounds.h"

int main(int count, char** words) {
    return Engine::RunProgram("omber-pack", "usage: omber-pack art <content folder> <output folder>\n", [&] {
        if (count != 4 || std::string_view(words[1]) != "art") throw Engine::ArgumentError("there is nothing to pack");
        setenv("RAYON_NUM_THREADS", "1", 1);  // several drawings at once are faster than one drawing on several cores
        const auto start = std::chrono::steady_clock::now();
        Pack::Jobs jobs(words[3]);
        Pack::AddSounds(jobs, words[2]);
        Pack::AddArt(jobs, words[2]);
        const int made = jobs.Run();
        const std::chrono::duration<double> seconds = std::chrono::steady_clock::now() - start;
        std::printf("art: %d files made in %.1f s\n", made, seconds.count());
        return 0;
    });
}
