#pragma once

// One description per class. A class that is stored, sent, authored or copied names its members once:
//
//     struct Mail {
//         std::string title;
//         std::vector<Item> items;
//         void Fields(FieldVisitor& v) { v({"title", 1}, title); v({"items", 2}, items); }
//     };
//
// JSON, MessagePack columns, the protocol-buffers wire, templates, copies and comparisons are visitors. A visitor is no
// template: each member costs one virtual call with the member's address and the static record of its type.
// Fields() names the same members in the same order whatever the object's state.

#include <array>
#include <cstdint>
#include <map>
#include <memory>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <type_traits>
#include <typeinfo>
#include <vector>

#include "engine/core/Referable.h"

namespace Engine {

class FieldVisitor;
class MemberConverter;  // data/Json.h: reads and writes one member in a form of its own
struct TypeRecord;

// ---- Keys ----------------------------------------------------------------------------------------------------------

// On the wire, a member of this value is left out; a text, when it is this one. Other members are always written;
// absent optionals and nodes never are.
struct Unless {
    double value = 0;
    const char* text = "";
};

// What a member is called in each format. Most members need no more than {"name", number}.
struct Key {
    const char* name;
    int number = 0;  // on the protocol-buffers wire; 0: not part of it
    std::optional<Unless> unless = std::nullopt;
    const char* storedName = nullptr;            // in JSON, when it differs from the name
    const MemberConverter* converter = nullptr;  // in JSON
    bool inTemplates = true;
    bool required = false;  // in JSON: its absence is an error, and so is an empty value of it
    bool optional = false;  // a reference that a template may leave out; the others it has to name, be it as null
    bool isArray = false;   // on the wire: items replace those that the list has, and without any it keeps them

    constexpr Key(const char* name) : name(name) {}
    constexpr Key(const char* name, int number) : name(name), number(number) {}
    constexpr Key(const char* name, int number, Unless unless) : name(name), number(number), unless(unless) {}
    constexpr Key(const char* name, const MemberConverter& converter) : name(name), converter(&converter) {}

    constexpr Key StoredAs(const char* other) const {
        return With([&](Key& key) { key.storedName = other; });
    }
    constexpr Key NotInTemplates() const {
        return With([&](Key& key) { key.inTemplates = false; });
    }

    constexpr Key Required() const {
        return With([](Key& key) { key.required = true; });
    }
    constexpr Key Optional() const {
        return With([](Key& key) { key.optional = true; });
    }
    constexpr Key Array() const {
        return With([](Key& key) { key.isArray = true; });
    }

    constexpr const char* StoredName() const { return storedName ? storedName : name; }

private:
    constexpr Key With(auto change) const {
        Key key = *this;
        change(key);
        return key;
    }
};

// ---- Enumerations --------------------------------------------------------------------------------------------------

struct EnumName {
    std::int64_t value;
    std::string_view name;
};

enum class EnumForm : std::uint8_t {
    Number,  // written as its number
    Name,    // written by name
    Flags,   // a sum of named bits, written as its number; read also from "One, Two"
};

// The values and names of an enumeration. All forms are read; a number that no name has is kept.
// Declare it beside the enumeration: const EnumTable& NamesOf(StoneType);
struct EnumTable {
    std::string_view type;
    EnumForm form;
    std::span<const EnumName> names;

    // Empty when no name has the value.
    constexpr std::string_view NameOf(std::int64_t value) const {
        for (const EnumName& entry : names) {
            if (entry.value == value) return entry.name;
        }
        return {};
    }
    constexpr std::optional<std::int64_t> ValueOf(std::string_view name) const {
        for (const EnumName& entry : names) {
            if (entry.name == name) return entry.value;
        }
        return std::nullopt;
    }
};

template <class E>
concept NamedEnum = std::is_enum_v<E> && requires(E e) {
    { NamesOf(e) } -> std::convertible_to<const EnumTable&>;
};

// The value's name, or its number as text.
template <NamedEnum E>
std::string NameOf(E value) {
    const auto name = NamesOf(value).NameOf(static_cast<std::int64_t>(value));
    return name.empty() ? std::to_string(static_cast<std::int64_t>(value)) : std::string(name);
}

// ---- Polymorphic members -------------------------------------------------------------------------------------------

// One class that may stand where an interface is declared. Addresses of nodes are addresses of the interface.
struct KindRow {
    std::string_view name;  // the stored name, without prefix
    int number;             // of its message in the interface's; 0: it says so by Own(), or isn't part of the wire
    const std::type_info* type;
    void* (*make)();
    void* (*copy)(const void* node);
    void (*drop)(void* node);
    bool alias = false;          // a name that is only read: such a node is made as, and written as, this other class
    std::string_view text = {};  // the node in words, for those who read it
};

// A copy of a node with its concrete class T.
template <class Interface, class T>
void* CopyNode(const void* node) {
    return static_cast<Interface*>(new T(static_cast<const T&>(*static_cast<const Interface*>(node))));
}

template <class Interface, class T>
constexpr KindRow KindOf(std::string_view name, int number = 0, bool alias = false) {
    return {name,
            number,
            &typeid(T),
            []() -> void* { return static_cast<Interface*>(new T()); },
            CopyNode<Interface, T>,
            [](void* node) { delete static_cast<Interface*>(node); },
            alias};
}

// The closed table of an interface: no other class is ever built from data.
// Declare it beside the interface: const KindTable& KindsOf(const IConditionOfModel*);
struct KindTable {
    std::string_view interfaceName;
    std::string_view prefix;  // before each name in "$type", for example "BattleModel."
    std::span<const KindRow> rows;

    const KindRow* ByName(std::string_view name) const;  // with the prefix
    const KindRow* ByNumber(int number) const;
    const KindRow* ByType(const std::type_info& type) const;
};

// A node of a rule tree, owned and copied by value with its concrete class.
template <class I>
class Box {
public:
    Box() = default;
    Box(std::nullptr_t) {}
    template <class T>
        requires std::derived_from<std::remove_cvref_t<T>, I>
    Box(T&& node) {
        Emplace<std::remove_cvref_t<T>>(std::forward<T>(node));
    }
    Box(const Box& other)
        : _node(other._node ? static_cast<I*>(other._copy(other._node.get())) : nullptr), _copy(other._copy) {}
    Box(Box&& other) noexcept : _node(std::move(other._node)), _copy(other._copy) {}
    Box& operator=(Box other) noexcept {
        _node.swap(other._node);
        _copy = other._copy;
        return *this;
    }

    template <class T, class... Args>
    T& Emplace(Args&&... args) {
        auto node = std::make_unique<T>(std::forward<Args>(args)...);
        T& made = *node;
        _node = std::move(node);
        _copy = CopyNode<I, T>;
        return made;
    }
    void Reset() { _node.reset(); }

    I* Get() const { return _node.get(); }
    I* operator->() const { return _node.get(); }
    I& operator*() const { return *_node; }
    explicit operator bool() const { return _node != nullptr; }

private:
    template <class T>
    friend struct TypeRecordOf;

    std::unique_ptr<I> _node;
    void* (*_copy)(const void*) = nullptr;
};

// ---- Type records --------------------------------------------------------------------------------------------------

enum class FieldKind : std::uint8_t {
    Bool,
    Integer,  // signed or unsigned, see size and isSigned
    Float,    // 4 or 8 bytes
    Text,
    Enum,
    Record,
    List,  // a growing list, or an array of fixed length
    Map,
    Optional,
    Owned,      // a pointer to a record, or to one of the classes of an interface
    Reference,  // Ref<T>
    Asset,      // AssetRef<T>
};

// How a record may be written besides an object with named members.
enum class RecordForm : std::uint8_t {
    Object,
    Positional,   // also as a list of its members' values: [1, 2]
    FirstMember,  // also as the value of its first member
};

struct ListAccess {
    std::size_t (*size)(const void* list);
    void* (*at)(void* list, std::size_t index);
    void (*clear)(void* list);                      // an array of fixed length gets new values instead
    void* (*append)(void* list);                    // the new item, or null when an array is full
    std::size_t fixedSize;                          // 0: growing
    void (*reserve)(void* list, std::size_t size);  // null for arrays
};

struct MapAccess {
    std::size_t (*size)(const void* map);
    void (*clear)(void* map);
    // The address of the value under a key, made if absent; `added` says which.
    void* (*place)(void* map, const void* key, bool& added);
    void (*each)(void* map, void* context, void (*visit)(void* context, const void* key, void* value));
    void* (*makeKey)();
    void (*dropKey)(void* key);
};

struct OwnedAccess {
    const std::type_info* type;        // as declared
    bool isAbstract;                   // the declared class itself can't be made
    void* (*get)(const void* holder);  // the node, as an address of the interface; null when empty
    void (*reset)(void* holder);
    // A new node; without a kind, of the declared class itself, and null where that can't be made.
    void* (*make)(void* holder, const KindRow* kind);
    const KindTable* (*kinds)();  // null for a plain record
    const std::type_info& (*typeOf)(const void* node);
    void (*fields)(void* node, FieldVisitor& visitor);
};

struct ReferenceAccess {
    Referable* (*get)(const void* ref);
    bool (*set)(void* ref, Referable* object);  // false when the object is of another kind; null empties
};

struct AssetSlot;
struct AssetAccess {
    const std::type_info* type;  // what kind of asset: a sprite, a clip, ...
    std::shared_ptr<AssetSlot> (*get)(const void* ref);
    void (*set)(void* ref, std::shared_ptr<AssetSlot> slot);
};

// All that a visitor needs to know of a member's type.
struct TypeRecord {
    FieldKind kind;
    std::string_view name;   // for messages
    std::uint32_t size = 0;  // in bytes, of plain values and records
    bool isSigned = false;
    void (*assign)(void* to, const void* from) = nullptr;  // null: the type can't be copied

    const EnumTable* (*names)() = nullptr;     // null for an enumeration without names
    const TypeRecord& (*element)() = nullptr;  // of lists, maps (the value), optionals, owned nodes
    const TypeRecord& (*key)() = nullptr;      // of maps
    const ListAccess* list = nullptr;
    const MapAccess* map = nullptr;
    const OwnedAccess* owned = nullptr;
    const ReferenceAccess* reference = nullptr;
    const AssetAccess* asset = nullptr;

    void* (*optional)(void* holder, bool make) = nullptr;  // the value's address; null when empty and not asked to make
    void (*empty)(void* holder) = nullptr;                 // of optionals

    RecordForm form = RecordForm::Object;
    void (*fields)(void* record, FieldVisitor& visitor) = nullptr;
    void (*restored)(void* record) = nullptr;                         // after its members were read; may throw
    void (*blank)(void* record) = nullptr;                            // before a new one is read from the wire
    bool (*fromText)(void* record, std::string_view text) = nullptr;  // records that may be written as a text
    std::string (*toText)(const void* record) = nullptr;
};

// The record of a member's type. Specialised where a type is declared that isn't covered below.
template <class T>
struct TypeRecordOf;

template <class T>
const TypeRecord& TypeOf() {
    return TypeRecordOf<std::remove_const_t<T>>::Record();
}

// ---- The visitor ---------------------------------------------------------------------------------------------------

class FieldVisitor {
public:
    template <class T>
    void operator()(const Key& key, T& member) {
        Visit(key, &member, TypeOf<T>());
    }

    // From here on members belong to the class's own message, nested in its base's under this number.
    virtual void Own([[maybe_unused]] int number) {}
    // On the wire, a number that stands there whatever the object holds, and is never read.
    virtual void Constant([[maybe_unused]] int number, [[maybe_unused]] std::int32_t value) {}

    virtual void Visit(const Key& key, void* member, const TypeRecord& type) = 0;

protected:
    ~FieldVisitor() = default;
};

template <class T>
concept Described = requires(T& object, FieldVisitor& visitor) { object.Fields(visitor); };

}  // namespace Engine

#include "engine/data/TypeRecords.h"
