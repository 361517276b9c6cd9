// Records what is said.
//
//     Microphone::Start(10, 8000);                     // at most 10 seconds
//     int samples = Microphone::position();            // grows; -1 when nothing records
//     Strong<AudioClip> clip = Microphone::Stop();     // what was recorded; none without a microphone
#pragma once

#include "engine/audio/AudioClip.h"

namespace engine {

class Microphone {
public:
    static bool Start(int seconds, int frequency);  // false without a microphone
    static int position();
    static Strong<AudioClip> Stop();
};

}  // namespace engine
