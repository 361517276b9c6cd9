#pragma once

namespace engine {

// This room's components and assets by their names, for tools without a world. Director::Install calls it.
void RegisterSequencerTypes();

}  // namespace engine
