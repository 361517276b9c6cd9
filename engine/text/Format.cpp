/*
 * Replaces the brace fields of a pattern by formatted values. FillAll copies the literal
 * characters and hands the inside of each field to Fill, which picks the argument, has
 * FormatArgument::Text format it, and pads the result. Failures travel as FormatError up to
 * FormatText, which catches them.
 */
#include "engine/text/Format.h"

#include "engine/core/Errors.h"
#include "engine/core/Log.h"
#include "engine/text/Text.h"
#include "engine/text/Unicode.h"

namespace engine {
namespace {

// Formats what stands between braces, such as "0", "0:F2" or "1,-8:N0".
std::string Fill(std::string_view field, std::span<const FormatArgument> arguments) {
    // The comma is sought only before the colon, since a form may contain commas itself, as in
    // "0:#,##0". If there is no colon, `colon` is the end of the field; if there is no comma,
    // `comma` equals `colon`.
    size_t colon = std::min(field.find(':'), field.size()), comma = std::min(field.substr(0, colon).find(','), colon);
    auto index = ParseNumber<uint32_t>(field.substr(0, comma));
    if (!index) throw FormatError(fmt::format("\"{{{}}}\" doesn't start with the index of a value", field));
    if (*index >= arguments.size())
        throw FormatError(fmt::format("\"{{{}}}\" asks for more than the {} values given", field, arguments.size()));
    // Without a colon, colon + 1 would lie past the end and substr would throw; the min makes the
    // form empty instead.
    std::string text = arguments[*index].Text(field.substr(std::min(colon + 1, field.size())));
    if (comma == colon) return text;
    auto width = ParseNumber<int>(field.substr(comma + 1, colon - comma - 1));
    if (!width || std::abs(*width) > 1000) throw FormatError(fmt::format("\"{{{}}}\" has a bad width", field));
    size_t length = Utf16Length(text), wanted = static_cast<size_t>(std::abs(*width));
    std::string blanks(wanted > length ? wanted - length : 0, ' ');
    return *width < 0 ? text + blanks : blanks + text;
}

std::string FillAll(std::string_view pattern, std::span<const FormatArgument> arguments) {
    std::string result;
    for (size_t i = 0; i < pattern.size(); ++i) {
        char c = pattern[i];
        bool twice = i + 1 < pattern.size() && pattern[i + 1] == c;
        if (c != '{' && c != '}') {
            result += c;
        } else if (twice) {
            // Pairs are taken from the left, so "{{{0}}}" gives a brace, the field "0" and a
            // brace.
            result += c;
            ++i;
        } else {
            size_t end = c == '{' ? pattern.find('}', i) : pattern.npos;
            if (end == pattern.npos) throw FormatError(fmt::format("a \"{}\" without its counterpart", c));
            result += Fill(pattern.substr(i + 1, end - i - 1), arguments);
            i = end;
        }
    }
    return result;
}

}  // namespace

std::string FormatArgument::Text(std::string_view form) const {
    // `form` matters only to numbers and dates. The other values ignore it, including enumerators
    // that are held by name.
    return std::visit(
        [&](const auto& value) -> std::string {
            using T = std::decay_t<decltype(value)>;
            if constexpr (std::is_same_v<T, std::monostate>)
                return {};
            else if constexpr (std::is_same_v<T, bool>)
                return value ? "True" : "False";
            else if constexpr (std::is_same_v<T, std::string_view>)
                return std::string(value);
            else if constexpr (std::is_same_v<T, DateTime>)
                return form.empty() ? value.Text() : value.Text(form);
            else
                return FormatNumber(value, form);
        },
        value_);
}

std::string FormatText(std::string_view pattern, std::span<const FormatArgument> arguments) {
    try {
        // An exception drops the half-built result, so the caller never gets a partly filled
        // pattern.
        return FillAll(pattern, arguments);
    } catch (const FormatError& e) {
        LogWarning("the text pattern \"{}\" can't be filled: {}", pattern, e.what());
        return std::string(pattern);
    }
}

}  // namespace engine
