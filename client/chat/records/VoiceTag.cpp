#include "client/chat/records/VoiceTag.h"

#include "engine/text/Text.h"

namespace client {

std::string VoiceTag::WithoutTag(std::string_view text) {
    const std::optional<VoiceTag> tag = Find(text);
    return tag ? ReplaceAll(text, text.substr(tag->begin, tag->end - tag->begin), "") : std::string(text);
}

}  // namespace client
