// Tags in texts: <name=value rest>. Texts come from other players too, so nothing here takes longer than a few looks at
// each character, whatever stands there.
//
//     if (auto tag = ReadTag(text, at)) at = tag->end;       // at a "<"
#pragma once

#include "engine/ui/text/TextLayout.h"

namespace engine {

struct RichTag {
    static constexpr size_t mostLength = 4096;
    std::string_view name, value, rest;  // <quad size=20 ani=x/>: "quad", "", "size=20 ani=x"
    std::string_view whole;              // value and rest as they stand, for values with blanks
    bool closing = false;                // </name>
    size_t end = 0;                      // one behind the ">"

    // Of the rest; empty when there is none. Quotes are taken off.
    std::string_view Attribute(std::string_view name) const;
};

// How many characters of the written text that is, as `TextCharacter::source` counts them.
uint32_t CountCharacters(std::string_view text);
// None when no whole tag begins there.
std::optional<RichTag> ReadTag(std::string_view text, size_t at);
// "12", "12.5", "150%" of `whole`. None for anything else, and for what can't be a size.
std::optional<float> ReadLength(std::string_view text, float whole);

// The tags of plain texts: color, size, b, i, which need their end, and <quad size=N>, which keeps a square free. A
// colour with an unknown value changes nothing; everything else that is no proper tag shows as it is written.
void ReadRichText(std::string_view text, const TextStyle& style, TextLayout& layout);
// Without any tags.
void ReadPlainText(std::string_view text, const TextStyle& style, TextLayout& layout);

}  // namespace engine
