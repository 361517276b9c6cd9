#include "engine/ui/text/RichText.h"

#include <charconv>

#include "engine/text/ColorText.h"
#include "engine/text/Unicode.h"

namespace engine {
namespace {

constexpr float largestSize = 1000;

std::string_view WithoutQuotes(std::string_view text) {
    return text.size() >= 2 && (text[0] == '"' || text[0] == '\'') && text.back() == text[0]
               ? text.substr(1, text.size() - 2)
               : text;
}

enum Kind { color, size, bold, italic, Kinds, quad = Kinds, unknown };

Kind KindOf(const RichTag& tag) {
    if (tag.name == "color") return color;
    if (tag.name == "size") return size;
    if (tag.name == "b") return bold;
    if (tag.name == "i") return italic;
    return tag.name == "quad" ? quad : unknown;
}

struct Found {
    size_t start;
    RichTag tag;
    Kind kind;
    bool valid;
};

// Finds all pairs of tags. A tag without its counterpart is invalid.
void FindTags(std::string_view text, std::vector<Found>& tags) {
    std::array<std::vector<size_t>, Kinds> open;
    for (size_t at = text.find('<'); at != std::string_view::npos; at = text.find('<', at + 1)) {
        const std::optional<RichTag> tag = ReadTag(text, at);
        if (!tag) continue;
        const Kind kind = KindOf(*tag);
        if (kind == unknown) continue;
        if (kind == quad) {
            if (!tag->closing) tags.push_back({at, *tag, kind, true});
        } else if (!tag->closing) {
            const bool whole = kind == color  ? !tag->value.empty()
                               : kind == size ? ReadLength(tag->value, 1).has_value()
                                              : tag->value.empty();
            if (!whole || !tag->rest.empty()) continue;
            open[kind].push_back(tags.size());
            tags.push_back({at, *tag, kind, false});
        } else if (!open[kind].empty()) {
            tags[open[kind].back()].valid = true;
            open[kind].pop_back();
            tags.push_back({at, *tag, kind, true});
        }
    }
}

}  // namespace

uint32_t CountCharacters(std::string_view text) {
    return uint32_t(std::count_if(text.begin(), text.end(), [](char c) { return (c & 0xC0) != 0x80; }));
}

std::string_view RichTag::Attribute(std::string_view wanted) const {
    for (size_t at = 0; at < rest.size();) {
        size_t end = std::min(rest.find(' ', at), rest.size());
        const size_t equals = std::min(rest.find('=', at), end);
        if (equals + 1 < rest.size() && equals < end && rest[equals + 1] == '"')  // a quoted value may contain spaces
            if (const size_t quote = rest.find('"', equals + 2); quote != std::string_view::npos) end = quote + 1;
        if (equals < end && rest.substr(at, equals - at) == wanted)
            return WithoutQuotes(rest.substr(equals + 1, end - equals - 1));
        at = end + 1;
    }
    return {};
}

std::optional<RichTag> ReadTag(std::string_view text, size_t at) {
    if (at >= text.size() || text[at] != '<') return std::nullopt;
    const std::string_view near = text.substr(at + 1, RichTag::maxLength);
    const size_t end = near.find_first_of("<>");
    if (end == std::string_view::npos || near[end] == '<' || end == 0) return std::nullopt;
    std::string_view body = near.substr(0, end);
    RichTag tag;
    tag.end = at + 1 + end + 1;
    tag.closing = body[0] == '/';
    if (tag.closing)
        body.remove_prefix(1);
    else if (body.back() == '/')
        body.remove_suffix(1);
    const size_t nameEnd = std::min(body.find_first_of("= "), body.size());
    tag.name = body.substr(0, nameEnd);
    body.remove_prefix(nameEnd);
    if (!body.empty() && body[0] == '=') {
        tag.whole = WithoutQuotes(body.substr(1));
        const bool quoted = body.size() > 1 && body[1] == '"';
        size_t valueEnd = quoted ? body.find('"', 2) : body.find(' ');
        valueEnd = valueEnd == std::string_view::npos ? body.size() : valueEnd + (quoted ? 1 : 0);
        tag.value = WithoutQuotes(body.substr(1, valueEnd - 1));
        body.remove_prefix(valueEnd);
    }
    while (!body.empty() && body[0] == ' ') body.remove_prefix(1);
    while (!body.empty() && body.back() == ' ') body.remove_suffix(1);
    tag.rest = body;
    return tag.name.empty() ? std::nullopt : std::optional(tag);
}

std::optional<float> ReadLength(std::string_view text, float whole) {
    float value = 0;
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value, std::chars_format::fixed);
    const std::string_view unit = text.substr(size_t(end - text.data()));
    if (error != std::errc() || (!unit.empty() && unit != "%")) return std::nullopt;
    if (!unit.empty()) value = value / 100 * whole;
    return value >= 0 && value <= largestSize ? std::optional(value) : std::nullopt;
}

void ReadPlainText(std::string_view text, const TextStyle& style, TextLayout& layout) {
    layout.AddText(text, layout.StyleIndex(style));
}

void ReadRichText(std::string_view text, const TextStyle& base, TextLayout& layout) {
    if (text.find('<') == std::string_view::npos) return ReadPlainText(text, base, layout);
    std::vector<Found> tags;
    FindTags(text, tags);

    std::array<std::vector<TextStyle>, Kinds> before;  // for each kind of tag, the styles that closing tags restore
    TextStyle style = base;
    uint16_t index = layout.StyleIndex(style);
    uint32_t source = 0;
    size_t next = 0;
    for (size_t at = 0; at < text.size();) {
        while (next < tags.size() && !tags[next].valid) ++next;
        if (next == tags.size() || tags[next].start != at) {
            layout.Add(NextCodePoint(text, at), index, source++);
            continue;
        }
        const Found& found = tags[next++];
        const RichTag& tag = found.tag;
        if (found.kind == quad) {
            const float side = ReadLength(tag.Attribute("size"), style.size).value_or(style.size);
            layout.AddBox(side * ReadLength(tag.Attribute("width"), 1).value_or(1), index, source);
        } else if (!tag.closing) {
            before[found.kind].push_back(style);
            if (found.kind == bold) style.bold = true;
            if (found.kind == italic) style.italic = true;
            if (found.kind == size) style.size = ReadLength(tag.value, base.size).value_or(base.size);
            if (found.kind == color)
                if (const auto parsed = ParseColor(tag.value)) style.color = parsed->bytes();
        } else {
            const TextStyle& old = before[found.kind].back();
            if (found.kind == bold) style.bold = old.bold;
            if (found.kind == italic) style.italic = old.italic;
            if (found.kind == size) style.size = old.size;
            if (found.kind == color) style.color = old.color;
            before[found.kind].pop_back();
        }
        source += CountCharacters(text.substr(at, tag.end - at));
        at = tag.end;
        index = layout.StyleIndex(style);
    }
}

}  // namespace engine
