#include "engine/audio/AudioDevice.h"

#include <AL/al.h>
#include <AL/alc.h>
#include <AL/alext.h>

#include "engine/audio/SoundStream.h"
#include "engine/core/Time.h"

namespace engine {
namespace {

ALCdevice* device = nullptr;
ALCcontext* context = nullptr;
LPALCRENDERSAMPLESSOFT renderSamples = nullptr;

constexpr size_t channelCount = 2 * AudioMixer::maxHeard;  // some fade out
std::vector<uint32_t> freeChannels;
struct Fading {
    uint32_t channel;
    double end;  // in real time
};
std::vector<Fading> fading;  // the earliest first

// Returns how the device computes what lies between the samples of a sound. By default, it connects them by lines, which
// dulls high tones and adds false ones. More than twelve samples per point can't be told from this, but take longer.
ALint ChooseResampler() {
    const auto nameOf = reinterpret_cast<LPALGETSTRINGISOFT>(alGetProcAddress("alGetStringiSOFT"));
    for (ALint i = 0; i < alGetInteger(AL_NUM_RESAMPLERS_SOFT); ++i)
        if (std::string_view(nameOf(AL_RESAMPLER_NAME_SOFT, i)).starts_with("11th order Sinc")) return i;
    return alGetInteger(AL_DEFAULT_RESAMPLER_SOFT);
}

}  // namespace

bool AudioDevice::Open(AudioMixer::Output output) {
    if (output == AudioMixer::Output::Memory) {
        // This output needs no driver. By default, the audio library would start all of them to look for devices, and
        // some fail if several programs do that at once.
        setenv("ALSOFT_DRIVERS", "null", 0);
        auto open =
            reinterpret_cast<LPALCLOOPBACKOPENDEVICESOFT>(alcGetProcAddress(nullptr, "alcLoopbackOpenDeviceSOFT"));
        renderSamples = reinterpret_cast<LPALCRENDERSAMPLESSOFT>(alcGetProcAddress(nullptr, "alcRenderSamplesSOFT"));
        device = open ? open(nullptr) : nullptr;
        const ALCint format[] = {ALC_FORMAT_CHANNELS_SOFT,
                                 ALC_STEREO_SOFT,
                                 ALC_FORMAT_TYPE_SOFT,
                                 ALC_FLOAT_SOFT,
                                 ALC_FREQUENCY,
                                 AudioMixer::memoryFrequency,
                                 ALC_HRTF_SOFT,
                                 ALC_FALSE,
                                 0};
        if (device) context = alcCreateContext(device, format);
    } else if (output == AudioMixer::Output::Speakers) {
        device = alcOpenDevice(nullptr);
        if (device) context = alcCreateContext(device, nullptr);
    }
    if (!context) return false;
    alcMakeContextCurrent(context);
    // OpenAL mustn't fade sounds by distance: the mixer computes the volumes itself, since it also ranks the voices by
    // them
    alDistanceModel(AL_NONE);
    freeChannels.resize(channelCount);
    alGenSources(channelCount, freeChannels.data());
    for (const uint32_t channel : freeChannels) alSourcei(channel, AL_SOURCE_RESAMPLER_SOFT, ChooseResampler());
    return true;
}

// Stops the channels that have faded out, and as many others as it takes for `least` free ones.
static void FreeChannels(size_t least) {
    while (!fading.empty() && (freeChannels.size() < least || fading.front().end < Time::realTime())) {
        const uint32_t channel = fading.front().channel;
        alSourceStop(channel);
        SoundStream::DeletePlayed(channel);
        freeChannels.push_back(channel);
        fading.erase(fading.begin());
    }
}

void AudioDevice::StopFaded() {
    FreeChannels(0);
}

uint32_t AudioDevice::TakeChannel() {
    FreeChannels(1);
    const uint32_t channel = freeChannels.back();
    freeChannels.pop_back();
    return channel;
}

void AudioDevice::FadeOut(uint32_t channel) {
    constexpr double longestFade = 0.1;
    alSourcef(channel, AL_GAIN, 0);
    fading.push_back({channel, Time::realTime() + longestFade});
}

void AudioDevice::Close() {
    FreeChannels(channelCount);
    freeChannels.clear();
    if (context) {
        alcMakeContextCurrent(nullptr);
        alcDestroyContext(std::exchange(context, nullptr));
    }
    if (device) alcCloseDevice(std::exchange(device, nullptr));
}

bool AudioDevice::isOpen() {
    return context;
}

bool AudioDevice::isLost() {
    ALCint isConnected = ALC_TRUE;
    if (device) alcGetIntegerv(device, ALC_CONNECTED, 1, &isConnected);
    return !isConnected;
}

std::vector<float> AudioDevice::Render(float seconds) {
    std::vector<float> samples(size_t(seconds * AudioMixer::memoryFrequency) * 2);
    if (device && renderSamples) renderSamples(device, samples.data(), int(samples.size() / 2));
    return samples;
}

}  // namespace engine
