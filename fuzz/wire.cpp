#include "engine/wire/Wire.h"
#include "Everything.h"

using namespace Engine;

// What can be read can be written, and reads the same again.
extern "C" int LLVMFuzzerTestOneInput(const std::uint8_t* data, std::size_t size) {
    Fuzz::Everything record;
    try {
        record = ReadWire<Fuzz::Everything>({reinterpret_cast<const char*>(data), size});
    } catch (const WireError&) {
        return 0;
    }
    std::string written;
    try {
        written = WriteWire(record);
    } catch (const WireError& error) {
        if (error.Fault() == WireFault::NullElement) return 0;
        throw;
    }
    if (WriteWire(ReadWire<Fuzz::Everything>(written)) != written) __builtin_trap();
    return 0;
}
