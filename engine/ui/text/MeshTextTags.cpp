#include "engine/ui/text/MeshTextTags.h"

#include <charconv>

#include "engine/text/ColorText.h"
#include "engine/text/Unicode.h"

namespace engine {
namespace {

constexpr float widestIndent = 10000;

// Reads numbers such as "1,2,3", and returns how many there were.
int ReadNumbers(std::string_view text, std::span<float> numbers) {
    int count = 0;
    while (size_t(count) < numbers.size()) {
        float value = 0;
        const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
        if (error != std::errc() || !(std::fabs(value) < 1e6f)) break;
        numbers[size_t(count++)] = value;
        text.remove_prefix(size_t(end - text.data()));
        if (text.empty() || text[0] != ',') break;
        text.remove_prefix(1);
    }
    return count;
}

class Reader {
public:
    Reader(std::string_view text, const TextStyle& base, TextLayout& layout, MeshTextParts& parts,
           const FindGradient& findGradient)
        : text_(text), layout_(layout), parts_(parts), findGradient_(findGradient), base_(base), style_(base) {}

    void Read() {
        uint16_t index = NextStyle();
        for (size_t at = 0; at < text_.size();) {
            if (text_[at] == '<')
                if (const std::optional<RichTag> tag = ReadTag(text_, at); tag && Apply(*tag)) {
                    at = tag->end;
                    index = NextStyle();
                    continue;
                }
            layout_.Add(NextCodePoint(text_, at), index);
            const bool ended = layout_.characters.back().kind == TextCharacter::LineEnd;
            if (style_.indent == 0 && !(ended && indent_ > 0)) continue;
            style_.indent = ended ? indent_ : 0;
            index = NextStyle();
        }
        while (!openLinks_.empty()) EndLink();
    }

private:
    uint16_t NextStyle() { return layout_.StyleIndex(style_); }

    using Setter = void (*)(TextStyle& to, const TextStyle& from);
    struct Kind {
        const char* name;
        Setter restore;
    };
    static constexpr Kind kinds[] = {
        {"color", [](TextStyle& to, const TextStyle& from) { to.color = from.color; }},
        {"size", [](TextStyle& to, const TextStyle& from) { to.size = from.size; }},
        {"b", [](TextStyle& to, const TextStyle& from) { to.bold = from.bold; }},
        {"i", [](TextStyle& to, const TextStyle& from) { to.italic = from.italic; }},
        {"nobr", [](TextStyle& to, const TextStyle& from) { to.noBreak = from.noBreak; }},
        {"link", [](TextStyle& to, const TextStyle& from) { to.link = from.link; }},
        {"gradient", [](TextStyle& to, const TextStyle& from) { to.gradient = from.gradient; }},
        {"font", [](TextStyle& to, const TextStyle& from) { to.font = from.font; }},
        {"material", [](TextStyle& to, const TextStyle& from) { to.font = from.font; }}};

    // Applies the tag to the text behind it. Returns false if the tag is invalid, so that it is shown as it is written.
    bool Apply(const RichTag& tag) {
        if (tag.name == "sprite") return !tag.closing && Sprite(tag);
        if (tag.name == "line-indent") return Indent(tag);
        for (size_t i = 0; i < std::size(kinds); ++i) {
            if (tag.name != kinds[i].name) continue;
            if (!tag.closing) {
                const TextStyle before = style_;
                if (!Open(tag)) return false;
                before_[i].push_back(before);
            } else if (!before_[i].empty()) {
                if (tag.name == "link") EndLink();
                kinds[i].restore(style_, before_[i].back());
                before_[i].pop_back();
            }
            return true;
        }
        return false;
    }

    bool Open(const RichTag& tag) {
        if (tag.name == "b")
            style_.bold = true;
        else if (tag.name == "i")
            style_.italic = true;
        else if (tag.name == "nobr")
            style_.noBreak = true;
        else if (tag.name == "color") {
            if (const auto color = ParseColor(tag.value)) style_.color = color->bytes();
        } else if (tag.name == "size") {
            const std::optional<float> size = ReadLength(tag.value, base_.size);
            if (!size) return false;
            style_.size = *size;
        } else if (tag.name == "gradient") {
            const std::optional<TextGradient> gradient = Gradient(tag.value);
            if (!gradient) return false;
            style_.gradient = int32_t(parts_.gradients.size());
            parts_.gradients.push_back(*gradient);
        } else if (tag.name == "font") {
            SetFace({std::string(tag.value), std::string(tag.Attribute("material"))});
        } else if (tag.name == "material") {
            SetFace({style_.font < 0 ? "" : parts_.fonts[size_t(style_.font)].font, std::string(tag.value)});
        } else {  // link
            style_.link = int32_t(parts_.links.size());
            openLinks_.push_back(parts_.links.size());
            parts_.links.push_back({std::string(tag.whole), "", int(layout_.characters.size()), 0});
        }
        return true;
    }

    std::optional<TextGradient> Gradient(std::string_view value) const {
        float values[2] = {0, 0};
        if (ReadNumbers(value, values) > 0) return TextGradient{values[0], int(values[1])};
        return findGradient_ ? findGradient_(std::string(value)) : std::nullopt;
    }

    void SetFace(const TextFace& face) {
        const auto known = std::find(parts_.fonts.begin(), parts_.fonts.end(), face);
        style_.font = int32_t(known - parts_.fonts.begin());
        if (known == parts_.fonts.end()) parts_.fonts.push_back(face);
    }

    // Indents the line that begins at the tag, and each line after a line break up to the closing tag. Lines that begin
    // because of wrapping aren't indented.
    bool Indent(const RichTag& tag) {
        if (tag.closing) {
            indent_ = 0;
            return true;
        }
        float indent = 0;
        if (ReadNumbers(tag.value, {&indent, 1}) != 1) return false;
        indent_ = Clamp(indent, 0.0f, widestIndent);
        if (layout_.characters.empty() || layout_.characters.back().kind == TextCharacter::LineEnd)
            style_.indent = indent_;
        return true;
    }

    void EndLink() {
        if (openLinks_.empty()) return;
        TextLink& link = parts_.links[openLinks_.back()];
        openLinks_.pop_back();
        link.length = int(layout_.characters.size()) - link.firstCharacter;
        // Only the outermost link gets its text; otherwise nested links could copy the same characters again and again.
        if (openLinks_.empty())
            for (int i = 0; i < link.length; ++i)
                AppendUtf8(link.text, layout_.characters[size_t(link.firstCharacter + i)].code);
    }

    bool Sprite(const RichTag& tag) {
        TextSprite sprite{std::string(tag.value), std::string(tag.Attribute("name"))};
        if (const std::string_view anim = tag.Attribute("anim"); !anim.empty()) {
            float values[3] = {0, 0, 0};
            const int count = ReadNumbers(anim, values);
            if (count != 1 && count != 3) return false;
            sprite.from = int(values[0]);
            sprite.to = int(values[1]);
            sprite.framesPerSecond = values[2];
            sprite.byNumber = count == 1;
        } else if (sprite.name.empty()) {
            return false;
        }
        layout_.AddBox(style_.size, NextStyle(), 0, int32_t(parts_.sprites.size()));
        style_.indent = 0;
        parts_.sprites.push_back(std::move(sprite));
        return true;
    }

    std::string_view text_;
    TextLayout& layout_;
    MeshTextParts& parts_;
    const FindGradient& findGradient_;
    const TextStyle base_;
    TextStyle style_;
    // for each kind of tag, the styles that closing tags restore
    std::array<std::vector<TextStyle>, std::size(kinds)> before_;
    std::vector<size_t> openLinks_;
    float indent_ = 0;  // indent of the following lines
};

}  // namespace

void ReadMeshText(std::string_view text, const TextStyle& style, TextLayout& layout, MeshTextParts& parts,
                  const FindGradient& findGradient) {
    parts = {};
    Reader(text, style, layout, parts, findGradient).Read();
}

}  // namespace engine
