/*
 * Turns a count of 100 ns ticks into calendar fields and text, and back. Calendar work is left to
 * std::chrono, whose days count from 1970, so values pass through `epoch` in both directions. The
 * accessors compute their field from `ticks` at each call; Text uses them through FieldText, once
 * for each run of a pattern letter. Parse takes fields off the front of the text, checks them with
 * Exists, and then lets Of build the value.
 */
#include "engine/text/DateTime.h"

#include <ctime>

#include "engine/core/Errors.h"
#include "engine/text/Text.h"

namespace engine {
namespace {

using std::chrono::days;
using std::chrono::floor;

// Rounds down, not towards zero, so that one hour before 1970 falls on 1969-12-31 and not on
// 1970-01-01.
std::chrono::sys_days Day(DateTime time) {
    return std::chrono::sys_days(floor<days>(time - DateTime::epoch));
}
std::chrono::year_month_day Date(DateTime time) {
    return Day(time);
}

// Counts the whole units of `unit` seconds since midnight, modulo `count`. 23:05:00 is 83100 s;
// for minutes, 83100 / 60 = 1385, and 1385 % 60 = 5.
int64_t TimeOfDay(DateTime time, int64_t unit, int count) {
    return (time.ticks - floor<days>(time.ticks)).count() / (unit * 10'000'000) % count;
}

constexpr std::string_view kMonths[] = {"January", "February", "March",     "April",   "May",      "June",
                                        "July",    "August",   "September", "October", "November", "December"};
constexpr std::string_view kDays[] = {"Sunday", "Monday", "Tuesday", "Wednesday", "Thursday", "Friday", "Saturday"};

std::string Name(std::string_view name, size_t letters) {
    return std::string(letters == 3 ? name.substr(0, 3) : name);
}

// Formats one run of the same pattern letter, such as "yyyy", "M" or "ss".
std::string FieldText(const DateTime& t, char letter, size_t count) {
    auto number = [&](int value) { return fmt::format("{:0{}}", value, count < 2 ? 1 : 2); };
    switch (letter) {
        case 'y':
            return count <= 2 ? number(t.year() % 100) : fmt::format("{:0{}}", t.year(), count);
        case 'M':
            return count <= 2 ? number(t.month()) : Name(kMonths[t.month() - 1], count);
        case 'd':
            return count <= 2 ? number(t.day()) : Name(kDays[t.dayOfWeek()], count);
        case 'H':
            return number(t.hour());
        case 'h':
            // Hour 0 becomes 12, 12 stays 12, and 13 becomes 1.
            return number((t.hour() + 11) % 12 + 1);
        case 'm':
            return number(t.minute());
        case 's':
            return number(t.second());
        case 'f':
            // Cuts the fraction instead of rounding it: 0.25 s is "2500000", of which "ff" keeps
            // "25". The padding to seven digits holds each digit at its decimal place.
            return fmt::format("{:07}", t.ticks.count() % 10'000'000).substr(0, count);
        case 't':
            return std::string(t.hour() < 12 ? "AM" : "PM").substr(0, count);
        default:
            return std::string(count, letter);
    }
}

// Reads a number of at most `digits` digits and removes it from the text.
bool TakeNumber(std::string_view& text, size_t digits, int& value) {
    // The callers ask for at most 7 digits, so `value` can't overflow. Digits beyond the limit
    // stay in the text and make a later step of Parse fail.
    size_t count = 0;
    for (value = 0; count < std::min(digits, text.size()) && text[count] >= '0' && text[count] <= '9'; ++count)
        value = value * 10 + text[count] - '0';
    text.remove_prefix(count);
    return count > 0;
}

bool Take(std::string_view& text, std::string_view anyOf) {
    if (text.empty() || anyOf.find(text[0]) == anyOf.npos) return false;
    text.remove_prefix(1);
    return true;
}

bool Exists(int year, int month, int day, int hour, int minute, int second) {
    // ok() knows the lengths of months and the leap years: 29 February passes for 2024 but not for
    // 2023.
    std::chrono::year_month_day date{std::chrono::year(year), std::chrono::month(month), std::chrono::day(day)};
    return year >= 1 && year <= 9999 && month > 0 && day > 0 && date.ok() && hour >= 0 && hour < 24 && minute >= 0 &&
           minute < 60 && second >= 0 && second < 60;
}

}  // namespace

DateTime DateTime::UtcNow() {
    return epoch + std::chrono::duration_cast<Ticks>(std::chrono::system_clock::now().time_since_epoch());
}

DateTime DateTime::Now() {
    DateTime utc = UtcNow();
    time_t seconds = floor<std::chrono::seconds>(utc - epoch).count();
    tm local{};
    localtime_r(&seconds, &local);
    // The offset is the one that holds at this moment, daylight saving included. The sum is a
    // local clock reading, so its difference from UtcNow is the offset and not zero.
    return utc + std::chrono::seconds(local.tm_gmtoff);
}

DateTime DateTime::Of(int year, int month, int day, int hour, int minute, int second) {
    if (!Exists(year, month, day, hour, minute, second))
        throw BadArgument(
            fmt::format("no such date and time: {}/{}/{} {}:{:02}:{:02}", year, month, day, hour, minute, second));
    std::chrono::sys_days date =
        std::chrono::year_month_day{std::chrono::year(year), std::chrono::month(month), std::chrono::day(day)};
    return epoch + date.time_since_epoch() + std::chrono::hours(hour) + std::chrono::minutes(minute) +
           std::chrono::seconds(second);
}

std::optional<DateTime> DateTime::Parse(std::string_view text) {
    text = Trim(text);
    int year, month, day, hour = 0, minute = 0, second = 0;
    Ticks fraction{};
    if (!TakeNumber(text, 4, year) || !Take(text, "/-.") || !TakeNumber(text, 2, month) || !Take(text, "/-.") ||
        !TakeNumber(text, 2, day))
        return std::nullopt;
    if (Take(text, " T")) {
        text = Trim(text);
        if (!TakeNumber(text, 2, hour) || !Take(text, ":") || !TakeNumber(text, 2, minute)) return std::nullopt;
        if (Take(text, ":") && !TakeNumber(text, 2, second)) return std::nullopt;
        if (Take(text, ".")) {
            size_t digits = text.size();
            int value;
            if (!TakeNumber(text, 7, value)) return std::nullopt;
            // `digits` becomes the number of digits read, by which the value is scaled to ticks:
            // ".25" reads 25 with 2 digits, and five more factors of ten make 2500000.
            for (digits -= text.size(); digits < 7; ++digits) value *= 10;
            fraction = Ticks(value);
        }
        // A "Z" is accepted and dropped; it doesn't shift the time.
        Take(text, "Z");
    }
    // Checked here so that 2023/2/30 gives nullopt and not the exception from Of.
    if (!text.empty() || !Exists(year, month, day, hour, minute, second)) return std::nullopt;
    return Of(year, month, day, hour, minute, second) + fraction;
}

int DateTime::year() const {
    return static_cast<int>(Date(*this).year());
}
int DateTime::month() const {
    return static_cast<int>(static_cast<unsigned>(Date(*this).month()));
}
int DateTime::day() const {
    return static_cast<int>(static_cast<unsigned>(Date(*this).day()));
}
int DateTime::hour() const {
    return static_cast<int>(TimeOfDay(*this, 3600, 24));
}
int DateTime::minute() const {
    return static_cast<int>(TimeOfDay(*this, 60, 60));
}
int DateTime::second() const {
    return static_cast<int>(TimeOfDay(*this, 1, 60));
}
int DateTime::dayOfWeek() const {
    return static_cast<int>(std::chrono::weekday(Day(*this)).c_encoding());
}

std::string DateTime::Text(std::string_view pattern) const {
    std::string result;
    for (size_t i = 0; i < pattern.size();) {
        char c = pattern[i];
        if (c == '\'' || c == '"') {
            // Without a closing quote the rest of the pattern is literal, and `i` lands past the
            // end, which stops the loop.
            size_t end = std::min(pattern.find(c, i + 1), pattern.size());
            result += pattern.substr(i + 1, end - i - 1);
            i = end + 1;
        } else if (c == '\\' && i + 1 < pattern.size()) {
            result += pattern[i + 1];
            i += 2;
        } else {
            // A run is one character repeated: "yyyy/MM" splits into "yyyy", "/" and "MM".
            // FieldText returns runs of other characters unchanged.
            size_t end = std::min(pattern.find_first_not_of(c, i), pattern.size());
            result += FieldText(*this, c, end - i);
            i = end;
        }
    }
    return result;
}

}  // namespace engine
