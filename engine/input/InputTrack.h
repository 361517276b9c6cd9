// Recorded input, as text that can be edited:
//
//     0.00 touch 0 down 400 300
//     0.05 touch 0 move 420 300
//     0.30 touch 0 up 520 300
//     0.50 key Space down
//     0.60 type hello
//     0.80 compose ni              (text that an input method is composing)
//
//     Input::Play(InputTrack::Parse(text));
#pragma once

#include "engine/input/InputEvent.h"

namespace engine {

class InputTrack {
public:
    struct Entry {
        float time;  // seconds since the start
        InputEvent event;
    };
    std::vector<Entry> entries;  // sorted by time

    static InputTrack Parse(std::string_view text);  // throws FormatError with the line number
    std::string ToText() const;
};

}  // namespace engine
