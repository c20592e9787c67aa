#pragma once

#include <concepts>
#include <cstdint>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <variant>

namespace Engine {

// One value to be put into a text. It refers to texts; it lives as long as the call.
class FormatValue {
public:
    template <std::signed_integral T>
        requires(!std::same_as<T, char>)
    FormatValue(T value) : _value(std::int64_t{value}) {}
    template <std::unsigned_integral T>
        requires(!std::same_as<T, bool>)
    FormatValue(T value) : _value(std::uint64_t{value}) {}
    FormatValue(float value) : _value(value) {}
    FormatValue(double value) : _value(value) {}
    FormatValue(std::string_view text) : _value(text) {}
    FormatValue(const std::string& text) : _value(std::string_view(text)) {}
    FormatValue(const char* text) : _value(std::string_view(text)) {}

    // A number in a pattern: "0" is a digit that is always written, "#" one that is written if it is there, "#,0"
    // groups thousands, and ";" parts the patterns of positive, negative and zero values. All else stands for itself.
    // Halves are rounded away from zero. Without a pattern, as few digits as tell the number; texts stay as they are.
    void AppendTo(std::string& text, std::string_view pattern = {}) const;

private:
    std::variant<std::int64_t, std::uint64_t, float, double, std::string_view> _value;
};

// Puts values into the numbered places of a text: Format("{0} / {1:0.00}", 3, 4.5) is "3 / 4.50". "{{" and "}}" stand
// for single braces. A place that no value belongs to stays as it is, for such texts come from translators.
std::string FormatList(std::string_view text, std::span<const FormatValue> values);

template <class... Values>
std::string Format(std::string_view text, const Values&... values) {
    if constexpr (sizeof...(Values) == 0) {
        return FormatList(text, {});
    } else {
        const FormatValue list[]{FormatValue(values)...};
        return FormatList(text, list);
    }
}

inline std::string FormatNumber(FormatValue number, std::string_view pattern) {
    std::string text;
    number.AppendTo(text, pattern);
    return text;
}

// The number that the whole text stands for; none if it is anything else. For int, std::int64_t, std::uint32_t,
// std::uint64_t, float and double.
template <class T>
std::optional<T> ParseNumber(std::string_view text);

}  // namespace Engine
