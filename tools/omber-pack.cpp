// Packs the sample game from its sources: omber-pack art|tables|story|timelines|bundles <content> <output>

#include <algorithm>
#include <chrono>
#include <cstdio>
#include <cstdlib>
#include <filesystem>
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

int PackArt(const std::filesystem::path& content, const std::filesystem::path& output, std::ostream&) {
    setenv("RAYON_NUM_THREADS", "1", 1);  // several drawings at once are faster than one drawing on several cores
    const auto start = std::chrono::steady_clock::now();
    Pack::Jobs jobs(output);
    Pack::AddSounds(jobs, content);
    Pack::AddArt(jobs, content);
    const int made = jobs.Run();
    const std::chrono::duration<double> seconds = std::chrono::steady_clock::now() - start;
    std::printf("art: %d files made in %.1f s\n", made, seconds.count());
    return 0;
}

// Each answers how many faults it has found.
struct Packing {
    std::string_view what;
    int (*pack)(const std::filesystem::path& content, const std::filesystem::path& output, std::ostream& report);
    bool reportsLog = false;  // better than the console would
};
constexpr Packing kPackings[] = {{"art", PackArt},
                                 {"tables", Pack::PackTables},
                                 {"story", Pack::PackStory},
                                 {"timelines", Pack::PackTimelines, true},
                                 {"bundles", Pack::PackBundles, true}};

}  // namespace

int main(int count, char** words) {
    return Engine::RunProgram(
        "omber-pack", "usage: omber-pack art|tables|story|timelines|bundles <content folder> <output folder>\n", [&] {
            const std::string_view what = count == 4 ? words[1] : "";
            const auto packing = std::ranges::find(kPackings, what, &Packing::what);
            if (packing == std::end(kPackings)) throw Engine::ArgumentError("there is nothing to pack");
            if (packing->reportsLog) Engine::Log::SetConsoleLevel(Engine::LogLevel{4});
            return packing->pack(words[2], words[3], std::cout) > 0 ? 1 : 0;
        });
}
