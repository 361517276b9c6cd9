#pragma once

namespace engine {

// This room's components and assets by their names, for tools without a world. Animator::Install calls it.
void RegisterAnimationTypes();

}  // namespace engine
