// Reads and writes described records as JSON trees.

#include <algorithm>
#include <charconv>
#include <memory>

#include "engine/core/Error.h"
#include "engine/core/Suggestion.h"
#include "engine/data/Json.h"
#include "engine/data/Numbers.h"

namespace Engine {
namespace {

constexpr std::size_t kFewNames = 8;  // an enumeration of so many is told whole

// Where a value stands, as a list from the inside out.
struct Place {
    const Place* outer = nullptr;
    std::string_view name = {};  // empty: an item of a list
    std::size_t index = 0;

    std::string Text() const {
        if (!outer) return {};
        const std::string before = outer->Text();
        if (name.empty()) return before + "[" + std::to_string(index) + "]";
        return before.empty() ? std::string(name) : before + "." + std::string(name);
    }
};

bool EqualInAnyCase(std::string_view a, std::string_view b) {
    const auto lower = [](char c) { return c >= 'A' && c <= 'Z' ? static_cast<char>(c + ('a' - 'A')) : c; };
    return std::ranges::equal(a, b, {}, lower, lower);
}

// ---- Reading -------------------------------------------------------------------------------------------------------

class Reader {
public:
    explicit Reader(const JsonOptions& options) : _options(options) {}

    void Read(const Json& value, void* member, const TypeRecord& type, const Place& place);
    void ReadMembers(const Json& object, FunctionRef<void(FieldVisitor&)> fields, const Place& place);
    void ReadMember(const Key& key, const Json& value, void* member, const TypeRecord& type, const Place& place);

    [[noreturn]] void Fail(const Place& place, const std::string& fault) const {
        std::string text = place.Text();
        if (!text.empty()) text += ": ";
        if (!_options.file.empty()) text = _options.file + ": " + text;
        throw Exception(text + fault);
    }
    // Goes on after a fault if somebody hears it.
    void Forgiving(auto&& read) const {
        if (!_options.report) return read();
        try {
            read();
        } catch (const Exception& fault) {
            _options.report(fault.what());
        }
    }
    const JsonOptions& Options() const { return _options; }

private:
    [[noreturn]] void WrongKind(const Json& value, const TypeRecord& type, const Place& place) const {
        Fail(place, "expects " + std::string(type.name) + ", not " + std::string(value.KindName()));
    }
    // Runs code of the record's own and adds the place to its exceptions.
    void Guarded(const Place& place, auto&& work) const {
        try {
            work();
        } catch (const std::exception& fault) {
            Fail(place, fault.what());
        }
    }

    void ReadInteger(const Json& value, void* member, const TypeRecord& type, const Place& place) const;
    void ReadFloat(const Json& value, void* member, const TypeRecord& type, const Place& place) const;
    void ReadEnum(const Json& value, void* member, const TypeRecord& type, const Place& place) const;
    std::int64_t EnumValue(const std::string& text, const TypeRecord& type, const Place& place) const;
    void ReadRecord(const Json& value, void* record, const TypeRecord& type, const Place& place);
    void ReadList(const Json& value, void* list, const TypeRecord& type, const Place& place);
    void ReadMap(const Json& value, void* map, const TypeRecord& type, const Place& place);
    void ReadOwned(const Json& value, void* holder, const TypeRecord& type, const Place& place);

    const JsonOptions& _options;
};

// Gives each described member the value that stands under its name.
class MemberReader final : public FieldVisitor {
public:
    MemberReader(Reader& reader, const Json& object, const Place& place)
        : _reader(reader), _members(object.Members()), _place(place), _used(_members.size()) {}

    void Visit(const Key& key, void* member, const TypeRecord& type) override {
        if (!key.inTemplates && _reader.Options().inTemplates) return;
        const std::string_view name = key.StoredName();
        if (_reader.Options().strict) _known.push_back(name);
        const Place place{&_place, name};
        _reader.Forgiving([&] {
            if (const Json* value = Take(name)) {
                _reader.ReadMember(key, *value, member, type, place);
            } else if (key.required ||
                       (type.kind == FieldKind::Reference && _reader.Options().inTemplates && !key.optional)) {
                _reader.Fail(place, "is missing");
            }
        });
    }

    void RefuseUnknown() const {
        for (std::size_t i = 0; i < _members.size(); ++i) {
            if (_used[i] || _members[i].name == "$type") continue;
            const std::string& name = _members[i].name;
            _reader.Forgiving([&] { _reader.Fail({&_place, name}, "is no member of this" + Suggest(name, _known)); });
        }
    }

private:
    const Json* Take(std::string_view name) {
        // Most documents keep the order of the description.
        for (std::size_t i = 0, at = _next; i < _members.size(); ++i, ++at) {
            if (at >= _members.size()) at = 0;
            if (_members[at].name == name) return Use(at);
        }
        if (_reader.Options().strict) return nullptr;
        for (std::size_t i = 0; i < _members.size(); ++i) {
            if (!_used[i] && EqualInAnyCase(_members[i].name, name)) return Use(i);
        }
        return nullptr;
    }
    const Json* Use(std::size_t index) {
        _used[index] = true;
        _next = index + 1;
        return &_members[index].value;
    }

    Reader& _reader;
    std::span<const Json::Member> _members;
    const Place& _place;
    std::vector<bool> _used;
    std::vector<std::string_view> _known;  // of authored files, whose writers are told what they may have meant
    std::size_t _next = 0;
};

// Gives the members of a record the values of a list, or the first of them a single value.
class PositionReader final : public FieldVisitor {
public:
    PositionReader(Reader& reader, std::span<const Json> values, const Place& place)
        : _reader(reader), _values(values), _place(place) {}

    void Visit(const Key& key, void* member, const TypeRecord& type) override {
        if (_next == _values.size()) return;
        const Place place{&_place, key.StoredName()};
        _reader.ReadMember(key, _values[_next++], member, type, place);
    }
    bool HasReadAll() const { return _next == _values.size(); }

private:
    Reader& _reader;
    std::span<const Json> _values;
    const Place& _place;
    std::size_t _next = 0;
};

void Reader::ReadMembers(const Json& object, FunctionRef<void(FieldVisitor&)> fields, const Place& place) {
    if (!object.IsObject()) Fail(place, "expects an object, not " + std::string(object.KindName()));
    MemberReader members(*this, object, place);
    fields(members);
    if (_options.strict) members.RefuseUnknown();
}

void Reader::ReadMember(const Key& key, const Json& value, void* member, const TypeRecord& type, const Place& place) {
    if (key.required && value.IsNull()) Fail(place, "is empty");
    if (key.converter && !value.IsNull()) {
        Guarded(place, [&] { key.converter->Read(value, member, _options); });
    } else {
        Read(value, member, type, place);
    }
}

void Reader::Read(const Json& value, void* member, const TypeRecord& type, const Place& place) {
    if (value.IsNull()) {
        if (type.kind == FieldKind::Optional) type.empty(member);
        if (type.kind == FieldKind::Owned) type.owned->reset(member);
        if (type.kind == FieldKind::Reference) type.reference->set(member, nullptr);
        if (type.kind == FieldKind::Asset) type.asset->set(member, nullptr);
        return;
    }
    switch (type.kind) {
        case FieldKind::Bool: {
            const bool* flag = value.If<bool>();
            if (!flag) WrongKind(value, type, place);
            *static_cast<bool*>(member) = *flag;
            break;
        }
        case FieldKind::Integer: ReadInteger(value, member, type, place); break;
        case FieldKind::Float: ReadFloat(value, member, type, place); break;
        case FieldKind::Text: {
            const std::string* text = value.If<std::string>();
            if (!text) WrongKind(value, type, place);
            *static_cast<std::string*>(member) = *text;
            break;
        }
        case FieldKind::Enum: ReadEnum(value, member, type, place); break;
        case FieldKind::Record: ReadRecord(value, member, type, place); break;
        case FieldKind::List: ReadList(value, member, type, place); break;
        case FieldKind::Map: ReadMap(value, member, type, place); break;
        case FieldKind::Optional: Read(value, type.optional(member, true), type.element(), place); break;
        case FieldKind::Owned: ReadOwned(value, member, type, place); break;
        case FieldKind::Reference:
        case FieldKind::Asset:
            if (!_options.links) Fail(place, "can't be read from here: it refers to something outside");
            Guarded(place, [&] { _options.links->Read(value, member, type); });
            break;
    }
}

void Reader::ReadInteger(const Json& value, void* member, const TypeRecord& type, const Place& place) const {
    bool fits = false;
    if (const auto* integer = value.If<std::int64_t>()) {
        fits = StoreInteger(member, type, *integer);
    } else if (const auto* large = value.If<std::uint64_t>()) {
        fits = StoreUnsigned(member, type, *large);
    } else if (const double* number = value.If<double>();
               number && *number >= -0x1p63 && *number < 0x1p63 &&
               static_cast<double>(static_cast<std::int64_t>(*number)) == *number) {  // 3.0 is whole
        fits = StoreInteger(member, type, static_cast<std::int64_t>(*number));
    } else {
        WrongKind(value, type, place);
    }
    if (!fits) Fail(place, value.ToText() + " is out of range");
}

void Reader::ReadFloat(const Json& value, void* member, const TypeRecord& type, const Place& place) const {
    double number = 0;
    if (const double* fraction = value.If<double>()) {
        number = *fraction;
    } else if (const auto* integer = value.If<std::int64_t>()) {
        number = static_cast<double>(*integer);
    } else if (const auto* large = value.If<std::uint64_t>()) {
        number = static_cast<double>(*large);
    } else {
        WrongKind(value, type, place);
    }
    if (!StoreFloat(member, type, number)) Fail(place, value.ToText() + " is out of range");
}

void Reader::ReadEnum(const Json& value, void* member, const TypeRecord& type, const Place& place) const {
    if (const std::string* text = value.If<std::string>()) {
        StoreInteger(member, type, EnumValue(*text, type, place));
    } else {
        ReadInteger(value, member, type, place);
    }
}

std::int64_t Reader::EnumValue(const std::string& text, const TypeRecord& type, const Place& place) const {
    const EnumTable* table = type.names();
    const auto find = [&](std::string_view name) {
        const auto value = table ? table->ValueOf(name) : std::nullopt;
        if (!value) {
            std::vector<std::string_view> known;
            for (const EnumName& row : table ? table->names : std::span<const EnumName>()) known.push_back(row.name);
            std::string advice = Suggest(name, known);
            if (advice.empty() && known.size() <= kFewNames) {
                for (const std::string_view one : known)
                    advice += (advice.empty() ? ", only " : ", ") + std::string(one);
            }
            Fail(place, "\"" + std::string(name) + "\" is no " + std::string(type.name) + advice);
        }
        return *value;
    };
    if (!table || table->form != EnumForm::Flags) return find(text);
    std::int64_t sum = 0;
    for (std::string_view rest = text; !rest.empty();) {
        const std::size_t end = std::min(rest.find(','), rest.size());
        std::string_view name = rest.substr(0, end);
        name.remove_prefix(std::min(name.find_first_not_of(' '), name.size()));
        name = name.substr(0, name.find_last_not_of(' ') + 1);
        sum |= find(name);
        rest.remove_prefix(std::min(end + 1, rest.size()));
    }
    return sum;
}

void Reader::ReadRecord(const Json& value, void* record, const TypeRecord& type, const Place& place) {
    const auto fields = [&](FieldVisitor& visitor) { type.fields(record, visitor); };
    const std::string* text = value.If<std::string>();
    if (value.IsObject()) {
        ReadMembers(value, fields, place);
    } else if (text && type.fromText) {
        bool isRead = false;
        Guarded(place, [&] { isRead = type.fromText(record, *text); });
        if (!isRead) Fail(place, "\"" + *text + "\" is no " + std::string(type.name));
    } else if ((value.IsList() && type.form == RecordForm::Positional) || type.form == RecordForm::FirstMember) {
        PositionReader positions(
            *this, type.form == RecordForm::Positional ? value.Items() : std::span<const Json>(&value, 1), place);
        fields(positions);
        if (!positions.HasReadAll()) Fail(place, "has more values than " + std::string(type.name));
    } else {
        WrongKind(value, type, place);
    }
    if (type.restored) Guarded(place, [&] { type.restored(record); });
}

void Reader::ReadList(const Json& value, void* list, const TypeRecord& type, const Place& place) {
    if (!value.IsList()) WrongKind(value, type, place);
    type.list->clear(list);
    const std::span<const Json> items = value.Items();
    const std::size_t room = type.list->fixedSize;
    if (room && items.size() > room) Fail(place, "has more than " + std::to_string(room) + " items");
    for (std::size_t i = 0; i < items.size(); ++i) {
        const Place at{&place, {}, i};
        Forgiving([&] { Read(items[i], room ? type.list->at(list, i) : type.list->append(list), type.element(), at); });
    }
}

void Reader::ReadMap(const Json& value, void* map, const TypeRecord& type, const Place& place) {
    if (!value.IsObject()) WrongKind(value, type, place);
    type.map->clear(map);
    const TypeRecord& keyType = type.key();
    const std::unique_ptr<void, void (*)(void*)> key(type.map->makeKey(), type.map->dropKey);
    for (const Json::Member& member : value.Members()) {
        const Place at{&place, member.name};
        Forgiving([&] {
            std::int64_t number = 0;
            const char* end = member.name.data() + member.name.size();
            const bool isNumber = std::from_chars(member.name.data(), end, number) == std::from_chars_result{end, {}};
            if (keyType.kind != FieldKind::Text && isNumber) {
                Read(Json(number), key.get(), keyType, at);
            } else {
                Read(Json(member.name), key.get(), keyType, at);
            }
            bool isNew = false;
            void* const entry = type.map->place(map, key.get(), isNew);
            if (!isNew) Fail(at, "stands twice under different names");
            Read(member.value, entry, type.element(), at);
        });
    }
}

void Reader::ReadOwned(const Json& value, void* holder, const TypeRecord& type, const Place& place) {
    const KindTable* kinds = type.owned->kinds();
    const KindRow* kind = nullptr;
    if (kinds) {
        const std::string* name = value["$type"].If<std::string>();
        if (!name) Fail(place, "has no \"$type\" that says which " + std::string(type.name) + " it is");
        kind = kinds->ByName(*name);
        if (!kind) Fail(place, "\"" + *name + "\" is no " + std::string(type.name));
    }
    void* const node = type.owned->make(holder, kind);
    if (!node) Fail(place, std::string(type.name) + " can't be made");
    ReadRecord(value, node, type.element(), place);
}

// ---- Writing -------------------------------------------------------------------------------------------------------

Json Write(const void* value, const TypeRecord& type, const JsonOptions& options);

class MemberWriter final : public FieldVisitor {
public:
    MemberWriter(Json& object, const JsonOptions& options) : _object(object), _options(options) {}

    void Visit(const Key& key, void* member, const TypeRecord& type) override {
        if (!key.inTemplates && _options.inTemplates) return;
        _object.Add(key.StoredName(),
                    key.converter ? key.converter->Write(member, _options) : Write(member, type, _options));
    }

private:
    Json& _object;
    const JsonOptions& _options;
};

Json WriteRecord(const void* record, const TypeRecord& type, const JsonOptions& options, Json object = Json::Object()) {
    MemberWriter writer(object, options);
    type.fields(const_cast<void*>(record), writer);
    return object;
}

Json WriteEnum(const void* member, const TypeRecord& type) {
    const std::int64_t number = LoadInteger(member, type);
    const EnumTable* table = type.names();
    if (table && table->form == EnumForm::Name) {
        if (const std::string_view name = table->NameOf(number); !name.empty()) return name;
    }
    return number;
}

Json Write(const void* value, const TypeRecord& type, const JsonOptions& options) {
    void* const member = const_cast<void*>(value);
    switch (type.kind) {
        case FieldKind::Bool: return *static_cast<const bool*>(value);
        case FieldKind::Integer: {
            const std::int64_t number = LoadInteger(value, type);
            return type.isSigned ? Json(number) : Json(static_cast<std::uint64_t>(number));
        }
        case FieldKind::Float:
            return type.size == 4 ? Json(*static_cast<const float*>(value)) : Json(*static_cast<const double*>(value));
        case FieldKind::Text: return *static_cast<const std::string*>(value);
        case FieldKind::Enum: return WriteEnum(value, type);
        case FieldKind::Record: {
            if (type.toText && type.form == RecordForm::Object) return type.toText(value);
            Json object = WriteRecord(value, type, options);
            if (!options.shortForms || type.form == RecordForm::Object) return object;
            if (type.form == RecordForm::FirstMember) return object.Members().front().value;
            Json::List values;
            for (const Json::Member& entry : object.Members()) values.push_back(entry.value);
            return values;
        }
        case FieldKind::List: {
            Json::List items;
            for (std::size_t i = 0, size = type.list->size(value); i < size; ++i) {
                items.push_back(Write(type.list->at(member, i), type.element(), options));
            }
            return items;
        }
        case FieldKind::Map: {
            struct Context {
                Json object = Json::Object();
                const TypeRecord& type;
                const JsonOptions& options;
            } context{.type = type, .options = options};
            type.map->each(member, &context, [](void* c, const void* key, void* entry) {
                auto& [object, type, options] = *static_cast<Context*>(c);
                object.Add(Write(key, type.key(), options).Text(), Write(entry, type.element(), options));
            });
            return std::move(context.object);
        }
        case FieldKind::Optional: {
            const void* inside = type.optional(member, false);
            return inside ? Write(inside, type.element(), options) : Json();
        }
        case FieldKind::Owned: {
            void* const node = type.owned->get(value);
            if (!node) return nullptr;
            const KindTable* kinds = type.owned->kinds();
            if (!kinds) return Write(node, type.element(), options);
            const KindRow* kind = kinds->ByType(type.owned->typeOf(node));
            if (!kind) {
                throw Exception("a " + std::string(type.name) + " of a class that its table doesn't list is written");
            }
            Json object;
            object.Add("$type", std::string(kinds->prefix) + std::string(kind->name));
            return WriteRecord(node, type.element(), options, std::move(object));
        }
        case FieldKind::Reference:
        case FieldKind::Asset:
            if (!options.links) throw Exception("what refers to something outside is written without links");
            return options.links->Write(value, type);
    }
    return nullptr;
}

}  // namespace

void FromJson(const Json& value, void* into, const TypeRecord& type, const JsonOptions& options) {
    Reader(options).Read(value, into, type, {});
}

Json ToJson(const void* value, const TypeRecord& type, const JsonOptions& options) {
    return Write(value, type, options);
}

void MembersFromJson(const Json& object, FunctionRef<void(FieldVisitor&)> fields, const JsonOptions& options) {
    Reader(options).ReadMembers(object, fields, {});
}

Json MembersToJson(FunctionRef<void(FieldVisitor&)> fields, const JsonOptions& options) {
    Json object = Json::Object();
    MemberWriter writer(object, options);
    fields(writer);
    return object;
}

}  // namespace Engine
