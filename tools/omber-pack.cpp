// Packs the sample game from its sources: omber-pack art|tables|timelines|story|bundles <content> <output>

#include <chrono>
#include <cstdio>
#include <cstdlib>
#include <iostream>
#include <string_view>

#include "engine/core/Arguments.h"
#include "engine/core/Log.h"
#include "omber-pack/Art.h"
#include "omber-pack/Bundles.h"
#include "omber-pack/Sounds.h"
#include "omber-pack/Story.h"
#include "omber-pack/Tables.h"
#include "omber-pack/Timelines.h"

namespace {

void PackArt(const char* content, const char* output) {
    setenv("RAYON_NUM_THREADS", "1", 1);  // several drawings at once are faster than one drawing on several cores
    const auto start = std::chrono::steady_clock::now();
    Pack::Jobs jobs(output);
    Pack::AddSounds(jobs, content);
    Pack::AddArt(jobs, content);
    const int made = jobs.Run();
    const std::chrono::duration<double> seconds = std::chrono::steady_clock::now() - start;
    std::printf("art: %d files made in %.1f s\n", made, seconds.count());
}

}  // namespace

int main(int count, char** words) {
    return Engine::RunProgram(
        "omber-pack", "usage: omber-pack art|tables|timelines|story|bundles <content folder> <output folder>\n", [&] {
            const std::string_view what = count == 4 ? words[1] : "";
            if (what == "tables") return Pack::PackTables(words[2], words[3], std::cout) > 0 ? 1 : 0;
            if (what == "timelines") {
                Engine::Log::SetConsoleLevel(Engine::LogLevel{4});
                return Pack::PackTimelines(words[2], words[3], std::cout) > 0 ? 1 : 0;
            }
            if (what == "story") return Pack::PackStory(words[2], words[3], std::cout) > 0 ? 1 : 0;
            if (what == "bundles") {
                Engine::Log::SetConsoleLevel(Engine::LogLevel{4});  // the report says it better
                return Pack::PackBundles(words[2], words[3], std::cout) > 0 ? 1 : 0;
            }
            if (what != "art") throw Engine::ArgumentError("there is nothing to pack");
            PackArt(words[2], words[3]);
            return 0;
        });
}
