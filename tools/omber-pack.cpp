// Packs the sample game from its sources: omber-pack art <content> <output>

#include <chrono>
#include <cstdio>
#include <cstdlib>
#include <string_view>

#include "engine/core/Error.h"
#include "omber-pack/Art.h"
#include "omber-pack/Sounds.h"

int main(int count, char** arguments) {
    if (count != 4 || std::string_view(arguments[1]) != "art") {
        std::fprintf(stderr, "usage: omber-pack art <content folder> <output folder>\n");
        return 2;
    }
    setenv("RAYON_NUM_THREADS", "1", 1);  // several drawings at once are faster than one drawing on several cores
    const auto start = std::chrono::steady_clock::now();
    try {
        Pack::Jobs jobs(arguments[3]);
        Pack::AddSounds(jobs, arguments[2]);
        Pack::AddArt(jobs, arguments[2]);
        const int made = jobs.Run();
        const std::chrono::duration<double> seconds = std::chrono::steady_clock::now() - start;
        std::printf("art: %d files made in %.1f s\n", made, seconds.count());
    } catch (...) {
        std::fprintf(stderr, "omber-pack: %s\n", Engine::CurrentError()->Text().c_str());
        return 1;
    }
}
