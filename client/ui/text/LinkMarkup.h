// Parses the special markup of chat lines and notices, which can be mixed with the usual text tags:
//
//     <a;Moon Blade;#ff8800;item,42;/>         a link: name, colour, value
//     <quad size=26 ani=12 btn=wave />         a picture inside the text: its size, then its options
//
//     size_t done = 0;
//     while (auto link = LinkMarkup::Find(line, done)) done = link->end;
//
// The texts come from other players, so the time must stay linear in their length, whatever they contain.
#pragma once

#include "client/Common.h"

namespace client {

struct LinkMarkup {
    size_t begin = 0, end = 0;            // byte positions in the text
    std::string_view name, color, value;  // only the name may be empty; the value contains no white space
    // Returns the first link that begins at or after byte `from`.
    static std::optional<LinkMarkup> Find(std::string_view text, size_t from = 0);
};

struct ImageMarkup {
    size_t begin = 0, end = 0;
    std::string_view size;       // "26", "1.5", "150%"
    std::string_view options;    // everything from "ani=" on: "ani=12 btn=wave "
    std::string_view animation;  // name of the animation, such as "12"
    static std::optional<ImageMarkup> Find(std::string_view text, size_t from = 0);
};

}  // namespace client
