// What chat lines and notices say in signs of their own, beside the tags of their texts:
//
//     <a;Moon Blade;#ff8800;item,42;/>         a link: name, colour, value
//     <quad size=26 ani=12 btn=wave />         a picture inside the text: its size, then its options
//
//     size_t done = 0;
//     while (auto link = LinkMarkup::Find(line, done)) done = link->end;
//
// Other players write these texts, so one look at each character has to do, whatever stands there.
#pragma once

#include "client/Common.h"

namespace client {

struct LinkMarkup {
    size_t begin = 0, end = 0;            // bytes of the text
    std::string_view name, color, value;  // only the name may be empty; the value holds no blanks
    // The first one at or behind byte `from`.
    static std::optional<LinkMarkup> Find(std::string_view text, size_t from = 0);
};

struct ImageMarkup {
    size_t begin = 0, end = 0;
    std::string_view size;       // "26", "1.5", "150%"
    std::string_view options;    // all of "ani=12 btn=wave "
    std::string_view animation;  // "12"
    static std::optional<ImageMarkup> Find(std::string_view text, size_t from = 0);
};

}  // namespace client
