// Parses texts of other players with both kinds of text components.
#include "engine/ui/text/MeshTextTags.h"

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
    const std::string_view text(reinterpret_cast<const char*>(data), size);
    // Checks shared by both parsers. They look at the parsed characters first, then measure and
    // break them and look at the lines.
    auto check = [&](engine::TextLayout& layout) {
        if (layout.characters.size() > size + 1) __builtin_trap();
        // The negated comparison also catches a NaN width, which width < 0 would let through.
        for (const engine::TextCharacter& character : layout.characters)
            if (character.style >= layout.styles.size() || !(character.width >= 0)) __builtin_trap();
        layout.Measure(engine::Font::standard());
        layout.Break({.width = 100, .wrap = true});
        size_t next = 0;  // every character must belong to exactly one line
        for (const engine::TextLine& line : layout.lines) {
            // Lines from 0 to 5 and from 5 to 9 cover nine characters. A second line starting at 4
            // or 6 would overlap or leave a gap.
            if (line.first != next || line.end < line.first || !std::isfinite(line.width)) __builtin_trap();
            next = line.end;
        }
        if (next != layout.characters.size()) __builtin_trap();
    };
    engine::TextLayout plain, rich;
    engine::ReadRichText(text, {.size = 20}, plain);
    check(plain);
    engine::MeshTextParts parts;
    engine::ReadMeshText(text, {.size = 20}, rich, parts);
    check(rich);
    // With 12 characters, a link at 8 may have a length of 4 but not 5.
    for (const engine::TextLink& link : parts.links)
        if (link.firstCharacter < 0 || link.length < 0 ||
            size_t(link.firstCharacter + link.length) > rich.characters.size())
            __builtin_trap();
    return 0;
}
