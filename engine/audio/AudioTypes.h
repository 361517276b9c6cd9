#pragma once

namespace engine {

// Registers the components and assets of this module by their names, for tools that need no audio device.
// AudioMixer::Install calls it.
void RegisterAudioTypes();

}  // namespace engine
