#include <cstddef>
#include <cstdint>

#include "engine/assets/Assets.h"
#include "engine/audio/SoundFile.h"
#include "engine/core/Error.h"

// Sounds come from outside: what isn't one is refused, and nothing else happens.
extern "C" int LLVMFuzzerTestOneInput(const std::uint8_t* data, std::size_t size) {
    const std::string file(reinterpret_cast<const char*>(data), size);
    try {
        Engine::LengthOfSound(file);
        Engine::DecodeSound(file);
    } catch (const Engine::Exception&) {
    }
    return 0;
}
