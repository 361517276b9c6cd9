#include "engine/json/Json.h"

#include <boost/json/basic_parser_impl.hpp>
#include <boost/json/value_stack.hpp>
#include <charconv>

#include "engine/core/Errors.h"
#include "engine/files/Files.h"

namespace engine {
namespace {

constexpr size_t deepest = 256;

// Returns the place of a byte in a text, such as "line 3, column 14".
std::string PlaceOf(std::string_view text, size_t at) {
    std::string_view before = text.substr(0, at);
    size_t line = std::count(before.begin(), before.end(), '\n') + 1;
    return fmt::format("line {}, column {}", line, at - (before.rfind('\n') + 1) + 1);
}

// Builds the document from the parser's events, since Boost's own builder rounds some doubles wrongly.
struct Builder {
    using Text = boost::json::string_view;
    using Error = boost::system::error_code;
    static constexpr size_t max_object_size = boost::json::object::max_size();
    static constexpr size_t max_array_size = boost::json::array::max_size();
    static constexpr size_t max_key_size = boost::json::string::max_size();
    static constexpr size_t max_string_size = boost::json::string::max_size();

    Builder() { stack.reset(); }
    bool on_document_begin(Error&) { return true; }
    bool on_document_end(Error&) { return true; }
    bool on_object_begin(Error&) { return true; }
    bool on_object_end(size_t n, Error&) { return stack.push_object(n), true; }
    bool on_array_begin(Error&) { return true; }
    bool on_array_end(size_t n, Error&) { return stack.push_array(n), true; }
    bool on_key_part(Text text, size_t, Error&) { return stack.push_chars(text), true; }
    bool on_key(Text text, size_t, Error&) { return stack.push_key(text), true; }
    bool on_string_part(Text text, size_t, Error&) { return stack.push_chars(text), true; }
    bool on_string(Text text, size_t, Error&) { return stack.push_string(text), true; }
    bool on_number_part(Text, Error&) { return true; }
    bool on_int64(int64_t number, Text, Error&) { return stack.push_int64(number), true; }
    bool on_uint64(uint64_t number, Text, Error&) { return stack.push_uint64(number), true; }
    bool on_double(double number, Text text, Error&) {
        // Boost's value may be off in the last digit, so the text is converted again, with correct rounding. If the
        // number is out of range, Boost's value stays.
        std::from_chars(text.data(), text.data() + text.size(), number);
        return stack.push_double(number), true;
    }
    bool on_bool(bool value, Error&) { return stack.push_bool(value), true; }
    bool on_null(Error&) { return stack.push_null(), true; }
    bool on_comment_part(Text, Error&) { return true; }
    bool on_comment(Text, Error&) { return true; }

    boost::json::value_stack stack;
};

class Writer {
public:
    explicit Writer(JsonStyle style) : indented_(style == JsonStyle::Indented) {}

    void Write(const boost::json::value& value) {
        switch (value.kind()) {
            case boost::json::kind::null:
                text += "null";
                break;
            case boost::json::kind::bool_:
                text += value.get_bool() ? "true" : "false";
                break;
            case boost::json::kind::int64:
                fmt::format_to(std::back_inserter(text), "{}", value.get_int64());
                break;
            case boost::json::kind::uint64:
                fmt::format_to(std::back_inserter(text), "{}", value.get_uint64());
                break;
            case boost::json::kind::double_:
                text += JsonNumber(value.get_double());
                break;
            case boost::json::kind::string:
                text += QuoteJson(value.get_string());
                break;
            case boost::json::kind::array:
                WriteList('[', ']', value.get_array(), [&](auto& item) { Write(item); });
                break;
            case boost::json::kind::object:
                WriteList('{', '}', value.get_object(), [&](auto& member) {
                    text += QuoteJson(member.key());
                    text += indented_ ? ": " : ":";
                    Write(member.value());
                });
                break;
        }
    }

    std::string text;

private:
    template <class List, class WriteItem>
    void WriteList(char begin, char end, const List& list, WriteItem writeItem) {
        text += begin;
        ++depth_;
        bool first = true;
        for (auto& item : list) {
            if (!first) text += ',';
            first = false;
            BreakLine();
            writeItem(item);
        }
        --depth_;
        if (!first) BreakLine();
        text += end;
    }

    void BreakLine() {
        if (!indented_) return;
        text += '\n';
        text.append(2 * depth_, ' ');
    }

    bool indented_;
    size_t depth_ = 0;
};

template <class T>
bool Convert(const boost::json::value& from, T& to) {
    if constexpr (std::is_same_v<T, bool>) {
        if (!from.is_bool()) return false;
        to = from.get_bool();
    } else if constexpr (std::is_same_v<T, std::string>) {
        if (!from.is_string()) return false;
        to = std::string(from.get_string());
    } else if constexpr (std::is_floating_point_v<T>) {
        if (!from.is_number()) return false;
        to = from.to_number<T>();
    } else {
        boost::system::error_code error;
        T number = from.to_number<T>(error);
        if (error) return false;
        to = number;
    }
    return true;
}

}  // namespace

std::string WithWholeCharacters(std::string text) {
    const auto unit = [&](size_t at) {
        uint32_t value = 0;
        if (at + 6 <= text.size() && text[at] == '\\' && text[at + 1] == 'u')
            std::from_chars(&text[at + 2], &text[at + 2] + 4, value, 16);
        return value;
    };
    const auto isFirst = [](uint32_t unit) { return unit >= 0xd800 && unit < 0xdc00; };
    const auto isSecond = [](uint32_t unit) { return unit >= 0xdc00 && unit < 0xe000; };
    for (size_t at = text.find('\\'); at < text.size(); at = text.find('\\', at)) {
        const uint32_t here = unit(at);
        const bool isWhole = isFirst(here) && isSecond(unit(at + 6));
        if (!isWhole && (isFirst(here) || isSecond(here))) text.replace(at + 2, 4, "fffd");
        at += isWhole ? 12 : 2;
    }
    return text;
}

boost::json::value ParseJson(std::string_view text, std::string_view name) {
    text = WithoutByteOrderMark(text);
    boost::json::parse_options options;
    options.max_depth = deepest;
    options.allow_invalid_utf8 = true;  // one damaged character mustn't make a whole settings file unreadable
    boost::json::basic_parser<Builder> parser(options);
    boost::system::error_code error;
    size_t read = parser.write_some(false, text.data(), text.size(), error);
    if (!error && text.find_first_not_of(" \t\r\n", read) != text.npos) error = boost::json::error::extra_data;
    if (error) {
        if (const std::string whole = WithWholeCharacters(std::string(text)); whole != text)
            return ParseJson(whole, name);
        throw FormatError(fmt::format("{}: {} at {}", name, error.message(), PlaceOf(text, read)));
    }
    return parser.handler().stack.release();
}

std::string WriteJson(const boost::json::value& value, JsonStyle style) {
    Writer writer(style);
    writer.Write(value);
    return std::move(writer.text);
}

std::string QuoteJson(std::string_view raw) {
    std::string text = "\"";
    for (char c : raw) {
        switch (c) {
            case '"':
                text += "\\\"";
                break;
            case '\\':
                text += "\\\\";
                break;
            case '\n':
                text += "\\n";
                break;
            case '\r':
                text += "\\r";
                break;
            case '\t':
                text += "\\t";
                break;
            default:
                if (static_cast<unsigned char>(c) < 0x20)
                    fmt::format_to(std::back_inserter(text), "\\u{:04x}", c);
                else
                    text += c;
        }
    }
    return text += '"';
}

template <class Real>
static std::string NumberText(Real number) {
    if (std::isnan(number)) return "null";
    if (std::isinf(number)) return number > 0 ? "1e999" : "-1e999";
    std::string text = fmt::format("{}", number);
    if (text.find_first_of(".e") == text.npos) text += ".0";
    return text;
}
std::string JsonNumber(double number) {
    return NumberText(number);
}
std::string JsonNumber(float number) {
    return NumberText(number);
}

template <class T>
bool ReadMember(const boost::json::object& object, std::string_view key, T& value) {
    const boost::json::value* member = object.if_contains(key);
    if (!member || member->is_null()) return false;
    if (!Convert(*member, value))
        throw WrongType(fmt::format("\"{}\" is {}, which has the wrong type", key, WriteJson(*member)));
    return true;
}

template bool ReadMember(const boost::json::object&, std::string_view, bool&);
template bool ReadMember(const boost::json::object&, std::string_view, int32_t&);
template bool ReadMember(const boost::json::object&, std::string_view, uint32_t&);
template bool ReadMember(const boost::json::object&, std::string_view, int64_t&);
template bool ReadMember(const boost::json::object&, std::string_view, float&);
template bool ReadMember(const boost::json::object&, std::string_view, double&);
template bool ReadMember(const boost::json::object&, std::string_view, std::string&);

}  // namespace engine
