/*
 * Parses the input leniently, then strictly, and takes it through two round trips: as a tree, and
 * as a Fuzz::Everything made from that tree. Refused input is passed over; a difference traps.
 */
#include "engine/data/Json.h"
#include "Everything.h"
#include "engine/core/Error.h"

using namespace Engine;

// What can be read can be written, and reads the same again.
extern "C" int LLVMFuzzerTestOneInput(const std::uint8_t* data, std::size_t size) {
    const std::string_view text(reinterpret_cast<const char*>(data), size);
    for (const bool strict : {false, true}) {
        try {
            const Json tree = Json::Parse(text, {.uniqueNames = strict});
            // Compared with the tree's own writing, not with the input, whose spacing may differ.
            if (Json::Parse(tree.ToText(1)).ToText() != tree.ToText()) __builtin_trap();
            const auto record = FromJson<Fuzz::Everything>(tree, {.strict = strict});
            const std::string written = WriteJson(record);
            if (WriteJson(ReadJson<Fuzz::Everything>(written)) != written) __builtin_trap();
        } catch (const Exception&) {
        }
    }
    return 0;
}
