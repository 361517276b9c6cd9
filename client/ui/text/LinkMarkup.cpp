#include "client/ui/text/LinkMarkup.h"

#include "engine/text/Unicode.h"

namespace client {

static constexpr size_t none = std::string_view::npos;

// Moves `at` past the next character, and returns whether that is white space.
static bool TakeBlank(std::string_view text, size_t& at) {
    return IsWhiteSpace(NextCodePoint(text, at));
}

std::optional<LinkMarkup> LinkMarkup::Find(std::string_view text, size_t from) {
    constexpr std::string_view opening = "<a;", closing = ";/>";
    const size_t begin = text.find(opening, from);
    if (begin == none) return std::nullopt;
    const size_t nameBegin = begin + opening.size(), nameEnd = text.find(';', nameBegin);
    if (nameEnd == none || nameEnd + 2 >= text.size()) return std::nullopt;
    // The colour ends at the first ';' that has no white space between itself and the closing ";/>".
    const size_t colorBegin = nameEnd + 1;
    size_t colorEnd = none, at = colorBegin;
    TakeBlank(text, at);
    while (at < text.size()) {
        const size_t here = at;
        if (TakeBlank(text, at)) {
            colorEnd = none;
        } else if (text[here] == ';') {
            if (colorEnd == none) {
                colorEnd = here;
            } else if (text.substr(here, closing.size()) == closing) {
                return LinkMarkup{begin, here + closing.size(), text.substr(nameBegin, nameEnd - nameBegin),
                                  text.substr(colorBegin, colorEnd - colorBegin),
                                  text.substr(colorEnd + 1, here - colorEnd - 1)};
            }
        }
    }
    return std::nullopt;  // no closing ";/>" follows, so that no later link can be complete either
}

// Returns the end of a number such as "26", "1.5", ".5" or "150%", or `none` if there is no digit.
static size_t NumberEnd(std::string_view text, size_t at) {
    const auto skipDigits = [&] {
        const size_t first = at;
        while (at < text.size() && text[at] >= '0' && text[at] <= '9') ++at;
        return at > first;
    };
    bool any = skipDigits();
    if (at + 1 < text.size() && text[at] == '.' && text[at + 1] >= '0' && text[at + 1] <= '9') {
        ++at;
        any = skipDigits();
    }
    if (any && at < text.size() && text[at] == '%') ++at;
    return any ? at : none;
}

std::optional<ImageMarkup> ImageMarkup::Find(std::string_view text, size_t from) {
    constexpr std::string_view opening = "<quad size=", option = "ani=";
    for (size_t begin = text.find(opening, from); begin != none; begin = text.find(opening, begin + 1)) {
        const size_t end = text.find_first_of("<>", begin + 1);
        if (end == none) return std::nullopt;
        const std::string_view tag = text.substr(begin, end - begin);
        const size_t sizeEnd = NumberEnd(tag, opening.size());
        if (text[end] != '>' || tag.back() != '/' || sizeEnd == none) continue;
        const size_t options = tag.find(option, sizeEnd + 1), name = options + option.size();
        if (options == none || name + 1 >= tag.size()) continue;
        const std::string_view rest = tag.substr(name, tag.size() - 1 - name);
        return ImageMarkup{begin, end + 1, tag.substr(opening.size(), sizeEnd - opening.size()),
                           tag.substr(options, tag.size() - 1 - options), rest.substr(0, rest.find(' '))};
    }
    return std::nullopt;
}

}  // namespace client
