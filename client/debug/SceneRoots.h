// Returns the root objects of all loaded scenes, beginning with those that survive scene changes.
#pragma once

#include "client/Common.h"
#include "engine/core/Scene.h"
#include "engine/core/SceneObject.h"

namespace client {

inline std::vector<SceneObject*> SceneRoots() {
    std::vector<SceneObject*> roots = Scenes::persistent().roots();
    for (const auto& scene : Scenes::all()) roots.insert(roots.end(), scene->roots().begin(), scene->roots().end());
    return roots;
}

}  // namespace client
