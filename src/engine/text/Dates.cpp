/*
 * Converts between ticks, Unix counts, calendar parts and a fixed 19-character text, with ticks as
 * the form in the middle. DateText() goes through PartsOf(); ParseDate() checks only the shape of
 * the text and leaves the calendar to DateOf(). Unix counts and ticks that lie outside the
 * calendar are clamped, while parts or texts that name no real moment give nothing.
 */
#include "engine/text/Dates.h"

#include <algorithm>
#include <chrono>

#include "engine/text/Format.h"

namespace Engine {
namespace {

constexpr Ticks kTicksPerMillisecond = kTicksPerSecond / 1000;
constexpr Ticks kTicksPerDay = kTicksPerSecond * 86400;

// The count is clamped before it is multiplied, so that even the largest one can't overflow. The
// upper end is the last whole unit that fits, which may lie a little before kLastDate.
Ticks FromUnix(std::int64_t count, Ticks unit) {
    return kUnixEpoch + std::clamp(count, -kUnixEpoch / unit, (kLastDate - kUnixEpoch) / unit) * unit;
}

}  // namespace

Ticks FromUnixSeconds(std::int64_t seconds) { return FromUnix(seconds, kTicksPerSecond); }
Ticks FromUnixMilliseconds(std::int64_t milliseconds) { return FromUnix(milliseconds, kTicksPerMillisecond); }

// Ticks are never negative, so dividing them first cuts toward the past.
std::int64_t ToUnixSeconds(Ticks date) { return date / kTicksPerSecond - kUnixEpoch / kTicksPerSecond; }
std::int64_t ToUnixMilliseconds(Ticks date) { return date / kTicksPerMillisecond - kUnixEpoch / kTicksPerMillisecond; }

DateParts PartsOf(Ticks date) {
    using namespace std::chrono;
    date = std::clamp<Ticks>(date, 0, kLastDate);
    const year_month_day day(sys_days(days(date / kTicksPerDay - kUnixEpoch / kTicksPerDay)));
    // Below 86,400,000, so it fits an int. 13:05:09.250 is 47,109,250: divided by 3,600,000 it
    // gives 13, by 60,000 it gives 785, and 785 % 60 is 5.
    const auto milliseconds = static_cast<int>(date % kTicksPerDay / kTicksPerMillisecond);
    return {.year = static_cast<int>(day.year()),
            .month = static_cast<int>(static_cast<unsigned>(day.month())),
            .day = static_cast<int>(static_cast<unsigned>(day.day())),
            .hour = milliseconds / 3'600'000,
            .minute = milliseconds / 60'000 % 60,
            .second = milliseconds / 1000 % 60,
            .millisecond = milliseconds % 1000};
}

std::optional<Ticks> DateOf(const DateParts& parts) {
    using namespace std::chrono;
    const auto within = [](int value, int count) { return value >= 0 && value < count; };
    const year_month_day day(year(parts.year), month(static_cast<unsigned>(parts.month)),
                             std::chrono::day(static_cast<unsigned>(parts.day)));
    // The ranges are tested on the ints because chrono keeps its fields in smaller types, where a
    // month of 257 could turn into 1. ok() then finds zeros and days such as 30 February.
    if (parts.year < 1 || parts.year > 9999 || !within(parts.month, 13) || !within(parts.day, 32) || !day.ok() ||
        !within(parts.hour, 24) || !within(parts.minute, 60) || !within(parts.second, 60) ||
        !within(parts.millisecond, 1000)) {
        return std::nullopt;
    }
    const std::int64_t seconds = parts.hour * 3600 + parts.minute * 60 + parts.second;
    return kUnixEpoch + sys_days(day).time_since_epoch().count() * kTicksPerDay + seconds * kTicksPerSecond +
           parts.millisecond * kTicksPerMillisecond;
}

std::string DateText(Ticks date) {
    const DateParts p = PartsOf(date);
    return Format("{0:0000}-{1:00}-{2:00} {3:00}:{4:00}:{5:00}", p.year, p.month, p.day, p.hour, p.minute, p.second);
}

std::optional<Ticks> ParseDate(std::string_view text) {
    constexpr std::string_view kForm = "0000-00-00 00:00:00";
    if (text.size() != kForm.size()) return std::nullopt;
    for (std::size_t i = 0; i < text.size(); ++i) {
        const bool digit = text[i] >= '0' && text[i] <= '9';
        // A '0' in the form takes any digit; "2024/01/05 00:00:00" fails at its first slash.
        if (kForm[i] == '0' ? !digit : text[i] != kForm[i]) return std::nullopt;
    }
    // The loop has proved these places to be digits, and four of them fit an int, so there is a
    // number to dereference.
    const auto number = [&](std::size_t at, std::size_t length) { return *ParseNumber<int>(text.substr(at, length)); };
    return DateOf({.year = number(0, 4),
                   .month = number(5, 2),
                   .day = number(8, 2),
                   .hour = number(11, 2),
                   .minute = number(14, 2),
                   .second = number(17, 2)});
}

}  // namespace Engine
