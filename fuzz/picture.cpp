#include <cstddef>
#include <cstdint>

#include "engine/core/Error.h"
#include "engine/render/Pictures.h"

// Pictures come from outside: what isn't one is refused, and nothing else happens.
extern "C" int LLVMFuzzerTestOneInput(const std::uint8_t* data, std::size_t size) {
    try {
        Engine::Pixels pixels = Engine::ReadPicture({reinterpret_cast<const char*>(data), size});
        if (pixels.data.size() < 1 << 20) Engine::SpreadColors(pixels);
    } catch (const Engine::Exception&) {
    }
    return 0;
}
