// Fills patterns that are known only at run time: from scripts, tables and text assets. For fixed patterns in code, use
// fmt.
//
//     FormatText("{0}: {1:F2} of {2:N0}", name, part, total)      "Anna: 2.50 of 12,000"
//
// "{{" and "}}" stand for braces; "{0,8}" and "{0,-8}" pad with blanks. A pattern that is invalid, or that asks for a
// value that wasn't given, is logged and returned as it is.
#pragma once

#include "engine/text/DateTime.h"
#include "engine/text/Number.h"

namespace engine {

// A value to format. Its plain text is "True", "3", "0.5", the name of an enumerator, or "" for an empty value.
class FormatArgument {
public:
    FormatArgument() = default;
    FormatArgument(std::nullptr_t) {}
    FormatArgument(std::nullopt_t) {}
    FormatArgument(bool value) : value_(value) {}
    FormatArgument(float value) : value_(value) {}
    FormatArgument(double value) : value_(value) {}
    FormatArgument(DateTime value) : value_(value) {}
    FormatArgument(const char* value) : value_(std::string_view(value ? value : "")) {}
    FormatArgument(std::string_view value) : value_(value) {}
    FormatArgument(const std::string& value) : value_(std::string_view(value)) {}
    template <class Int>
        requires std::is_integral_v<Int>
    FormatArgument(Int value) {
        if constexpr (std::is_signed_v<Int>)
            value_ = int64_t{value};
        else
            value_ = uint64_t{value};
    }
    template <class Enum>
        requires std::is_enum_v<Enum>
    FormatArgument(Enum value) : FormatArgument(static_cast<std::underlying_type_t<Enum>>(value)) {
        if constexpr (boost::describe::has_describe_enumerators<Enum>::value)
            if (const char* name = boost::describe::enum_to_string(value, nullptr)) value_ = std::string_view(name);
    }
    template <class T>
    FormatArgument(const std::optional<T>& value) {
        if (value) *this = FormatArgument(*value);
    }

    std::string Text(std::string_view form = {}) const;

private:
    std::variant<std::monostate, bool, int64_t, uint64_t, float, double, std::string_view, DateTime> value_;
};

std::string FormatText(std::string_view pattern, std::span<const FormatArgument> arguments);

template <class... A>
std::string FormatText(std::string_view pattern, const A&... arguments) {
    const std::array<FormatArgument, sizeof...(A)> list{FormatArgument(arguments)...};
    return FormatText(pattern, std::span<const FormatArgument>(list));
}

}  // namespace engine
