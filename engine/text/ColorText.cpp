/*
 * Converts between text and Color by way of one 32-bit number, with red in its highest byte and
 * alpha in its lowest: ParseColor brings names and shorter hex forms to that layout, and ColorText
 * writes the eight-digit form, which ParseColor reads too.
 */
#include "engine/text/ColorText.h"

#include <charconv>

#include "engine/text/Text.h"

namespace engine {
namespace {

struct NamedColor {
    std::string_view name;
    uint32_t rgb;
};
constexpr NamedColor kNames[] = {
    {"red", 0xff0000},    {"cyan", 0x00ffff},   {"blue", 0x0000ff},   {"darkblue", 0x0000a0}, {"lightblue", 0xadd8e6},
    {"purple", 0x800080}, {"yellow", 0xffff00}, {"lime", 0x00ff00},   {"fuchsia", 0xff00ff},  {"magenta", 0xff00ff},
    {"white", 0xffffff},  {"silver", 0xc0c0c0}, {"grey", 0x808080},   {"gray", 0x808080},     {"black", 0x000000},
    {"orange", 0xffa500}, {"brown", 0xa52a2a},  {"maroon", 0x800000}, {"green", 0x008000},    {"olive", 0x808000},
    {"navy", 0x000080},   {"teal", 0x008080},   {"aqua", 0x00ffff},
};

Color FromRgba(uint32_t rgba) {
    return Color::FromBytes(rgba >> 24, rgba >> 16, rgba >> 8, rgba);
}

}  // namespace

std::optional<Color> ParseColor(std::string_view text) {
    if (!text.starts_with('#')) {
        // Names match in any case and are opaque: "orange" becomes 0xffa500ff.
        for (auto& [name, rgb] : kNames)
            if (EqualsIgnoreCase(name, text)) return FromRgba(rgb << 8 | 0xff);
        return std::nullopt;
    }
    std::string digits(text.substr(1));
    if (digits.size() == 3 || digits.size() == 4) {  // "#f80" is short for "#ff8800"
        std::string twice;
        for (char c : digits) twice.append(2, c);
        digits = twice;
    }
    // Without alpha digits the colour is opaque, so "#f80" ends as "ff8800ff".
    if (digits.size() == 6) digits += "ff";
    uint32_t rgba = 0;
    // from_chars stops at the first character that isn't a hex digit, so `end` must lie behind the
    // eighth: "12345g78" parses, but ends after five.
    auto [end, error] = std::from_chars(digits.data(), digits.data() + digits.size(), rgba, 16);
    if (digits.size() != 8 || error != std::errc() || end != digits.data() + 8) return std::nullopt;
    return FromRgba(rgba);
}

std::string ColorText(const Color& color) {
    auto [r, g, b, a] = color.bytes();
    return fmt::format("#{:02x}{:02x}{:02x}{:02x}", r, g, b, a);
}

}  // namespace engine
