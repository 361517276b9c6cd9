// Parses tags in texts: <name=value rest>. Since texts also come from other players, the functions take linear time,
// whatever the text contains.
//
//     if (auto tag = ReadTag(text, at)) at = tag->end;       // at a "<"
#pragma once

#include "engine/ui/text/TextLayout.h"

namespace engine {

struct RichTag {
    static constexpr size_t maxLength = 4096;
    std::string_view name, value, rest;  // <quad size=20 ani=x/>: "quad", "", "size=20 ani=x"
    std::string_view whole;              // all that follows the "=", for values with spaces
    bool closing = false;                // </name>
    size_t end = 0;                      // the index after the ">"

    // Returns the value of an attribute in `rest`, without quotes; empty if there is none.
    std::string_view Attribute(std::string_view name) const;
};

// Returns the number of characters in the text, as `TextCharacter::source` counts them.
uint32_t CountCharacters(std::string_view text);
// Returns the tag that begins at this index, or std::nullopt if there is no complete tag.
std::optional<RichTag> ReadTag(std::string_view text, size_t at);
// Parses "12", "12.5" or "150%" (of `whole`). Returns nothing for anything else, or if the result isn't a reasonable
// size.
std::optional<float> ReadLength(std::string_view text, float whole);

// Parses the tags of plain texts: color, size, b and i, which need a closing tag, and <quad size=N>, which keeps a
// square free. An invalid colour has no effect. All other invalid tags are shown as they are written.
void ReadRichText(std::string_view text, const TextStyle& style, TextLayout& layout);
// Adds the text without parsing tags.
void ReadPlainText(std::string_view text, const TextStyle& style, TextLayout& layout);

}  // namespace engine
