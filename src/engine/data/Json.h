#pragma once

// Typed JSON over the descriptions of Fields.h, and the free tree that lies beneath it.

#include <concepts>
#include <cstdint>
#include <functional>
#include <span>
#include <string>
#include <string_view>
#include <utility>
#include <variant>
#include <vector>

#include "engine/core/FunctionRef.h"
#include "engine/data/Fields.h"

namespace Engine {

class Json;

// Reads and writes what a text can only name: references into a scene, and assets. May throw.
class JsonLinks {
public:
    virtual ~JsonLinks() = default;
    virtual void Read(const Json& value, void* member, const TypeRecord& type) = 0;
    virtual Json Write(const void* member, const TypeRecord& type) = 0;
};

// How a text is read or written. By default as servers and requests need it.
struct JsonOptions {
    std::string file = {};       // for messages
    bool strict = false;         // for authored files: names must fit exactly, and an unknown member is an error
    bool uniqueNames = false;    // a repeated name fails; else the later one wins
    bool inTemplates = false;    // members that don't belong into templates count as unknown
    JsonLinks* links = nullptr;  // without them, references and assets are errors
    bool shortForms = false;     // records are written as lists or by their first member, where they may be
    int indent = 0;              // 0: on one line
    // If given, it hears each fault, and reading goes on without that member. Else the first fault throws.
    std::function<void(const std::string& fault)> report = {};
};

// A member of a free object. A template, since it holds the class that names it.
template <class Value>
struct JsonMember {
    std::string name;
    Value value;
    friend bool operator==(const JsonMember&, const JsonMember&) = default;
};

// A free JSON value. Members keep the order of the document, and each name stands once.
class Json {
public:
    using Member = JsonMember<Json>;
    using List = std::vector<Json>;
    using Object = std::vector<Member>;

    Json() = default;
    Json(std::nullptr_t) {}
    Json(bool value) : _value(value) {}
    Json(std::integral auto value) {
        if (std::in_range<std::int64_t>(value)) {
            _value = static_cast<std::int64_t>(value);
        } else {
            _value = static_cast<std::uint64_t>(value);
        }
    }
    // A float keeps its short text: 0.1 stays "0.1".
    Json(float value);
    Json(double value) : _value(value) {}
    Json(std::string value) : _value(std::move(value)) {}
    Json(std::string_view value) : _value(std::string(value)) {}
    Json(const char* value) : _value(std::string(value)) {}
    Json(List items) : _value(std::move(items)) {}
    Json(Object members) : _value(std::move(members)) {}

    // A text that is one value, at most 100 levels deep. Throws with line and column.
    static Json Parse(std::string_view text, const JsonOptions& options = {});
    // The first value of a text; what follows it is ignored.
    static Json ParseFirst(std::string_view text, const JsonOptions& options = {});

    bool IsNull() const { return Is<std::monostate>(); }
    bool IsText() const { return Is<std::string>(); }
    bool IsList() const { return Is<List>(); }
    bool IsObject() const { return Is<Object>(); }
    template <class T>
    bool Is() const {
        return std::holds_alternative<T>(_value);
    }
    // Null unless the value is of this very kind: bool, std::int64_t, std::uint64_t (only above the former), double,
    // std::string, List or Object.
    template <class T>
    const T* If() const {
        return std::get_if<T>(&_value);
    }

    // Empty for other kinds.
    std::span<const Json> Items() const;
    std::span<const Member> Members() const;
    const Json* Find(std::string_view name) const;
    bool Has(std::string_view name) const { return Find(name) != nullptr; }
    // Null where there is no such member.
    const Json& operator[](std::string_view name) const;

    // Appends a member to an object; null becomes one.
    Json& Add(std::string name, Json value);

    // A text itself, else the value's JSON.
    std::string Text() const;
    // Compact, or one member a line when indented.
    std::string ToText(int indent = 0) const;

    // "text", "list", ... for messages.
    std::string_view KindName() const;

    friend bool operator==(const Json&, const Json&) = default;

private:
    std::variant<std::monostate, bool, std::int64_t, std::uint64_t, double, std::string, List, Object> _value;
};

// Reads and writes one member in a form of its own. It sees every value but null, and may throw.
class MemberConverter {
public:
    virtual void Read(const Json& value, void* member, const JsonOptions& options) const = 0;
    virtual Json Write(const void* member, const JsonOptions& options) const = 0;

protected:
    ~MemberConverter() = default;
};

// From the free tree. What it doesn't name keeps its value; lists and maps are replaced as a whole.
void FromJson(const Json& value, void* into, const TypeRecord& type, const JsonOptions& options);
template <class T>
void FromJson(const Json& value, T& into, const JsonOptions& options = {}) {
    FromJson(value, &into, TypeOf<T>(), options);
}
template <class T>
T FromJson(const Json& value, const JsonOptions& options = {}) {
    T result{};
    FromJson(value, result, options);
    return result;
}

Json ToJson(const void* value, const TypeRecord& type, const JsonOptions& options);
template <class T>
Json ToJson(const T& value, const JsonOptions& options = {}) {
    return ToJson(&value, TypeOf<T>(), options);
}

// Whatever a function describes, without the hooks of its class.
void MembersFromJson(const Json& object, FunctionRef<void(FieldVisitor&)> fields, const JsonOptions& options);
Json MembersToJson(FunctionRef<void(FieldVisitor&)> fields, const JsonOptions& options);

// From a text to a value and back. T is anything that a member may be: a record, a list, a map, a Box.
template <class T>
void ReadJson(std::string_view text, T& into, const JsonOptions& options = {}) {
    FromJson(Json::Parse(text, options), into, options);
}
template <class T>
T ReadJson(std::string_view text, const JsonOptions& options = {}) {
    return FromJson<T>(Json::Parse(text, options), options);
}
template <class T>
std::string WriteJson(const T& value, const JsonOptions& options = {}) {
    return ToJson(value, options).ToText(options.indent);
}

}  // namespace Engine
