/*
 * Fills the numbered places of texts, writes numbers by patterns and reads numbers back.
 * FormatList() finds the places and gives each pattern to AppendTo(), which copies texts, writes
 * plain numbers directly and sends the rest through DecimalOf() to AppendNumber(). There the
 * pattern's section is chosen, the number is rounded on its decimal digits, and these are put
 * between the section's other characters. A faulty place is copied into the result and is no
 * error.
 */
#include "engine/text/Format.h"

#include <algorithm>
#include <array>
#include <charconv>
#include <cmath>

namespace Engine {
namespace {

// A number as its decimal digits; the value is 0.digits × 10^point.
struct Decimal {
    // 12.5 is "125" with point 2, and 0.05 is "5" with point -1. Trim() keeps zeros off the end,
    // so zero itself has no digits.
    std::string digits;
    int point = 0;
    bool negative = false;

    bool IsZero() const { return digits.empty(); }

    // Halves away from zero.
    void Round(int decimals) {
        // How many digits survive. 9.96 with one decimal keeps two of "996"; the 6 rounds up, both
        // nines fall away, and "1" with the point moved to 2 is 10. At 0 the first digit still
        // decides, so 0.005 becomes 0.01 with two decimals; below 0 nothing can be left.
        const int kept = point + decimals;
        if (kept >= static_cast<int>(digits.size())) return;
        const bool up = kept >= 0 && digits[kept] >= '5';
        digits.resize(std::max(kept, 0));
        if (up) {
            while (!digits.empty() && digits.back() == '9') digits.pop_back();
            if (digits.empty()) {
                digits = "1";
                ++point;
            } else {
                ++digits.back();
            }
        }
        Trim();
    }

    void Trim() {
        while (!digits.empty() && digits.back() == '0') digits.pop_back();
        if (digits.empty()) point = 0;
    }

    // The digit of 10^place.
    char At(int place) const {
        // In "125" with point 2, place 0 is the 2 and place -1 the 5. Places beyond the digits
        // read as zeros, which restores those that Trim() took.
        const int index = point - 1 - place;
        return index >= 0 && index < static_cast<int>(digits.size()) ? digits[index] : '0';
    }
};

Decimal DecimalOf(std::integral auto value) {
    char buffer[24];
    const std::string_view text(buffer, std::to_chars(std::begin(buffer), std::end(buffer), value).ptr);
    Decimal number;
    // The sign is taken from the text, so the smallest std::int64_t needn't be negated, which
    // would overflow.
    number.negative = text.starts_with('-');
    number.digits = text.substr(number.negative);
    // Counted before trimming: 1200 becomes "12" with point 4.
    number.point = static_cast<int>(number.digits.size());
    number.Trim();
    return number;
}

// From the shortest digits that tell the value from its neighbours, so that 2.675 is a half.
Decimal DecimalOf(std::floating_point auto value) {
    char buffer[40];
    const char* end = std::to_chars(std::begin(buffer), std::end(buffer), value, std::chars_format::scientific).ptr;
    const std::string_view text(buffer, end);
    const auto exponent = text.find('e');
    Decimal number;
    number.negative = text.starts_with('-');
    for (const char c : text.substr(0, exponent)) {
        if (c >= '0' && c <= '9') number.digits += c;
    }
    number.point = *ParseNumber<int>(text.substr(exponent + 1));
    // Scientific form has one digit before its point, but Decimal has none, so the exponent goes
    // up by one: 2.675e+00 is "2675" with point 1.
    ++number.point;
    number.Trim();
    return number;
}

// One of a pattern's sections, and what it asks for.
struct Section {
    std::string_view text;
    int whole = 0;     // digits before the point that are always written
    int decimals = 0;  // digits after it, at most
    int fixed = 0;     // digits after it that are always written
    bool grouped = false;

    explicit Section(std::string_view pattern) : text(pattern) {
        bool afterPoint = false, zeroSeen = false;
        for (const char c : text) {
            if (c == '.') afterPoint = true;
            if (c == ',') grouped = true;
            if (c != '0' && c != '#') continue;
            if (afterPoint) {
                ++decimals;
                // The last '0' counts, with all places before it: "0.0#0#" has four decimals,
                // three of them fixed.
                if (c == '0') fixed = decimals;
            } else {
                zeroSeen |= c == '0';
                // From the first '0' on, each place is a fixed digit, so "#,##0" asks for one and
                // "0##" for three.
                whole += zeroSeen;
            }
        }
    }
};

void AppendWhole(std::string& out, const Decimal& number, const Section& section) {
    // A number with more whole digits than the pattern is still written in full. Under "#.0" 0.5
    // has no whole digit to write and becomes ".5".
    for (int place = std::max(number.point, section.whole) - 1; place >= 0; --place) {
        out += number.At(place);
        if (section.grouped && place > 0 && place % 3 == 0) out += ',';
    }
}

void AppendDecimals(std::string& out, const Decimal& number, const Section& section) {
    const int there = static_cast<int>(number.digits.size()) - number.point;
    // 1.5 has one decimal, and "0.00#" raises that to two: "1.50". Rounding has already cut what
    // goes beyond the section.
    const int count = std::clamp(there, section.fixed, section.decimals);
    if (count == 0) return;
    out += '.';
    for (int place = 1; place <= count; ++place) out += number.At(-place);
}

void AppendNumber(std::string& out, Decimal number, std::string_view pattern) {
    std::array<std::string_view, 3> sections;
    std::size_t count = 0;
    while (count < sections.size()) {
        const auto end = pattern.find(';');
        sections[count++] = pattern.substr(0, end);
        if (end == std::string_view::npos) break;
        pattern.remove_prefix(end + 1);
    }
    // A negative section brings its own signs, so no minus is added: -5 under "0;(0)" is "(5)".
    const bool ownNegative = count > 1 && number.negative && !number.IsZero();
    Section section(sections[ownNegative ? 1 : 0]);
    number.Round(section.decimals);
    // Asked after rounding, so -0.4 under "0" is "0" without a minus, and a third section also
    // gets numbers that only round to zero.
    if (number.IsZero()) {
        section = Section(sections[count == 3 ? 2 : 0]);
    } else if (number.negative && !ownNegative) {
        out += '-';
    }
    // The digits stand where their first place is; all other characters are copied.
    bool wholeWritten = false, decimalsWritten = false;
    for (const char c : section.text) {
        // AppendDecimals() writes the point itself, so it vanishes when no decimals follow. Whole
        // digits that had no place before it are written here first.
        if (c == '.') {
            if (!wholeWritten) AppendWhole(out, number, section);
            if (!decimalsWritten) AppendDecimals(out, number, section);
            wholeWritten = decimalsWritten = true;
        } else if (c == '0' || c == '#') {
            if (!wholeWritten) AppendWhole(out, number, section);
            wholeWritten = true;
        } else if (c != ',') {
            out += c;
        }
    }
}

template <class T>
void AppendPlain(std::string& out, T value) {
    char buffer[32];
    out.append(buffer, std::to_chars(std::begin(buffer), std::end(buffer), value).ptr);
}

}  // namespace

void FormatValue::AppendTo(std::string& text, std::string_view pattern) const {
    std::visit(
        [&]<class T>(T value) {
            if constexpr (std::same_as<T, std::string_view>) {
                text += value;
            } else {
                bool plain = pattern.empty();
                // Infinities and NaN have no digits for a pattern and are written plainly.
                if constexpr (std::floating_point<T>) plain |= !std::isfinite(value);
                if (plain) {
                    AppendPlain(text, value);
                } else {
                    AppendNumber(text, DecimalOf(value), pattern);
                }
            }
        },
        _value);
}

std::string FormatList(std::string_view text, std::span<const FormatValue> values) {
    std::string out;
    out.reserve(text.size() + values.size() * 8);
    while (!text.empty()) {
        const auto brace = text.find_first_of("{}");
        out += text.substr(0, brace);
        if (brace == std::string_view::npos) break;
        text.remove_prefix(brace);
        if (text.size() > 1 && text[1] == text[0]) {
            out += text[0];
            text.remove_prefix(2);
            continue;
        }
        std::size_t index = 0;
        const char* end = text.data() + text.size();
        const auto [after, error] = std::from_chars(text.data() + 1, end, index);
        const auto close = text.find('}');
        // The closing brace is looked for before *after is read: the number ends at that brace at
        // the latest, so the character lies within the text.
        if (text[0] == '{' && error == std::errc() && index < values.size() && close != std::string_view::npos &&
            (*after == '}' || *after == ':')) {
            const auto colon = static_cast<std::size_t>(after - text.data());
            // In "{1:0.00}" the colon is at 2 and the brace at 7, which leaves "0.00". In "{0}"
            // both are the same place and the pattern is empty.
            values[index].AppendTo(out, colon < close ? text.substr(colon + 1, close - colon - 1) : std::string_view());
            text.remove_prefix(close + 1);
        } else {
            // Just the brace is copied, and the search goes on behind it, so "{9}" without a tenth
            // value comes out unchanged.
            out += text[0];
            text.remove_prefix(1);
        }
    }
    return out;
}

template <class T>
std::optional<T> ParseNumber(std::string_view text) {
    // std::from_chars() takes no plus sign. "+-5" keeps its plus and so fails, instead of being
    // read as -5.
    if (text.starts_with('+') && text.size() > 1 && text[1] != '-') text.remove_prefix(1);
    T value{};
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
    if (error != std::errc() || end != text.data() + text.size()) return std::nullopt;
    if constexpr (std::floating_point<T>) {
        // std::from_chars() also reads "inf" and "nan", which don't count as numbers here.
        if (!std::isfinite(value)) return std::nullopt;
    }
    return value;
}

// The template's body is in this file, so a type that other files parse needs its line here to
// link.
template std::optional<int> ParseNumber(std::string_view);
template std::optional<std::int64_t> ParseNumber(std::string_view);
template std::optional<std::uint32_t> ParseNumber(std::string_view);
template std::optional<std::uint64_t> ParseNumber(std::string_view);
template std::optional<float> ParseNumber(std::string_view);
template std::optional<double> ParseNumber(std::string_view);

}  // namespace Engine
