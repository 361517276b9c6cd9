// Texts from other players, through the tags of both kinds of text.
#include "engine/ui/text/RichText.h"

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
    const std::string_view text(reinterpret_cast<const char*>(data), size);
    engine::TextLayout layout;
    engine::ReadRichText(text, {.size = 20}, layout);
    if (layout.characters.size() > size + 1) __builtin_trap();
    for (const engine::TextCharacter& character : layout.characters)
        if (character.style >= layout.styles.size() || !(character.width >= 0)) __builtin_trap();
    layout.Break({.width = 100, .wrap = true});
    return 0;
}
