/*
 * Turns JSON text into a free tree and back. Parsing runs the nlohmann parser in its event mode: a
 * builder keeps the containers still open on a stack, moves each finished value into the one
 * around it and ends with the root. The first fault stops the parser and is thrown when the result
 * is fetched. Writing walks the tree recursively and appends to one string.
 */
#include "engine/data/Json.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <nlohmann/json.hpp>
#include <unordered_map>

#include "engine/core/Error.h"

namespace Engine {
namespace {

constexpr std::size_t kMaxDepth = 100;

std::string InFile(const std::string& file, const std::string& text) {
    return file.empty() ? text : file + ": " + text;
}

// Builds the tree from the parser's events.
class TreeBuilder {
public:
    explicit TreeBuilder(const JsonOptions& options) : _options(options) {}

    bool null() { return Put(nullptr); }
    bool boolean(bool value) { return Put(value); }
    bool number_integer(std::int64_t value) { return Put(value); }
    // The parser reports whole numbers without a minus here, but Json's constructor stores what
    // fits as std::int64_t: 5 becomes signed, and only values above 9223372036854775807 stay
    // unsigned.
    bool number_unsigned(std::uint64_t value) { return Put(value); }
    bool number_float(double value, const std::string&) { return Put(value); }
    bool string(std::string& value) { return Put(std::move(value)); }
    bool binary(std::vector<std::uint8_t>&) { return false; }

    bool start_object(std::size_t) { return Open(Json::Object()); }
    bool key(std::string& name) {
        // The null holds the place until Put fills it with the value that follows, which may be a
        // container closed much later.
        _open.back().members.push_back({std::move(name), nullptr});
        return true;
    }
    bool end_object() {
        auto& members = _open.back().members;
        return DropRepeated(members) && Close(Json(std::move(members)));
    }
    bool start_array(std::size_t) { return Open(Json::List()); }
    bool end_array() { return Close(Json(std::move(_open.back().items))); }

    bool parse_error(std::size_t, const std::string&, const std::exception& error) {
        std::string_view text = error.what();
        text.remove_prefix(std::min(text.size(), text.find("] ") + 2));  // the library's own number
        // What was read last may be a token or a key.
        return Fail(std::string(text.substr(0, text.find("; last read"))));
    }

    Json Result() {
        if (!_fault.empty()) throw Exception(InFile(_options.file, _fault));
        return std::move(_root);
    }

private:
    struct Container {
        bool isObject;
        Json::List items;
        Json::Object members;
    };

    // False tells the parser to stop, so the fault that is kept is the first one.
    bool Fail(std::string fault) {
        _fault = std::move(fault);
        return false;
    }
    template <class Kind>
    bool Open(Kind) {
        // Tested before the push: 100 containers may be open at once, and the 101st opening
        // bracket fails. This also bounds the recursion when a parsed tree is written.
        if (_open.size() == kMaxDepth) return Fail("it is nested too deeply");
        _open.push_back({std::is_same_v<Kind, Json::Object>, {}, {}});
        return true;
    }
    bool Close(Json value) {
        _open.pop_back();
        return Put(std::move(value));
    }
    bool Put(Json value) {
        if (_open.empty()) {
            _root = std::move(value);
        } else if (_open.back().isObject) {
            _open.back().members.back().value = std::move(value);
        } else {
            _open.back().items.push_back(std::move(value));
        }
        return true;
    }

    // Keeps the place of the first and the value of the last of equal names.
    bool DropRepeated(Json::Object& members) {
        if (members.size() < 2) return true;
        std::vector<std::string_view> names;
        names.reserve(members.size());
        for (const Json::Member& member : members) names.push_back(member.name);
        std::ranges::sort(names);
        const auto repeated = std::ranges::adjacent_find(names);
        if (repeated == names.end()) return true;
        if (_options.uniqueNames) return Fail("\"" + std::string(*repeated) + "\" stands twice in one object");

        std::unordered_map<std::string, std::size_t> places;
        std::size_t kept = 0;
        for (Json::Member& member : members) {
            // The map holds its own copies of the names, because the members' strings are moved
            // while it is still searched.
            const auto [place, isNew] = places.try_emplace(member.name, kept);
            if (!isNew) {
                members[place->second].value = std::move(member.value);
            } else if (&members[kept++] != &member) {
                // Reached only past a repeat, to close the gap it left; until then each member is
                // in place and must not be moved onto itself. With a:1, a:2, b:3 the second a puts
                // 2 into place 0, b moves from place 2 to 1, and two members are kept: a:2, b:3.
                members[kept - 1] = std::move(member);
            }
        }
        members.resize(kept);
        return true;
    }

    const JsonOptions& _options;
    std::vector<Container> _open;
    Json _root;
    std::string _fault;
};

Json ParseText(std::string_view text, const JsonOptions& options, bool whole) {
    // The parser would take it for the end, whatever follows.
    if (whole && text.contains('\0')) throw Exception(InFile(options.file, "a zero byte stands in the text"));
    TreeBuilder builder(options);
    // The returned flag can be dropped, as a failed parse leaves a fault that Result throws.
    nlohmann::json::sax_parse(text, &builder, nlohmann::json::input_format_t::json, whole);
    return builder.Result();
}

void AppendText(std::string& out, const std::string& text) {
    const bool isPlain = std::ranges::all_of(text, [](char c) { return c >= ' ' && c < 127 && c != '"' && c != '\\'; });
    if (isPlain) {
        out.append(1, '"').append(text).append(1, '"');
    } else {
        // UTF-8 is written as it is, not as escapes; invalid bytes become the replacement
        // character, where the default handler would throw.
        out += nlohmann::json(text).dump(-1, ' ', false, nlohmann::json::error_handler_t::replace);
    }
}

template <class Number>
void AppendNumber(std::string& out, Number value) {
    char digits[40];
    out.append(digits, std::to_chars(digits, digits + sizeof digits, value).ptr);
}

class TextWriter {
public:
    TextWriter(std::string& out, int indent) : _out(out), _indent(indent) {}

    void Write(const Json& value, int depth) {
        if (const bool* flag = value.If<bool>()) {
            _out += *flag ? "true" : "false";
        } else if (const auto* integer = value.If<std::int64_t>()) {
            AppendNumber(_out, *integer);
        } else if (const auto* large = value.If<std::uint64_t>()) {
            AppendNumber(_out, *large);
        } else if (const double* number = value.If<double>(); number && std::isfinite(*number)) {
            AppendNumber(_out, *number + 0.0);  // a zero without its sign: "-0" would read as a whole number
        } else if (const std::string* text = value.If<std::string>()) {
            AppendText(_out, *text);
        } else if (value.IsList()) {
            // Lists of plain values stay on one line.
            const bool isFlat =
                std::ranges::none_of(value.Items(), [](const Json& item) { return item.IsObject() || item.IsList(); });
            Block('[', ']', value.Items(), isFlat, depth, [&](const Json& item) { Write(item, depth + 1); });
        } else if (value.IsObject()) {
            Block('{', '}', value.Members(), false, depth, [&](const Json::Member& member) {
                AppendText(_out, member.name);
                _out += _indent ? ": " : ":";
                Write(member.value, depth + 1);
            });
        } else {
            // Infinities and NaN end here too, since the test above lets only finite doubles
            // through and JSON can't spell them.
            _out += "null";
        }
    }

private:
    // An empty container gets no line breaks: [] or {}. With indent 2, an object whose member a is
    // [1, 2] breaks to level 1 with two spaces, writes the list on that line and breaks back to
    // level 0 before the closing brace.
    void Block(char open, char close, const auto& entries, bool isFlat, int depth, auto&& write) {
        const auto line = [&](int level) {
            if (_indent && !isFlat) _out.append(1, '\n').append(static_cast<std::size_t>(level * _indent), ' ');
        };
        _out += open;
        bool isFirst = true;
        for (const auto& entry : entries) {
            if (!isFirst) _out += _indent && isFlat ? ", " : ",";
            isFirst = false;
            line(depth + 1);
            write(entry);
        }
        if (!isFirst) line(depth);
        _out += close;
    }

    std::string& _out;
    int _indent;
};

}  // namespace

// A plain cast of 0.1f gives 0.10000000149011612. Printing the float in its shortest form and
// reading that as a double gives 0.1 instead; infinities and NaN keep the cast.
Json::Json(float value) : _value(static_cast<double>(value)) {
    if (!std::isfinite(value)) return;
    char digits[40];
    const char* end = std::to_chars(digits, digits + sizeof digits, value).ptr;
    std::from_chars(digits, end, std::get<double>(_value));
}

Json Json::Parse(std::string_view text, const JsonOptions& options) { return ParseText(text, options, true); }
Json Json::ParseFirst(std::string_view text, const JsonOptions& options) { return ParseText(text, options, false); }

std::span<const Json> Json::Items() const {
    const List* items = If<List>();
    return items ? std::span<const Json>(*items) : std::span<const Json>();
}

std::span<const Json::Member> Json::Members() const {
    const Object* members = If<Object>();
    return members ? std::span<const Member>(*members) : std::span<const Member>();
}

const Json* Json::Find(std::string_view name) const {
    for (const Member& member : Members()) {
        if (member.name == name) return &member.value;
    }
    return nullptr;
}

const Json& Json::operator[](std::string_view name) const {
    // One shared null stands for every absent member, so lookups chain: value["a"]["b"] is null
    // when either is absent. Find tells an absent member from a stored null.
    static const Json none;
    const Json* found = Find(name);
    return found ? *found : none;
}

Json& Json::Add(std::string name, Json value) {
    if (IsNull()) _value = Object();
    // Throws std::bad_variant_access for a value that is neither null nor an object.
    auto& members = std::get<Object>(_value);
    members.push_back({std::move(name), std::move(value)});
    // The next Add may move the members, so the reference must be used before it.
    return members.back().value;
}

std::string Json::Text() const {
    const std::string* text = If<std::string>();
    return text ? *text : ToText();
}

std::string Json::ToText(int indent) const {
    std::string out;
    TextWriter(out, indent).Write(*this, 0);
    return out;
}

std::string_view Json::KindName() const {
    // The order follows the alternatives of _value, whose index picks the name; a change to the
    // variant has to be repeated here.
    static constexpr std::string_view names[] = {"null",     "a truth value", "a whole number", "a whole number",
                                                 "a number", "a text",        "a list",         "an object"};
    return names[_value.index()];
}

}  // namespace Engine
