// Combines scenery that never moves into common meshes. That saves state changes between draw calls, and neighbouring
// pieces can be drawn in one call.
//
//     StaticBatching::Combine(mapRoot);              // every mesh renderer on it and below
//
// The pieces keep their renderers and materials and can still be switched on and off, but they only move together with
// the root. The common mesh is a copy: the source meshes may be destroyed immediately.
#pragma once

#include "engine/render/Renderer.h"

namespace engine {

class StaticBatching {
public:
    static void Combine(SceneObject& root);
    static void Combine(std::span<SceneObject* const> objects, SceneObject& root);
};

}  // namespace engine
