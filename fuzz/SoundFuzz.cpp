// Decodes sound files in all formats that bundles may contain.
#include "engine/audio/AudioClip.h"
#include "engine/core/Errors.h"

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
    try {
        engine::AudioClip::Sound sound = engine::AudioClip::DecodeSound({data, size}, "fuzz");
        if (sound.samples.size() % size_t(sound.channels)) __builtin_trap();
    } catch (const engine::FormatError&) {
    }
    return 0;
}
