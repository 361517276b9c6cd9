// A date and a time of day, to 100 ns, without time zone.
//
//     DateTime due = DateTime::UtcNow() + std::chrono::hours(8);
//     std::string stamp = due.Text();                      // "2024/02/29 23:05:00"
//     std::string file = due.Text("yyyyMMddHHmmss");
//     if (auto seen = DateTime::Parse(line)) ... due - *seen ...
#pragma once

#include "engine/Common.h"

namespace engine {

struct DateTime {
    using Ticks = std::chrono::duration<int64_t, std::ratio<1, 10'000'000>>;

    Ticks ticks{};  // since the first day of year 1

    static const DateTime epoch;  // 1970-01-01
    static DateTime UtcNow();
    static DateTime Now();  // in the device's time zone
    // Throws BadArgument for a day or time that doesn't exist.
    static DateTime Of(int year, int month, int day, int hour = 0, int minute = 0, int second = 0);
    // Reads year, month and day, separated by "/", "-" or "."; a time may follow, with or without seconds and fraction.
    static std::optional<DateTime> Parse(std::string_view text);

    int year() const;
    int month() const;
    int day() const;
    int hour() const;
    int minute() const;
    int second() const;
    int dayOfWeek() const;  // 0 is Sunday

    // Formats the date and time. The pattern consists of the letters y M d H h m s f t and of literal text, which must
    // be 'quoted' if it contains any of these letters.
    std::string Text(std::string_view pattern = "yyyy/MM/dd HH:mm:ss") const;

    auto operator<=>(const DateTime&) const = default;
};

// 719162 days lie between the first day of year 1 and 1970.
inline constexpr DateTime DateTime::epoch{std::chrono::hours(719162 * 24)};

constexpr DateTime operator+(DateTime time, DateTime::Ticks span) {
    return {time.ticks + span};
}
constexpr DateTime operator-(DateTime time, DateTime::Ticks span) {
    return {time.ticks - span};
}
constexpr DateTime::Ticks operator-(DateTime a, DateTime b) {
    return a.ticks - b.ticks;
}

}  // namespace engine
