// Levels come from the server: whatever can be read must answer what the walk asks it.

#include <cstdint>

#include "engine/core/Error.h"
#include "engine/core/Log.h"
#include "engine/math/Random.h"
#include "quest/level/LevelInfo.h"

using namespace Tavrin::Omber::Quest;

extern "C" int LLVMFuzzerTestOneInput(const std::uint8_t* bytes, std::size_t size) {
    Engine::Log::SetConsoleLevel(static_cast<Engine::LogLevel>(100));
    // Made anew with a fixed seed, so the same input draws the same names in every run.
    Engine::Random random(1);
    try {
        const auto level = ReadLevelInfo({reinterpret_cast<const char*>(bytes), size});
        for (const auto& [name, wave] : level->WaveSet.waves) wave.GetRandomEnemySetName(random);
        // A level may come without event data, and everything below goes through it.
        if (!level->EventData) return 0;
        // The events are asked on a copy of the level, not on the one that was read.
        LevelInfo run = *level;
        run.EventData->GetNextActingEvent();
        run.EventData->GetBeginIndex();
        run.EventData->GetBattlesIndices();
        run.EventData->MainAudio();
    } catch (const Engine::Exception&) {
    }
    return 0;
}
