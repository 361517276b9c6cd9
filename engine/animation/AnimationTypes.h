#pragma once

namespace engine {

// Registers the components and assets of this module. Called by Animator::Install, and by tools, which have no world.
void RegisterAnimationTypes();

}  // namespace engine
