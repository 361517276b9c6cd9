/*
 * Formats numbers by way of Decimal, a string of decimal digits with a movable point, so that
 * rounding works on the digits a reader sees and not on binary fractions. Floats enter through
 * FromFloat and integers through FromWhole. Format then chooses between the standard forms,
 * written by Fixed or Plain, and pictures such as "#,##0.0#", written by Paint. FormatWhole writes
 * "D", "X" and plain "G" itself, and NaN and the infinities ignore the form.
 */
#include "engine/text/Number.h"

#include <charconv>

#include "engine/core/Errors.h"
#include "engine/text/Text.h"

namespace engine {
namespace {

// The number 0.digits times ten to the power of `point`. There are no leading or trailing zeros; no digits at all mean
// zero.
struct Decimal {
    // 12.5 is "125" with point 2, and 0.05 is "5" with point -1.
    std::string digits;
    int point = 0;
    bool negative = false;

    char At(int place) const {  // place 0 is the ones, 1 the tens, -1 the tenths
        int i = point - 1 - place;
        return i >= 0 && i < static_cast<int>(digits.size()) ? digits[i] : '0';
    }

    // Trailing zeros can go without changing the value, but each leading zero removed moves the
    // point: "005" with point 1 is "5" with point -1. Zero loses its sign, so -0.0 prints as "0".
    void Tidy() {
        while (!digits.empty() && digits.back() == '0') digits.pop_back();
        size_t zeros = std::min(digits.find_first_not_of('0'), digits.size());
        digits.erase(0, zeros);
        point -= static_cast<int>(zeros);
        if (digits.empty()) {
            point = 0;
            negative = false;
        }
    }

    // Rounds halves away from zero. 2.675 to 2 decimals is "2675" with point 1, so 3 digits are
    // kept, and the '5' behind them makes it 2.68. Negative `decimals` round to tens, hundreds and
    // so on.
    void Round(int decimals) {
        int keep = point + decimals;
        if (keep >= static_cast<int>(digits.size())) return;
        bool up = keep >= 0 && digits[keep] >= '5';
        digits.resize(std::max(keep, 0));
        if (up) {
            // The carry runs through nines. If it passes the first digit, the number gains a
            // place: 9.96 to one decimal turns "99" into "100" and point 1 into 2.
            int i = keep - 1;
            while (i >= 0 && digits[i] == '9') digits[i--] = '0';
            if (i >= 0) {
                ++digits[i];
            } else {
                digits.insert(0, "1");
                ++point;
            }
        }
        Tidy();
    }
};

template <class Float>
Decimal FromFloat(Float value) {
    char text[64];
    // Writes the fewest digits that read back as the same Float, so 0.1f yields just "1" and not
    // the digits of its binary value.
    auto end = std::to_chars(text, text + sizeof text, value, std::chars_format::scientific).ptr;
    std::string_view all(text, end - text);
    Decimal d;
    if (all[0] == '-') {
        d.negative = true;
        all.remove_prefix(1);
    }
    size_t e = all.find('e');
    for (char c : all.substr(0, e))
        if (c != '.') d.digits += c;
    // The exponent assumes a point behind the first digit, `point` one before it: "1.25e+01" gives
    // "125" with point 2.
    d.point = *ParseNumber<int>(all.substr(e + 1)) + 1;
    d.Tidy();
    return d;
}

Decimal FromWhole(uint64_t size, bool negative) {
    std::string digits = std::to_string(size);
    int point = static_cast<int>(digits.size());
    Decimal d{std::move(digits), point, negative};
    d.Tidy();
    return d;
}

std::string Plain(const Decimal& d) {
    std::string text = d.negative ? "-" : "";
    int count = static_cast<int>(d.digits.size());
    if (count == 0) return "0";
    // 1e15 has point 16 and becomes "1E+15"; 0.0001 has point -3 and is still written out.
    if (d.point > 15 || d.point < -3) {  // easier to read with an exponent
        text += d.digits[0];
        if (count > 1) text.append(".").append(d.digits, 1);
        return text + fmt::format("E{:+03}", d.point - 1);
    }
    // The range includes the ones place in any case, so 0.05 gets its leading "0", and 1200,
    // stored as "12", its zeros.
    for (int place = std::max(d.point - 1, 0); place >= std::min(d.point - count, 0); --place) {
        if (place == -1) text += '.';
        text += d.At(place);
    }
    return text;
}

std::string Fixed(Decimal d, int decimals, bool groups) {
    d.Round(decimals);
    std::string text = d.negative ? "-" : "";
    for (int place = std::max(d.point - 1, 0); place >= -decimals; --place) {
        if (place == -1) text += '.';
        text += d.At(place);
        if (groups && place > 0 && place % 3 == 0) text += ',';
    }
    return text;
}

// What a picture asks for. "#,##0.0#" has whole 4, leastWhole 1, decimals 2, leastDecimals 1 and
// groups. The least counts are the digits written even if they are zeros.
struct Picture {
    int whole = 0, leastWhole = 0, decimals = 0, leastDecimals = 0;
    bool groups = false, percent = false;
};

// Calls `sign(c)` for the characters that have a meaning in a number format such as "0.##", and `text(c)` for the
// others.
template <class Sign, class Text>
void WalkPicture(std::string_view form, Sign sign, Text text) {
    for (size_t i = 0; i < form.size(); ++i) {
        char c = form[i];
        if (c == '\'' || c == '"') {
            while (++i < form.size() && form[i] != c) text(form[i]);
        } else if (c == '\\' && i + 1 < form.size()) {
            text(form[++i]);
        } else if (std::string_view("0#.,").find(c) != std::string_view::npos) {
            sign(c);
        } else {
            text(c);
        }
    }
}

Picture Measure(std::string_view form) {
    Picture p;
    bool point = false;
    WalkPicture(
        form,
        [&](char c) {
            if (c == '.') {
                point = true;
            } else if (c == ',') {
                p.groups = p.groups || (!point && p.whole > 0);
            } else if (point) {
                ++p.decimals;
                if (c == '0') p.leastDecimals = p.decimals;
            } else {
                ++p.whole;
                // From the first "0" on, a "#" is required as well: "0##" demands three digits.
                if (c == '0' || p.leastWhole > 0) ++p.leastWhole;
            }
        },
        [&](char c) { p.percent = p.percent || c == '%'; });
    return p;
}

std::string Paint(Decimal d, std::string_view form) {
    const Picture picture = Measure(form);
    // Shifted before rounding, so that 0.256 with "0%" gives "26%".
    if (picture.percent && !d.digits.empty()) d.point += 2;
    // Must come before `highest` is computed, as rounding can add a digit: 9.96 with "0.0" becomes
    // "10.0".
    d.Round(picture.decimals);
    std::string text = d.negative ? "-" : "";
    // the highest place that is written; a "#" for a higher one writes nothing
    int highest = std::max(d.point, picture.leastWhole) - 1;
    int lowest = std::min(-picture.leastDecimals, d.point - static_cast<int>(d.digits.size()));
    int place = picture.whole - 1;
    bool first = true, point = false;
    auto digit = [&](int at) {
        if (at > highest || at < lowest) return;
        // The point is written together with the tenths, so "0.##" turns 3 into "3" without a
        // trailing point.
        if (at == -1) text += '.';
        text += d.At(at);
        if (picture.groups && at > 0 && at % 3 == 0) text += ',';
    };
    WalkPicture(
        form,
        [&](char c) {
            if (c == '.' && !point) {
                point = true;
                // A picture such as ".00" has no placeholder for whole digits, yet 12.5 must give
                // "12.50"; 0.5 gives ".50".
                if (picture.whole == 0)
                    for (int at = highest; at >= 0; --at) digit(at);
                place = -1;
            } else if (c == '0' || c == '#') {
                // the first "0" or "#" also writes the higher digits, for which the number format has no placeholders
                if (first && !point)
                    for (int at = highest; at > place; --at) digit(at);
                first = false;
                digit(place--);
            }
        },
        [&](char c) { text += c; });
    return text;
}

[[noreturn]] void NoForm(std::string_view form) {
    throw FormatError(fmt::format("\"{}\" is not a known number format", form));
}

// Splits a standard form such as "F2" into its letter and its number of digits. `digits` is -1 if the form has no
// number. Returns false for pictures, which are forms such as "0.00".
bool Standard(std::string_view form, char& letter, int& digits) {
    // Clearing bit 0x20 turns ASCII letters into capitals. It also leaves "0" and "#" outside A to
    // Z, so one-character pictures fail the tests below.
    letter = form.empty() ? 'G' : static_cast<char>(form[0] & ~0x20);
    digits = -1;
    if (form.size() < 2) return form.empty() || (letter >= 'A' && letter <= 'Z');
    if (letter < 'A' || letter > 'Z' || form.size() > 3) return false;
    auto parsed = ParseNumber<uint32_t>(form.substr(1));
    if (parsed) digits = static_cast<int>(*parsed);
    return parsed.has_value();
}

std::string Format(const Decimal& d, std::string_view form) {
    char letter;
    int digits;
    if (!Standard(form, letter, digits)) return Paint(d, form);
    int decimals = digits < 0 ? 2 : digits;
    switch (letter) {
        case 'F':
            return Fixed(d, decimals, false);
        case 'N':
            return Fixed(d, decimals, true);
        case 'P': {
            Decimal hundred = d;
            // A zero must keep point 0; with point 2, Fixed would begin at the tens and write
            // "00.00%".
            if (!d.digits.empty()) hundred.point += 2;
            return Fixed(hundred, decimals, true) + "%";
        }
        case 'G': {
            Decimal rounded = d;
            // Makes Round keep `digits` digits in all, wherever the point is: 1234.5 as "G3" is
            // rounded to -1 decimals, which gives 1230.
            if (digits > 0) rounded.Round(digits - d.point);
            return Plain(rounded);
        }
        case 'R':
            return Plain(d);
        default:
            NoForm(form);
    }
}

template <class Float>
std::string FormatFloat(Float value, std::string_view form) {
    if (std::isfinite(value)) return Format(FromFloat(value), form);
    return std::isnan(value) ? "NaN" : value > 0 ? "Infinity" : "-Infinity";
}

std::string FormatWhole(uint64_t bits, bool negative, std::string_view form) {
    char letter;
    int digits;
    if (Standard(form, letter, digits)) {
        // Negating the unsigned bits also works for the lowest int64_t, whose size of 2^63 doesn't
        // fit into int64_t.
        uint64_t size = negative ? 0 - bits : bits;
        if (letter == 'D') return fmt::format("{}{:0{}}", negative ? "-" : "", size, std::max(digits, 1));
        // Hex shows the two's complement bits, so an int64_t of -1 gives sixteen f's and no sign.
        if (letter == 'X' && form[0] == 'x') return fmt::format("{:0{}x}", bits, std::max(digits, 1));
        if (letter == 'X') return fmt::format("{:0{}X}", bits, std::max(digits, 1));
        // Writes all digits; by way of Plain, ten to the power of 15 would become "1E+15".
        if (letter == 'G' && digits < 0) return fmt::format("{}{}", negative ? "-" : "", size);
    }
    return Format(FromWhole(negative ? 0 - bits : bits, negative), form);
}

}  // namespace

std::string PlainText(double value) {
    return FormatFloat(value, "");
}
std::string PlainText(float value) {
    return FormatFloat(value, "");
}
std::string FormatNumber(double value, std::string_view form) {
    return FormatFloat(value, form);
}
std::string FormatNumber(float value, std::string_view form) {
    return FormatFloat(value, form);
}
std::string FormatNumber(int64_t value, std::string_view form) {
    return FormatWhole(static_cast<uint64_t>(value), value < 0, form);
}
std::string FormatNumber(uint64_t value, std::string_view form) {
    return FormatWhole(value, false, form);
}

}  // namespace engine
