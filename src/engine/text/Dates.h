#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "engine/core/Clock.h"

namespace Engine {

// Dates are ticks, from 0001-01-01 to the end of 9999. For local time, Clock::ToLocal() moves them.
inline constexpr Ticks kLastDate = 3'155'378'975'999'999'999;

// Moments before 1970 are negative; fractions are cut toward the past. What lies outside the calendar becomes its end.
Ticks FromUnixSeconds(std::int64_t seconds);
Ticks FromUnixMilliseconds(std::int64_t milliseconds);
std::int64_t ToUnixSeconds(Ticks date);
std::int64_t ToUnixMilliseconds(Ticks date);

struct DateParts {
    int year = 1, month = 1, day = 1;
    int hour = 0, minute = 0, second = 0, millisecond = 0;
    friend bool operator==(const DateParts&, const DateParts&) = default;
};
DateParts PartsOf(Ticks date);
// None when the calendar has no such moment.
std::optional<Ticks> DateOf(const DateParts& parts);

// "YYYY-MM-DD HH:MM:SS"; fractions of a second are left out.
std::string DateText(Ticks date);
std::optional<Ticks> ParseDate(std::string_view text);

// A length of time, such as the difference of two dates. Its parts share its sign.
struct TimeSpan {
    Ticks ticks = 0;

    static TimeSpan FromSeconds(std::int64_t seconds) { return {seconds * kTicksPerSecond}; }
    int Days() const { return static_cast<int>(ticks / kTicksPerSecond / 86400); }
    int Hours() const { return static_cast<int>(ticks / kTicksPerSecond / 3600 % 24); }
    int Minutes() const { return static_cast<int>(ticks / kTicksPerSecond / 60 % 60); }
    int Seconds() const { return static_cast<int>(ticks / kTicksPerSecond % 60); }
    double TotalSeconds() const { return static_cast<double>(ticks) / kTicksPerSecond; }
    double TotalHours() const { return TotalSeconds() / 3600; }
    friend auto operator<=>(const TimeSpan&, const TimeSpan&) = default;
};

}  // namespace Engine
