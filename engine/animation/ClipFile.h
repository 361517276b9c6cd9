// The animations of models, as bundles store them: a data asset without bones, followed by the bones with their keys as
// numbers. As text, the keys would take several times the space, and the main thread would have to read them.
//
// Clips that are written by hand are ordinary data assets.
#pragma once

#include "engine/animation/AnimationClip.h"
#include "engine/files/Bytes.h"

namespace engine {

Bytes WriteClip(AnimationClip& clip);

// Adds the kind "clip", for these files.
void AddClipKind();

}  // namespace engine
