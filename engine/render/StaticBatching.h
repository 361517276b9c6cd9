// Scenery that never moves on its own, brought into common meshes: fewer changes between draw calls, and pieces that
// lie beside each other go out in one.
//
//     StaticBatching::Combine(mapRoot);              // every mesh renderer on it and below
//
// The pieces keep their renderers, materials and switches, and move only as one with the root. The common mesh is a
// copy: the source meshes may be destroyed at once.
#pragma once

#include "engine/render/Renderer.h"

namespace engine {

class StaticBatching {
public:
    static void Combine(SceneObject& root);
    static void Combine(std::span<SceneObject* const> objects, SceneObject& root);
};

}  // namespace engine
