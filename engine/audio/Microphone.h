// Records from the microphone.
//
//     Microphone::Start(10, 8000);                     // at most 10 seconds
//     int samples = Microphone::position();            // number so far; -1 when not recording
//     Strong<AudioClip> clip = Microphone::Stop();     // the recording; null if there is none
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
