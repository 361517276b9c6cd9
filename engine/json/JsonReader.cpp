#include "engine/json/JsonReader.h"

#include <charconv>

#include "engine/core/Errors.h"
#include "engine/files/Files.h"
#include "engine/text/Text.h"
#include "engine/text/Unicode.h"

namespace engine {

JsonReader::JsonReader(std::string_view text, std::string_view name) : name_(name) {
    text = WithoutByteOrderMark(text);
    begin_ = at_ = text.data();
    end_ = begin_ + text.size();
}

JsonReader JsonReader::At(std::string_view part) const {
    JsonReader reader(*this);
    reader.at_ = part.data();
    reader.end_ = part.data() + part.size();
    reader.depth_ = 0;
    return reader;
}

void JsonReader::Fail(std::string_view what) const {
    std::string_view before(begin_, size_t(at_ - begin_));
    size_t line = size_t(std::count(before.begin(), before.end(), '\n')) + 1;
    throw FormatError(
        fmt::format("{}: {} at line {}, column {}", name_, what, line, before.size() - (before.rfind('\n') + 1) + 1));
}

char JsonReader::NextBehindBlanks() {
    while (at_ != end_ && (*at_ == ' ' || *at_ == '\n' || *at_ == '\r' || *at_ == '\t')) ++at_;
    return at_ == end_ ? '\0' : *at_;
}

void JsonReader::Begin(char bracket) {
    if (Next() != bracket) Fail(bracket == '{' ? "expected an object" : "expected a list");
    if (++depth_ > deepest) Fail("nested too deeply");
    ++at_;
    first_ = true;
}

bool JsonReader::NextMember() {
    return NextMember({});
}

bool JsonReader::NextMember(std::string_view guess) {
    if (!More('}')) return false;
    auto isGuess = [&] {
        const char* name = at_ + 1;
        for (char letter : guess)  // for a few letters, this loop is faster than a call of memcmp
            if (*name++ != letter) return false;
        return *name == '"';
    };
    if (left() > guess.size() + 1 && *at_ == '"' && isGuess()) {
        key_ = guess;
        at_ += guess.size() + 2;
    } else {
        key_ = ReadString(keyText_);
    }
    if (Next() != ':') Fail("expected \":\" after a name");
    ++at_;
    return true;
}

void JsonReader::Expect(std::string_view word) {
    Next();
    if (!std::string_view(at_, size_t(end_ - at_)).starts_with(word)) Fail(fmt::format("expected {}", word));
    at_ += word.size();
}

bool JsonReader::ReadBool() {
    char first = Next();
    if (first != 't' && first != 'f') Fail("expected true or false");
    Expect(first == 't' ? "true" : "false");
    return first == 't';
}

// Numbers of up to this many digits are exact as a double, and most have fewer.
static constexpr ptrdiff_t exactDigits = 15;

static const char* ReadDigits(const char* at, const char* end, uint64_t& value) {
    for (; at != end && *at >= '0' && *at <= '9'; ++at) value = value * 10 + uint64_t(*at - '0');
    return at;
}

double JsonReader::ReadDouble() {
    const bool isBelow = Next() == '-';
    double value = 0;
    const char* digits = at_ + isBelow;
    if (digits == end_ || *digits < '0' || *digits > '9')
        Fail("expected a number");  // from_chars would accept "inf" and "nan"
    uint64_t whole = 0;
    const char* point = ReadDigits(digits, end_, whole);
    const char* last = point != end_ && *point == '.' ? ReadDigits(point + 1, end_, whole) : point;
    if (*digits == '0' && point - digits > 1) Fail("a number with a leading 0");
    if (last == point + 1) Fail("no digits after the decimal point");
    if (last - digits <= exactDigits && (last == end_ || (*last != 'e' && *last != 'E'))) {
        static constexpr double tens[] = {1, 1e1, 1e2, 1e3, 1e4, 1e5, 1e6, 1e7, 1e8, 1e9, 1e10, 1e11, 1e12, 1e13, 1e14};
        at_ = last;
        value = double(int64_t(whole)) / tens[std::max<ptrdiff_t>(last - point - 1, 0)];
        return isBelow ? -value : value;
    }
    auto [end, error] = std::from_chars(at_, end_, value);
    if (error == std::errc::result_out_of_range)
        // strtod returns infinity for a number that is too large, and 0 for one that is too small
        value = std::strtod(std::string(at_, end).c_str(), nullptr);
    at_ = end;
    return value;
}

template <class Int>
Int JsonReader::ReadWhole() {
    const bool isBelow = Next() == '-';
    uint64_t plain = 0;
    const char *digits = at_ + isBelow, *last = ReadDigits(digits, end_, plain);
    if (last - digits > 1 && *digits == '0') Fail("a number with a leading 0");
    const bool isWhole = last == end_ || (*last != '.' && *last != 'e' && *last != 'E');
    if (isWhole && last != digits && last - digits <= exactDigits && (std::is_signed_v<Int> || !isBelow)) {
        at_ = last;
        return isBelow ? -static_cast<Int>(plain) : static_cast<Int>(plain);
    }
    Int value = 0;
    auto [end, error] = std::from_chars(at_, end_, value);
    if (error == std::errc() && (end == end_ || (*end != '.' && *end != 'e' && *end != 'E'))) {
        at_ = end;
        return value;
    }
    // 1e3 and 5.0 are whole numbers, too.
    const char* start = at_;
    double real = ReadDouble();
    if (error != std::errc::result_out_of_range && real == std::trunc(real) && std::abs(real) < 9e18 &&
        real >= double(std::numeric_limits<Int>::min()))
        return static_cast<Int>(real);
    at_ = start;
    Fail("a number that is out of range or not whole");
}
int64_t JsonReader::ReadInteger() {
    return ReadWhole<int64_t>();
}
uint64_t JsonReader::ReadUnsigned() {
    return ReadWhole<uint64_t>();
}

std::string_view JsonReader::ReadText() {
    return ReadString(text_);
}

std::string_view JsonReader::ReadString(std::string& unescaped) {
    if (Next() != '"') Fail("expected a text in quotes");
    const char* start = ++at_;
    // Checks eight characters at a time: a byte that equals the wanted one becomes 0, and only a 0 sets its own high
    // bit.
    constexpr uint64_t each = 0x0101010101010101, high = each * 0x80;
    for (uint64_t eight; end_ - at_ >= 8; at_ += 8) {
        std::memcpy(&eight, at_, 8);
        const uint64_t quote = eight ^ each * '"', slash = eight ^ each * '\\';
        if (((quote - each) & ~quote & high) | ((slash - each) & ~slash & high)) break;
    }
    while (at_ != end_ && *at_ != '"' && *at_ != '\\') ++at_;
    std::string_view plain(start, size_t(at_ - start));
    if (at_ != end_ && *at_ == '\\') {
        unescaped = plain;
        Unescape(unescaped);
        plain = unescaped;
    }
    if (at_ == end_) Fail("a text without a closing quote");
    ++at_;
    return plain;
}

// Reads the text from the first "\" to the closing quote.
void JsonReader::Unescape(std::string& text) {
    auto readUnit = [this]() -> uint32_t {
        uint32_t unit = 0;
        for (int i = 0; i < 4; ++i, ++at_) {
            int digit = at_ == end_ ? -1 : HexDigit(*at_);
            if (digit < 0) Fail("\"\\u\" without four hex digits");
            unit = unit << 4 | uint32_t(digit);
        }
        return unit;
    };
    while (at_ != end_ && *at_ != '"') {
        if (*at_ != '\\') {
            text += *at_++;
            continue;
        }
        if (++at_ == end_) return;
        static constexpr std::string_view names = "\"\\/bfnrt", values = "\"\\/\b\f\n\r\t";
        char name = *at_++;
        if (name == 'u') {
            uint32_t code = readUnit();
            if (code >= 0xd800 && code < 0xdc00 && std::string_view(at_, size_t(end_ - at_)).starts_with("\\u")) {
                const char* next = std::exchange(at_, at_ + 2);
                const uint32_t low = readUnit();
                if (low >= 0xdc00 && low < 0xe000)
                    code = 0x10000 + ((code - 0xd800) << 10) + (low - 0xdc00);
                else
                    at_ = next;  // a lone first surrogate: the escape behind it is read on its own
            }
            AppendUtf8(text, code);
        } else if (size_t place = names.find(name); place != names.npos) {
            text += values[place];
        } else {
            Fail("an unknown escape sequence");
        }
    }
}

std::string_view JsonReader::Skip() {
    Next();
    const char* start = at_;
    switch (Peek()) {
        case Kind::Object:
            BeginObject();
            while (NextMember()) Skip();
            break;
        case Kind::List:
            BeginList();
            while (NextItem()) Skip();
            break;
        case Kind::Text:
            ReadText();
            break;
        case Kind::Bool:
            ReadBool();
            break;
        case Kind::Null:
            ReadNull();
            break;
        case Kind::Number:
            ReadDouble();
            break;
    }
    return {start, size_t(at_ - start)};
}

void JsonReader::End() {
    if (Next() != '\0' || at_ != end_) Fail("unexpected text after the end");
}

}  // namespace engine
