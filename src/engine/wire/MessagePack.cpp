#include "engine/wire/MessagePack.h"

#include <algorithm>
#include <bit>
#include <charconv>
#include <cmath>
#include <cstring>
#include <memory>
#include <vector>

#include "engine/core/Error.h"
#include "engine/data/Numbers.h"

namespace Engine {
namespace {

constexpr int kMaxDepth = 100;

[[noreturn]] void Fail(const char* fault) { throw Exception(std::string("MessagePack: ") + fault); }

using Cell = MessagePackReader::Cell;

// As a text member holds it.
std::string ToText(const Cell& cell) {
    if (const auto* text = std::get_if<std::string_view>(&cell)) return std::string(*text);
    if (const bool* flag = std::get_if<bool>(&cell)) return *flag ? "True" : "False";
    if (const auto* whole = std::get_if<std::int64_t>(&cell)) return std::to_string(*whole);
    if (const auto* large = std::get_if<std::uint64_t>(&cell)) return std::to_string(*large);
    const double* number = std::get_if<double>(&cell);
    if (!number) return {};
    char digits[40];
    return {digits, std::to_chars(digits, digits + sizeof digits, *number).ptr};
}

std::string Describe(const Cell& cell) {
    return std::holds_alternative<std::monostate>(cell) ? "nil" : "\"" + ToText(cell) + "\"";
}

[[noreturn]] void Unfit(const Cell& cell, const TypeRecord& type) {
    throw Exception(Describe(cell) + " is no " + std::string(type.name));
}

// Truth values, also by name, and texts of digits as the number that they stand for.
Cell AsNumber(const Cell& cell, const TypeRecord& type) {
    if (const bool* flag = std::get_if<bool>(&cell)) return static_cast<std::int64_t>(*flag);
    if (std::holds_alternative<std::monostate>(cell)) Unfit(cell, type);
    const std::string_view* text = std::get_if<std::string_view>(&cell);
    if (!text) return cell;
    if (*text == "True" || *text == "False") return std::int64_t{*text == "True"};
    const char *begin = text->data(), *end = begin + text->size();
    if (std::int64_t whole = 0; std::from_chars(begin, end, whole) == std::from_chars_result{end, {}}) return whole;
    if (std::uint64_t whole = 0; std::from_chars(begin, end, whole) == std::from_chars_result{end, {}}) return whole;
    double number = 0;
    if (std::from_chars(begin, end, number) != std::from_chars_result{end, {}}) Unfit(cell, type);
    return number;
}

bool StoreWhole(const Cell& number, void* member, const TypeRecord& type) {
    if (const auto* whole = std::get_if<std::int64_t>(&number)) return StoreInteger(member, type, *whole);
    if (const auto* large = std::get_if<std::uint64_t>(&number)) return StoreUnsigned(member, type, *large);
    const double nearest = std::nearbyint(std::get<double>(number));  // halves to even
    if (nearest >= 0x1p63 && nearest < 0x1p64) return StoreUnsigned(member, type, static_cast<std::uint64_t>(nearest));
    return nearest >= -0x1p63 && nearest < 0x1p63 && StoreInteger(member, type, static_cast<std::int64_t>(nearest));
}

double ToDouble(const Cell& number) {
    if (const auto* whole = std::get_if<std::int64_t>(&number)) return static_cast<double>(*whole);
    if (const auto* large = std::get_if<std::uint64_t>(&number)) return static_cast<double>(*large);
    return std::get<double>(number);
}

}  // namespace

// ---- The document --------------------------------------------------------------------------------------------------

std::uint8_t MessagePackReader::Head() {
    if (_at == _end) Fail("the document ends too early");
    return static_cast<std::uint8_t>(*_at++);
}

std::string_view MessagePackReader::Bytes(std::size_t size) {
    if (size > BytesLeft()) Fail("the document ends too early");
    const std::string_view bytes(_at, size);
    _at += size;
    return bytes;
}

template <class T>
T MessagePackReader::Number() {
    T value;
    std::memcpy(&value, Bytes(sizeof value).data(), sizeof value);
    return std::byteswap(value);
}

std::size_t MessagePackReader::Length(int width) {
    if (width == 0) return Number<std::uint8_t>();
    return width == 1 ? Number<std::uint16_t>() : Number<std::uint32_t>();
}

std::size_t MessagePackReader::List() {
    const std::uint8_t head = Head();
    std::size_t count = 0;
    if ((head & 0xF0) == 0x90) {
        count = head & 0x0F;
    } else if (head == 0xDC || head == 0xDD) {
        count = Length(head - 0xDC + 1);
    } else {
        Fail("a list is expected");
    }
    if (count > BytesLeft()) Fail("a list claims more items than there are");
    return count;
}

std::size_t MessagePackReader::Map() {
    const std::uint8_t head = Head();
    std::size_t count = 0;
    if ((head & 0xF0) == 0x80) {
        count = head & 0x0F;
    } else if (head == 0xDE || head == 0xDF) {
        count = Length(head - 0xDE + 1);
    } else {
        Fail("a map is expected");
    }
    if (count > BytesLeft() / 2) Fail("a map claims more entries than there are");
    return count;
}

std::string_view MessagePackReader::Text() {
    const std::uint8_t head = Head();
    if ((head & 0xE0) == 0xA0) return Bytes(head & 0x1F);
    if (head < 0xD9 || head > 0xDB) Fail("a text is expected");
    return Bytes(Length(head - 0xD9));
}

Cell MessagePackReader::Plain() {
    const std::uint8_t head = Head();
    if (head < 0x80) return static_cast<std::int64_t>(head);
    if (head >= 0xE0) return static_cast<std::int64_t>(static_cast<std::int8_t>(head));
    if (head >= 0xA0 && head < 0xC0) return Bytes(head & 0x1F);
    switch (head) {
        case 0xC0: return {};
        case 0xC2: return false;
        case 0xC3: return true;
        case 0xCA: return static_cast<double>(std::bit_cast<float>(Number<std::uint32_t>()));
        case 0xCB: return std::bit_cast<double>(Number<std::uint64_t>());
        case 0xCC: return std::int64_t{Number<std::uint8_t>()};
        case 0xCD: return std::int64_t{Number<std::uint16_t>()};
        case 0xCE: return std::int64_t{Number<std::uint32_t>()};
        case 0xCF: {
            const auto value = Number<std::uint64_t>();
            if (value >> 63) return value;
            return static_cast<std::int64_t>(value);
        }
        case 0xD0: return std::int64_t{Number<std::int8_t>()};
        case 0xD1: return std::int64_t{Number<std::int16_t>()};
        case 0xD2: return std::int64_t{Number<std::int32_t>()};
        case 0xD3: return std::int64_t{Number<std::int64_t>()};
        case 0xD9: return Bytes(Length(0));
        case 0xDA: return Bytes(Length(1));
        case 0xDB: return Bytes(Length(2));
        default: Fail("a plain value is expected");
    }
}

void MessagePackReader::Skip() {
    for (std::uint64_t values = 1; values > 0; --values) {
        const std::uint8_t head = _at == _end ? 0 : static_cast<std::uint8_t>(*_at);
        if ((head & 0xF0) == 0x90 || head == 0xDC || head == 0xDD) {
            values += List();
        } else if ((head & 0xF0) == 0x80 || head == 0xDE || head == 0xDF) {
            values += 2 * Map();
        } else if (head >= 0xC4 && head <= 0xC6) {  // bytes
            Head();
            Bytes(Length(head - 0xC4));
        } else if (head >= 0xC7 && head <= 0xC9) {  // extensions: a size, a type, bytes
            Head();
            Bytes(Length(head - 0xC7) + 1);
        } else if (head >= 0xD4 && head <= 0xD8) {
            Head();
            Bytes((std::size_t{1} << (head - 0xD4)) + 1);
        } else {
            Plain();
        }
    }
}

// ---- Members -------------------------------------------------------------------------------------------------------

void StoreCell(const Cell& cell, void* member, const TypeRecord& type) {
    switch (type.kind) {
        case FieldKind::Text:
            if (const auto* text = std::get_if<std::string_view>(&cell)) {
                static_cast<std::string*>(member)->assign(*text);
            } else {
                *static_cast<std::string*>(member) = ToText(cell);
            }
            break;
        case FieldKind::Bool:
            if (const bool* flag = std::get_if<bool>(&cell)) {
                *static_cast<bool*>(member) = *flag;
            } else {
                *static_cast<bool*>(member) = ToDouble(AsNumber(cell, type)) != 0;
            }
            break;
        case FieldKind::Integer:
        case FieldKind::Enum:
            if (const auto* whole = std::get_if<std::int64_t>(&cell); whole && StoreInteger(member, type, *whole))
                break;
            if (!StoreWhole(AsNumber(cell, type), member, type)) throw Exception(Describe(cell) + " is out of range");
            break;
        case FieldKind::Float: {
            const double* plain = std::get_if<double>(&cell);
            if (!StoreFloat(member, type, plain ? *plain : ToDouble(AsNumber(cell, type)))) {
                throw Exception(Describe(cell) + " is out of range");
            }
            break;
        }
        case FieldKind::Optional:
            if (std::holds_alternative<std::monostate>(cell)) {
                type.empty(member);
            } else {
                StoreCell(cell, type.optional(member, true), type.element());
            }
            break;
        default: {
            const auto* text = std::get_if<std::string_view>(&cell);
            if (!text || !type.fromText || !type.fromText(member, *text)) Unfit(cell, type);
        }
    }
}

namespace {

class Collector final : public FieldVisitor {
public:
    struct Member {
        std::string_view name;
        void* address;
        const TypeRecord* type;
        bool isRequired;
    };
    std::vector<Member> members;
    void Visit(const Key& key, void* member, const TypeRecord& type) override {
        members.push_back({key.StoredName(), member, &type, key.required});
    }
};

void ReadValue(MessagePackReader& from, void* into, const TypeRecord& type, int depth);

void ReadRecord(MessagePackReader& from, void* record, const TypeRecord& type, int depth) {
    Collector description;
    type.fields(record, description);
    auto& members = description.members;
    for (std::size_t entries = from.Map(); entries > 0; --entries) {
        const std::string_view name = from.Text();
        const auto member = std::ranges::find(members, name, &Collector::Member::name);
        if (member == members.end()) {
            from.Skip();
        } else {
            ReadValue(from, member->address, *member->type, depth + 1);
            member->isRequired = false;
        }
    }
    for (const Collector::Member& member : members) {
        if (member.isRequired) throw Exception(std::string(type.name) + " has no \"" + std::string(member.name) + "\"");
    }
    if (type.restored) type.restored(record);
}

void ReadMap(MessagePackReader& from, void* map, const TypeRecord& type, int depth) {
    type.map->clear(map);
    const std::unique_ptr<void, void (*)(void*)> key(type.map->makeKey(), type.map->dropKey);
    for (std::size_t entries = from.Map(); entries > 0; --entries) {
        StoreCell(from.Plain(), key.get(), type.key());
        bool isNew = false;
        void* const value = type.map->place(map, key.get(), isNew);
        if (!isNew) Fail("a map has the same key twice");
        ReadValue(from, value, type.element(), depth + 1);
    }
}

void ReadValue(MessagePackReader& from, void* into, const TypeRecord& type, int depth) {
    if (depth > kMaxDepth) Fail("it is nested too deeply");
    switch (type.kind) {
        case FieldKind::Record: ReadRecord(from, into, type, depth); break;
        case FieldKind::Map: ReadMap(from, into, type, depth); break;
        case FieldKind::List: {
            type.list->clear(into);
            const std::size_t items = from.List(), room = type.list->fixedSize;
            if (room && items > room) Fail("a list has more items than it may hold");
            for (std::size_t i = 0; i < items; ++i) {
                ReadValue(from, room ? type.list->at(into, i) : type.list->append(into), type.element(), depth + 1);
            }
            break;
        }
        case FieldKind::Owned:
            if (from.IsNil()) {
                from.Skip();
                type.owned->reset(into);
            } else if (void* node = type.owned->kinds() ? nullptr : type.owned->make(into, nullptr)) {
                ReadRecord(from, node, type.element(), depth);
            } else {
                throw Exception(std::string(type.name) + " can't be read from MessagePack");
            }
            break;
        default: StoreCell(from.Plain(), into, type); break;
    }
}

}  // namespace

void ReadMessagePack(MessagePackReader& from, void* into, const TypeRecord& type) { ReadValue(from, into, type, 0); }

void ReadMessagePack(std::string_view document, void* into, const TypeRecord& type) {
    MessagePackReader from(document);
    ReadMessagePack(from, into, type);
    if (!from.AtEnd()) Fail("something follows the document");
}

}  // namespace Engine
