// The sound device (OpenAL) and its channels, each of which plays one voice. The mixer decides which voice gets one.
#pragma once

#include "engine/audio/AudioMixer.h"

namespace engine::AudioDevice {

bool Open(AudioMixer::Output output);  // returns false if there is no device; Close is needed even then
void Close();
bool isOpen();
bool isLost();  // for example, because headphones were unplugged

uint32_t TakeChannel();
// Gives the channel back. It fades out first: a sound that stops at once clicks.
void FadeOut(uint32_t channel);
void StopFaded();  // to be called in each frame

std::vector<float> Render(float seconds);  // see AudioMixer::Render

}  // namespace engine::AudioDevice
