/*
 * Reads the same bytes as one MessagePack record and as a table of columns turned into rows. The
 * results are dropped, since only the reading is tried.
 */
#include "Everything.h"
#include "engine/wire/ColumnTable.h"

using namespace Engine;

namespace {

struct Row {
    std::string text;
    std::int16_t number = 0;
    float ratio = 0;
    Fuzz::Choice choice{};
    void Fields(FieldVisitor& v) {
        v("a", text);
        v("b", number);
        v("c", ratio);
        v("d", choice);
    }
};

}  // namespace

extern "C" int LLVMFuzzerTestOneInput(const std::uint8_t* data, std::size_t size) {
    const std::string_view document(reinterpret_cast<const char*>(data), size);
    try {
        ReadMessagePack<Fuzz::Everything>(document);
    } catch (const Exception&) {
    }
    // Tried apart, so bytes refused as a record still reach the table.
    try {
        MessagePackReader from(document);
        ColumnTable::Read(from).Rows<Row>();
    } catch (const Exception&) {
    }
    return 0;
}
