#pragma once

namespace engine {

// This room's components and assets by their names, for tools without a device. AudioMixer::Install calls it.
void RegisterAudioTypes();

}  // namespace engine
