#pragma once

namespace engine {

// Registers the components and assets of this module. Called by Director::Install, and by tools, which have no world.
void RegisterSequencerTypes();

}  // namespace engine
