#include "client/chat/records/VoiceTag.h"

#include "engine/text/Text.h"

namespace client {
namespace {

constexpr std::string_view opening = "<v_o_i_c_e", blanks = " \t\r\n";

// Skips whitespace and then `what`. Returns false if the text continues differently.
bool Take(std::string_view& text, std::string_view what) {
    text.remove_prefix(std::min(text.find_first_not_of(blanks), text.size()));
    if (!text.starts_with(what)) return false;
    text.remove_prefix(what.size());
    return true;
}

}  // namespace

// Parsed by hand, since a regular expression would take very long for a text full of tags without an end. Here, each
// tag ends at the latest where the next one begins.
std::optional<VoiceTag> VoiceTag::Find(std::string_view text) {
    for (size_t begin = text.find(opening); begin != text.npos; begin = text.find(opening, begin + 1)) {
        std::string_view rest = text.substr(begin + opening.size());
        if (!Take(rest, "len=")) continue;
        const std::string_view length = rest.substr(0, rest.find_first_not_of("0123456789"));
        rest.remove_prefix(length.size());
        if (length.empty() || !Take(rest, "id=")) continue;
        const size_t close = rest.find_first_of("<>");
        if (close == rest.npos || close == 0 || rest[close] != '>' || rest[close - 1] != '/') continue;
        const std::string_view id = rest.substr(0, close - 1);
        return VoiceTag{begin, size_t(rest.data() - text.data()) + close + 1, std::string(length),
                        std::string(id.substr(0, id.find_last_not_of(blanks) + 1))};
    }
    return std::nullopt;
}

std::string VoiceTag::WithoutTag(std::string_view text) {
    const std::optional<VoiceTag> tag = Find(text);
    return tag ? ReplaceAll(text, text.substr(tag->begin, tag->end - tag->begin), "") : std::string(text);
}

}  // namespace client
