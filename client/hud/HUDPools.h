// Overhead displays and floating texts are pooled copies of templates. The owner of a template registers it once.
//
//     HUDPools::Register(*pool, display.transform(), "Sign");
//     HUDComponent* made = HUDPools::Spawn<HUDComponent>(*pool, display.transform(), canvas.transform());
#pragma once

#include "client/assets/pools/SpawnPool.h"

namespace client {

struct HUDPools {
    // Adds a template to the pool, unless the pool already has it.
    static void Register(SpawnPool& pool, Transform& prefab, const std::string& name);

    // Takes a copy from the pool and makes it the parent's last child. Returns null if the template has no component of
    // type T.
    template <class T>
    static T* Spawn(SpawnPool& pool, Transform& prefab, Transform& parent) {
        SceneObject* made = Spawn(pool, prefab, parent);
        return made ? made->GetComponent<T>() : nullptr;
    }

private:
    static SceneObject* Spawn(SpawnPool& pool, Transform& prefab, Transform& parent);
};

}  // namespace client
