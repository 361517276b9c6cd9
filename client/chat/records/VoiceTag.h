// A voice message is chat text with a tag that contains the length of the recording and the id for downloading it. The
// text after the tag is the recognised speech.
//
//     std::string text = VoiceTag::Text(5, "f3a8", "hello");         // "<v_o_i_c_e len=5 id=f3a8 />hello"
//     if (auto voice = VoiceTag::Find(text)) Play(voice->id);
//
// Other players write these texts, so an id must not be used as a file name.
#pragma once

#include "client/Common.h"

namespace client {

struct VoiceTag {
    // The tag as a regular expression, for scripts.
    static constexpr const char* VoiceRegex = R"(<v_o_i_c_e\s*len=(\d+)\s*id=(.*?)\s*/>)";

    size_t begin = 0, end = 0;  // where the tag is in the text, in bytes
    std::string length, id;     // the length is in seconds

    static std::string Text(int seconds, std::string_view id, std::string_view words) {
        return fmt::format("<v_o_i_c_e len={} id={} />{}", seconds, id, words);
    }

    // Returns the first tag.
    static std::optional<VoiceTag> Find(std::string_view text);

    // Returns the text without its tag, wherever that is.
    static std::string WithoutTag(std::string_view text);
};

}  // namespace client
