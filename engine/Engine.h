// Installs all modules of the engine at once, for programs. Tests install only the one or two that they need.
//
//     World world;
//     auto device = Device::OffScreen(1280, 720);
//     InstallEngine(world, *device, AudioMixer::Output::Silence);
#pragma once

#include "engine/audio/AudioMixer.h"
#include "engine/core/World.h"
#include "engine/device/Device.h"

namespace engine {

void InstallEngine(World& world, Device& device, AudioMixer::Output sound);

// Registers the components and asset kinds of all modules. Called by InstallEngine, and by tools, which have no world.
void RegisterEngineTypes();

}  // namespace engine
