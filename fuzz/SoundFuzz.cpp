// Decodes sound files in all formats that bundles may contain: short sounds as a whole, and long ones while they play.
#include "engine/audio/AudioClip.h"
#include "engine/core/Errors.h"

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
    using namespace engine;
    for (const double longest : {kInfinity, 0.0f}) {
        try {
            const AudioClip::Sound sound = AudioClip::DecodeSound(Bytes(data, data + size), "fuzz", longest);
            std::vector<int16_t> samples(size_t(sound.channels) * 1000);
            sound.reader->Seek(sound.length / 2);
            if (sound.reader->Read(samples) % size_t(sound.channels)) __builtin_trap();
        } catch (const FormatError&) {
        }
    }
    return 0;
}
