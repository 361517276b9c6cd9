// The words of a script without its comments: names, numbers, signs, and texts as they stand between their quotes.
#pragma once

#include "tools/packing/PackedAsset.h"

namespace packing {

struct ScriptWord {
    enum Kind { Name, Text, Other };
    Kind kind = Other;
    std::string_view text;
    int line = 1;

    bool Is(std::string_view sign) const { return kind != Text && text == sign; }
};

// They point into the script.
std::vector<ScriptWord> WordsOf(std::string_view script);

// Letters of other alphabets, too, which are several bytes each.
inline bool IsNamePart(char c) {
    const auto byte = static_cast<unsigned char>(c);
    return std::isalnum(byte) || c == '_' || byte >= 0x80;
}

inline bool IsScript(const PackedAsset& asset) {
    return asset.file.ends_with(".lua");
}

}  // namespace packing
