#include "engine/audio/Microphone.h"

#include <AL/al.h>
#include <AL/alc.h>

namespace engine {
namespace {

// The device records into a buffer of its own, on its own thread. `Collect` empties the buffer on the main thread.
struct Recording {
    ALCdevice* device = nullptr;
    int frequency = 0;
    size_t most = 0;
    std::vector<float> samples;

    void Collect() {
        ALCint waiting = 0;
        alcGetIntegerv(device, ALC_CAPTURE_SAMPLES, 1, &waiting);
        std::vector<int16_t> fresh(std::min(size_t(waiting), most - samples.size()));
        if (fresh.empty()) return;
        alcCaptureSamples(device, fresh.data(), ALCsizei(fresh.size()));
        for (int16_t value : fresh) samples.push_back(float(value) / 32768);
    }
} recording;

}  // namespace

bool Microphone::Start(int seconds, int frequency) {
    Stop();
    if (seconds <= 0 || frequency <= 0)
        throw BadArgument(fmt::format("can't record {} s at {} Hz", seconds, frequency));
    // The device's buffer is large enough for the whole recording, so that it needn't be emptied before the end.
    recording.most = size_t(seconds) * size_t(frequency);
    recording.device = alcCaptureOpenDevice(nullptr, ALCuint(frequency), AL_FORMAT_MONO16, ALCsizei(recording.most));
    if (!recording.device) return false;
    recording.frequency = frequency;
    recording.samples.clear();
    alcCaptureStart(recording.device);
    return true;
}

int Microphone::position() {
    if (!recording.device) return -1;
    recording.Collect();
    return int(recording.samples.size());
}

Strong<AudioClip> Microphone::Stop() {
    if (!recording.device) return nullptr;
    recording.Collect();
    alcCaptureStop(recording.device);
    alcCaptureCloseDevice(std::exchange(recording.device, nullptr));
    return AudioClip::FromSamples(recording.samples, 1, recording.frequency);
}

}  // namespace engine
