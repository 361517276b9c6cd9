// The light on the figures that windows show.
#pragma once

#include "client/Common.h"
#include "engine/core/SceneObject.h"
#include "engine/render/Light.h"

namespace client {

// LATER: the figures' own scene, which brings the light and shares it out. Until then nobody has one.
struct UIActorScene {
    static inline Ref<SceneObject> lightRoot;

    static bool GetActorLightActiveState() { return lightRoot && lightRoot->activeSelf(); }
    static void SetActorLightActive(bool active, bool force) {
        if (lightRoot) lightRoot->SetActive(active);
    }
    static void UseActorLight(Component& component, bool flag, LightShadows shadow) {}
};

}  // namespace client
