#include "engine/wire/Wire.h"

#include <cxxabi.h>

#include <algorithm>
#include <array>
#include <cstdlib>
#include <memory>
#include <memory_resource>
#include <mutex>
#include <protozero/pbf_reader.hpp>
#include <protozero/pbf_writer.hpp>

#include "engine/data/Numbers.h"

namespace Engine {
namespace {

using protozero::pbf_reader;
using protozero::pbf_wire_type;
using protozero::pbf_writer;

constexpr int kMaxDepth = 100;

std::string ClassName(const std::type_info& type) {
    const std::unique_ptr<char, void (*)(void*)> name(abi::__cxa_demangle(type.name(), nullptr, nullptr, nullptr),
                                                      std::free);
    return name ? name.get() : type.name();
}

[[noreturn]] void Malformed(std::string text) { throw WireError(WireFault::Malformed, std::move(text)); }

void CheckDepth(int depth) {
    if (depth > kMaxDepth) Malformed("messages are nested too deeply");
}

bool IsScalar(const TypeRecord& type) { return type.kind <= FieldKind::Float || type.kind == FieldKind::Enum; }

// ---- Kinds ---------------------------------------------------------------------------------------------------------

// The numbers of messages that lie in each other. Every node that is read asks for one, so it holds them itself.
class Path {
public:
    void Add(int number) {
        if (_size == _numbers.size()) throw Exception("classes with messages of their own derive too deeply");
        _numbers[_size++] = number;
    }
    std::size_t Size() const { return _size; }
    int operator[](std::size_t i) const { return _numbers[i]; }
    bool BeginsWith(const Path& other) const {
        return _size >= other._size &&
               std::equal(other._numbers.begin(), other._numbers.begin() + other._size, _numbers.begin());
    }
    friend bool operator==(const Path&, const Path&) = default;

private:
    std::array<int, 5> _numbers{};
    std::uint32_t _size = 0;
};

// How one class of an interface stands in its message.
struct WireKind {
    const KindRow* row;
    Path path;       // the numbers of the messages that lead to its own; empty for the declared class itself
    bool isWrapped;  // all its members lie in the one message of its row's number
};

// Follows the calls of Own() of a class.
class PathFinder final : public FieldVisitor {
public:
    Path path;
    void Own(int number) override { path.Add(number); }
    void Visit(const Key&, void*, const TypeRecord&) override {}
};

// The classes that are part of the wire. Worked out once for each table, on whichever thread asks first.
const std::vector<WireKind>& KindsOnWire(const TypeRecord& type) {
    static std::mutex mutex;
    static std::map<const KindTable*, std::vector<WireKind>> known;
    const KindTable* table = type.owned->kinds();
    const std::scoped_lock lock(mutex);
    const auto [place, isNew] = known.try_emplace(table);
    if (isNew) {
        for (const KindRow& row : table->rows) {
            if (row.alias) continue;
            const std::unique_ptr<void, void (*)(void*)> sample(row.make(), row.drop);
            PathFinder finder;
            type.owned->fields(sample.get(), finder);
            const bool isWrapped = finder.path.Size() == 0 && row.number != 0;
            if (isWrapped) finder.path.Add(row.number);
            if (finder.path.Size() == 0 && *row.type != *type.owned->type) continue;
            place->second.push_back({&row, finder.path, isWrapped});
        }
    }
    return place->second;
}

const WireKind* FindKind(const std::vector<WireKind>& kinds, const std::type_info& type) {
    const auto found = std::ranges::find_if(kinds, [&](const WireKind& kind) { return *kind.row->type == type; });
    return found == kinds.end() ? nullptr : &*found;
}

// ---- Writing -------------------------------------------------------------------------------------------------------

class Writer {
public:
    std::string Message(const void* value, const TypeRecord& type, int depth);
    void Field(std::string& out, int number, const void* value, const TypeRecord& type, int depth);

private:
    void Element(std::string& out, int number, const void* value, const TypeRecord& type, int depth);
    std::string Node(void* node, const TypeRecord& type, int depth);
};

// Gathers a record's members, level by level.
class MemberWriter final : public FieldVisitor {
public:
    MemberWriter(Writer& writer, int depth) : _writer(writer), _depth(depth) {}

    void Own(int number) override { _levels.push_back({number, {}}); }
    void Visit(const Key& key, void* member, const TypeRecord& type) override {
        if (key.number == 0 || (key.unless && IsEqual(member, type, *key.unless))) return;
        _writer.Field(_levels.back().fields[key.number], key.number, member, type, _depth);
    }
    void Constant(int number, std::int32_t value) override {
        pbf_writer(_levels.back().fields[number]).add_int32(static_cast<std::uint32_t>(number), value);
    }

    std::string Message() const {
        std::string inner;
        for (std::size_t i = _levels.size(); i-- > 0;) {
            std::string message;
            if (i + 1 < _levels.size()) {
                pbf_writer(message).add_message(static_cast<std::uint32_t>(_levels[i + 1].number), inner);
            }
            for (const auto& [number, field] : _levels[i].fields) message += field;
            inner = std::move(message);
        }
        return inner;
    }

private:
    struct Level {
        int number;
        std::map<int, std::string> fields;
    };

    static bool IsEqual(const void* member, const TypeRecord& type, const Unless& unless) {
        if (type.kind == FieldKind::Text) return *static_cast<const std::string*>(member) == unless.text;
        const double value = unless.value;
        if (type.kind != FieldKind::Float) return static_cast<double>(LoadInteger(member, type)) == value;
        return LoadFloat(member, type) == (type.size == 4 ? static_cast<double>(static_cast<float>(value)) : value);
    }

    Writer& _writer;
    int _depth;
    std::vector<Level> _levels{{0, {}}};
};

std::string Writer::Message(const void* value, const TypeRecord& type, int depth) {
    CheckDepth(depth);
    if (type.kind == FieldKind::Record) {
        MemberWriter members(*this, depth);
        type.fields(const_cast<void*>(value), members);
        return members.Message();
    }
    if (type.kind == FieldKind::Owned) {
        void* const node = type.owned->get(value);
        if (!node) throw WireError(WireFault::NullElement, "there is no " + std::string(type.name) + " to write");
        return Node(node, type, depth);
    }
    std::string message;
    Field(message, 1, value, type, depth);
    return message;
}

std::string Writer::Node(void* node, const TypeRecord& type, int depth) {
    std::string message = Message(node, type.element(), depth);
    if (!type.owned->kinds()) return message;
    const std::type_info& actual = type.owned->typeOf(node);
    const WireKind* const kind = FindKind(KindsOnWire(type), actual);
    if (!kind && actual != *type.owned->type) {
        throw WireError(WireFault::UnexpectedSubtype,
                        "expected " + std::string(type.name) + ", got " + ClassName(actual) + ", which isn't listed");
    }
    if (!kind || !kind->isWrapped) return message;
    std::string wrapper;
    pbf_writer(wrapper).add_message(static_cast<std::uint32_t>(kind->row->number), message);
    return wrapper;
}

void Writer::Field(std::string& out, int number, const void* value, const TypeRecord& type, int depth) {
    void* const member = const_cast<void*>(value);
    if (type.kind == FieldKind::List) {
        for (std::size_t i = 0, size = type.list->size(value); i < size; ++i) {
            Element(out, number, type.list->at(member, i), type.element(), depth);
        }
    } else if (type.kind == FieldKind::Map) {
        struct Context {
            Writer& writer;
            std::string& out;
            int number;
            const TypeRecord& type;
            int depth;
        } context{*this, out, number, type, depth};
        type.map->each(member, &context, [](void* c, const void* key, void* entry) {
            const auto& [writer, out, number, type, depth] = *static_cast<Context*>(c);
            std::string pair;
            writer.Field(pair, 1, key, type.key(), depth + 1);
            writer.Field(pair, 2, entry, type.element(), depth + 1);
            pbf_writer(out).add_message(static_cast<std::uint32_t>(number), pair);
        });
    } else if (type.kind == FieldKind::Optional) {
        if (const void* inside = type.optional(member, false)) Field(out, number, inside, type.element(), depth);
    } else if (type.kind != FieldKind::Owned || type.owned->get(value)) {
        Element(out, number, value, type, depth);
    }
}

void Writer::Element(std::string& out, int number, const void* value, const TypeRecord& type, int depth) {
    pbf_writer writer(out);
    const auto tag = static_cast<std::uint32_t>(number);
    switch (type.kind) {
        case FieldKind::Bool: writer.add_bool(tag, *static_cast<const bool*>(value)); break;
        case FieldKind::Integer:
        case FieldKind::Enum: writer.add_int64(tag, LoadInteger(value, type)); break;
        case FieldKind::Float:
            if (type.size == 4) {
                writer.add_float(tag, *static_cast<const float*>(value));
            } else {
                writer.add_double(tag, *static_cast<const double*>(value));
            }
            break;
        case FieldKind::Text: writer.add_string(tag, *static_cast<const std::string*>(value)); break;
        case FieldKind::Reference:
        case FieldKind::Asset: throw Exception("what refers to something outside isn't part of the wire");
        default: writer.add_message(tag, Message(value, type, depth + 1)); break;
    }
}

// ---- Reading -------------------------------------------------------------------------------------------------------

std::string_view View(pbf_reader& field) {
    if (field.wire_type() != pbf_wire_type::length_delimited) {
        Malformed("field " + std::to_string(field.tag()) + " should be a text or message");
    }
    const protozero::data_view view = field.get_view();
    return {view.data(), view.size()};
}

struct Member {
    std::size_t level;
    int number;
    void* address;
    const TypeRecord* type;
    bool isArray;
    std::size_t items = 0;  // read so far; of an array, in this run
};

class Collector final : public FieldVisitor {
    // Most records have room here.
    std::array<std::byte, 1024> _room;
    std::pmr::monotonic_buffer_resource _memory{_room.data(), _room.size()};

public:
    std::pmr::vector<Member> members{&_memory};
    Path levels;  // the numbers of the messages that nest in each other

    Collector() { members.reserve(16); }
    void Own(int number) override { levels.Add(number); }
    void Visit(const Key& key, void* member, const TypeRecord& type) override {
        if (key.number) members.push_back({levels.Size(), key.number, member, &type, key.isArray});
    }
};

class Reader {
public:
    void Message(std::string_view message, void* into, const TypeRecord& type, bool isFresh, int depth);

private:
    void Record(std::string_view message, void* record, const TypeRecord& type, bool isFresh, int depth);
    void Level(std::string_view message, Collector& record, std::size_t level, bool isFresh, int depth);
    void Node(std::string_view message, void* holder, const TypeRecord& type, bool isFresh, int depth);
    void Field(pbf_reader& field, Member& member, bool isFresh, int depth);
    void Entry(std::string_view message, void* map, const TypeRecord& type, int depth);
    void Element(pbf_reader& field, void* into, const TypeRecord& type, bool isFresh, int depth);
    void Scalar(pbf_reader& field, void* into, const TypeRecord& type);
    void Varint(std::uint64_t value, void* into, const TypeRecord& type);
    void* NextItem(Member& member);
    Path FindPath(std::string_view message, const std::vector<WireKind>& kinds, const Path& before,
                  const TypeRecord* nameless);
    const std::vector<WireKind>& KindsOf(const TypeRecord& type);

    std::vector<std::pair<const KindTable*, const std::vector<WireKind>*>> _kinds;  // that were needed so far
};

void Reader::Message(std::string_view message, void* into, const TypeRecord& type, bool isFresh, int depth) {
    CheckDepth(depth);
    if (type.kind == FieldKind::Record) {
        Record(message, into, type, isFresh, depth);
    } else if (type.kind == FieldKind::Owned) {
        Node(message, into, type, isFresh, depth);
    } else {
        Collector value;
        value.members.push_back({0, 1, into, &type, false});
        Level(message, value, 0, isFresh, depth);
    }
}

void Reader::Record(std::string_view message, void* record, const TypeRecord& type, bool isFresh, int depth) {
    if (isFresh && type.blank) type.blank(record);
    Collector members;
    type.fields(record, members);
    Level(message, members, 0, isFresh, depth);
    if (type.restored) type.restored(record);
}

void Reader::Level(std::string_view message, Collector& record, std::size_t level, bool isFresh, int depth) {
    if (isFresh) {
        for (Member& member : record.members) {
            if (member.level != level || member.isArray) continue;
            if (member.type->kind == FieldKind::List) member.type->list->clear(member.address);
            if (member.type->kind == FieldKind::Map) member.type->map->clear(member.address);
        }
    }
    pbf_reader field(message.data(), message.size());
    for (int last = 0; field.next();) {
        const int number = static_cast<int>(field.tag());
        const bool isNewRun = std::exchange(last, number) != number;
        if (level < record.levels.Size() && number == record.levels[level]) {
            Level(View(field), record, level + 1, isFresh, depth);
            continue;
        }
        const auto member = std::ranges::find_if(
            record.members, [&](const Member& m) { return m.level == level && m.number == number; });
        if (member == record.members.end()) {
            field.skip();
        } else {
            if (member->isArray && isNewRun) member->items = 0;
            Field(field, *member, isFresh, depth);
        }
    }
}

// The path to the kind that a message names, wherever in it that stands. Two kinds can't both be meant.
Path Reader::FindPath(std::string_view message, const std::vector<WireKind>& kinds, const Path& before,
                      const TypeRecord* nameless) {
    Path found = before;
    pbf_reader field(message.data(), message.size());
    while (field.next()) {
        const int number = static_cast<int>(field.tag());
        const bool isKind = std::ranges::any_of(kinds, [&](const WireKind& kind) {
            return kind.path.Size() > before.Size() && kind.path[before.Size()] == number &&
                   kind.path.BeginsWith(before);
        });
        if (!isKind) {
            if (nameless) {
                throw WireError(WireFault::CannotCreate,
                                "field " + std::to_string(field.tag()) + " names no " + std::string(nameless->name));
            }
            field.skip();
            continue;
        }
        nameless = nullptr;
        Path path = before;
        path.Add(number);
        path = FindPath(View(field), kinds, path, nullptr);
        if (!found.BeginsWith(path) && !path.BeginsWith(found)) Malformed("a message names two kinds");
        if (path.Size() > found.Size()) found = path;
    }
    return found;
}

const std::vector<WireKind>& Reader::KindsOf(const TypeRecord& type) {
    const KindTable* table = type.owned->kinds();
    const auto known = std::ranges::find(_kinds, table, &decltype(_kinds)::value_type::first);
    if (known != _kinds.end()) return *known->second;
    return *_kinds.emplace_back(table, &KindsOnWire(type)).second;
}

void Reader::Node(std::string_view message, void* holder, const TypeRecord& type, bool isFresh, int depth) {
    const OwnedAccess& owned = *type.owned;
    void* node = owned.get(holder);
    const WireKind* kind = nullptr;
    std::string known;  // of a plainer object, whose place is taken
    if (owned.kinds()) {
        const auto& kinds = KindsOf(type);
        const Path path = FindPath(message, kinds, {}, owned.isAbstract && !node ? &type : nullptr);
        const auto found = std::ranges::find(kinds, path, &WireKind::path);
        if (found != kinds.end()) kind = &*found;
        if (!kind && path.Size() > 0) throw WireError(WireFault::CannotCreate, "a base of kinds is no kind itself");
        // An object of the kind, or of one below it, is read into. A kind that isn't known is skipped.
        const WireKind* const there = node ? FindKind(kinds, owned.typeOf(node)) : nullptr;
        if (there && there->path.BeginsWith(path)) {
            kind = there;
        } else if (node && path.Size() > 0) {
            if (there && path.BeginsWith(there->path)) known = Writer().Message(holder, type, depth);
            node = nullptr;
        }
    }
    const bool isNew = !node;
    if (isNew) node = owned.make(holder, kind ? kind->row : nullptr);
    if (!node) throw WireError(WireFault::CannotCreate, "the message names no " + std::string(type.name));
    bool isFirst = isNew || isFresh;
    if (!known.empty()) Record(known, node, type.element(), std::exchange(isFirst, false), depth);
    if (!kind || !kind->isWrapped) return Record(message, node, type.element(), isFirst, depth);

    pbf_reader field(message.data(), message.size());
    while (field.next()) {
        if (static_cast<int>(field.tag()) == kind->row->number) {
            Record(View(field), node, type.element(), std::exchange(isFirst, false), depth);
        } else {
            field.skip();
        }
    }
}

void Reader::Field(pbf_reader& field, Member& member, bool isFresh, int depth) {
    const TypeRecord& type = *member.type;
    if (type.kind == FieldKind::Map) return Entry(View(field), member.address, type, depth + 1);
    if (type.kind != FieldKind::List) {
        return Element(field, member.address, type, isFresh && member.items++ == 0, depth);
    }
    const TypeRecord& item = type.element();
    if (!IsScalar(item) || field.wire_type() != pbf_wire_type::length_delimited) {
        return Element(field, NextItem(member), item, true, depth);
    }
    std::string_view packed = View(field);
    if (item.kind == FieldKind::Float) {
        if (packed.size() % item.size) Malformed("a packed list ends within a number");
        for (; !packed.empty(); packed.remove_prefix(item.size)) {
            std::copy_n(packed.data(), item.size, static_cast<char*>(NextItem(member)));
        }
    } else {
        for (const char *at = packed.data(), *end = at + packed.size(); at != end;) {
            Varint(protozero::decode_varint(&at, end), NextItem(member), item);
        }
    }
}

void* Reader::NextItem(Member& member) {
    const ListAccess& list = *member.type->list;
    if (member.items++ == 0 && member.isArray) list.clear(member.address);
    if (!list.fixedSize) return list.append(member.address);
    if (member.items > list.fixedSize) Malformed("a list has more items than it may hold");
    return list.at(member.address, member.items - 1);
}

void Reader::Entry(std::string_view message, void* map, const TypeRecord& type, int depth) {
    CheckDepth(depth);
    const std::unique_ptr<void, void (*)(void*)> key(type.map->makeKey(), type.map->dropKey);
    pbf_reader keys(message.data(), message.size());
    while (keys.next(1)) Element(keys, key.get(), type.key(), true, depth);
    bool isNew = false;
    void* const value = type.map->place(map, key.get(), isNew);
    if (!isNew) throw WireError(WireFault::DuplicateKey, "a map has the same key twice");
    Member member{0, 2, value, &type.element(), false};
    pbf_reader values(message.data(), message.size());
    while (values.next(2)) Field(values, member, true, depth);
}

void Reader::Element(pbf_reader& field, void* into, const TypeRecord& type, bool isFresh, int depth) {
    if (IsScalar(type)) return Scalar(field, into, type);
    switch (type.kind) {
        case FieldKind::Text: *static_cast<std::string*>(into) = View(field); break;
        case FieldKind::Optional: {
            const bool isNew = type.optional(into, false) == nullptr;
            Member member{0, 1, type.optional(into, true), &type.element(), false};
            Field(field, member, isNew, depth);
            break;
        }
        case FieldKind::Reference:
        case FieldKind::Asset: throw Exception("what refers to something outside isn't part of the wire");
        default: Message(View(field), into, type, isFresh, depth + 1); break;
    }
}

void Reader::Scalar(pbf_reader& field, void* into, const TypeRecord& type) {
    const pbf_wire_type expected = type.kind != FieldKind::Float ? pbf_wire_type::varint
                                   : type.size == 4              ? pbf_wire_type::fixed32
                                                                 : pbf_wire_type::fixed64;
    if (field.wire_type() != expected) {
        Malformed("field " + std::to_string(field.tag()) + " is no " + std::string(type.name));
    }
    if (type.kind != FieldKind::Float) {
        Varint(field.get_uint64(), into, type);
    } else if (type.size == 4) {
        *static_cast<float*>(into) = field.get_float();
    } else {
        *static_cast<double*>(into) = field.get_double();
    }
}

void Reader::Varint(std::uint64_t value, void* into, const TypeRecord& type) {
    if (type.kind == FieldKind::Bool) {
        *static_cast<bool*>(into) = value != 0;
    } else if (type.isSigned ? !StoreInteger(into, type, static_cast<std::int64_t>(value))
                             : !StoreUnsigned(into, type, value)) {
        Malformed("a number is out of range");
    }
}

}  // namespace

std::string WriteWire(const void* value, const TypeRecord& type) { return Writer().Message(value, type, 0); }

void ReadWire(std::string_view message, void* into, const TypeRecord& type, bool isFresh) {
    try {
        Reader().Message(message, into, type, isFresh, 0);
    } catch (const protozero::exception& fault) {
        Malformed(std::string("the message is broken: ") + fault.what());
    }
}

}  // namespace Engine
