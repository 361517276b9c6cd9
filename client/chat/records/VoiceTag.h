// A voice message is chat text with a tag: how long it is, and by what id it can be fetched. The words behind it are
// what was recognised.
//
//     std::string text = VoiceTag::Text(5, "f3a8", "hello");         // "<v_o_i_c_e len=5 id=f3a8 />hello"
//     if (auto voice = VoiceTag::Find(text)) Play(voice->id);
//
// Other players write these texts: an id is no name for a file.
#pragma once

#include "client/Common.h"

namespace client {

struct VoiceTag {
    // For scripts.
    static constexpr const char* VoiceRegex = R"(<v_o_i_c_e\s*len=(\d+)\s*id=(.*?)\s*/>)";

    size_t begin = 0, end = 0;  // bytes of the text
    std::string length, id;     // in seconds

    static std::string Text(int seconds, std::string_view id, std::string_view words) {
        return fmt::format("<v_o_i_c_e len={} id={} />{}", seconds, id, words);
    }

    // The first one.
    static std::optional<VoiceTag> Find(std::string_view text);

    // Without its tag, wherever that stands.
    static std::string WithoutTag(std::string_view text);
};

}  // namespace client
