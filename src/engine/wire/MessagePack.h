#pragma once

#include <cstdint>
#include <string_view>
#include <variant>

#include "engine/data/Fields.h"

namespace Engine {

// A place in a MessagePack document. Each call reads one value and moves on; whatever is malformed, or of another kind,
// throws. Texts are views into the document.
class MessagePackReader {
public:
    // A plain value that keeps its kind. Unsigned only above the signed range.
    using Cell = std::variant<std::monostate, bool, std::int64_t, std::uint64_t, double, std::string_view>;

    MessagePackReader() = default;
    explicit MessagePackReader(std::string_view document)
        : _at(document.data()), _end(document.data() + document.size()) {}

    // The number of items that follow, or of pairs of key and value. Never more than the document has room for.
    std::size_t List();
    std::size_t Map();
    std::string_view Text();
    Cell Plain();
    // Over a value with all that it holds.
    void Skip();

    bool AtEnd() const { return _at == _end; }
    bool IsNil() const { return _at != _end && static_cast<std::uint8_t>(*_at) == 0xC0; }
    std::size_t BytesLeft() const { return static_cast<std::size_t>(_end - _at); }

private:
    std::uint8_t Head();
    template <class T>
    T Number();
    // Of 1, 2 or 4 bytes for the widths 0, 1 and 2.
    std::size_t Length(int width);
    std::string_view Bytes(std::size_t size);

    const char* _at = nullptr;
    const char* _end = nullptr;
};

// Puts a plain value into a member, converted where that loses nothing but a fraction: numbers of all kinds and texts
// of digits into each other. Nil only into texts and optionals. Throws when it doesn't fit.
void StoreCell(const MessagePackReader::Cell& cell, void* member, const TypeRecord& type);

// One value of any described type; maps hold a record's members by their stored names, in any order.
void ReadMessagePack(MessagePackReader& from, void* into, const TypeRecord& type);
// A document that is one value.
void ReadMessagePack(std::string_view document, void* into, const TypeRecord& type);
template <class T>
T ReadMessagePack(std::string_view document) {
    T result{};
    ReadMessagePack(document, &result, TypeOf<T>());
    return result;
}

}  // namespace Engine
