// Lists of timelines and buffs: what can be read can be written, and reads the same again.

#include <cstdint>

#include "battle/model/buffs/Buff.h"
#include "engine/wire/Wire.h"
#include "sequencer/model/KTimeline.h"

namespace {

template <class T>
void ReadAndWrite(std::string_view message) {
    T value;
    try {
        value = Engine::ReadWire<T>(message);
    } catch (const Engine::WireError&) {
        return;
    }
    const std::string written = Engine::WriteWire(value);
    if (Engine::WriteWire(Engine::ReadWire<T>(written)) != written) __builtin_trap();
}

}  // namespace

// The first byte says which of them follows.
extern "C" int LLVMFuzzerTestOneInput(const std::uint8_t* data, std::size_t size) {
    if (size == 0) return 0;
    const std::string_view message(reinterpret_cast<const char*>(data) + 1, size - 1);
    if (data[0] % 2 == 0) {
        ReadAndWrite<Kyrra::TimelineList>(message);
    } else {
        ReadAndWrite<BattleModel::Buff>(message);
    }
    return 0;
}
