// Displays and floating texts are copies out of pools. Their templates are registered once, by whoever has them.
//
//     HUDPools::Register(*pool, sign.transform(), "Sign");
//     HUDComponent* made = HUDPools::Spawn<HUDComponent>(*pool, sign.transform(), canvas.transform());
#pragma once

#include "client/assets/pools/SpawnPool.h"

namespace client {

struct HUDPools {
    // Nothing for a template that the pool has already.
    static void Register(SpawnPool& pool, Transform& prefab, const std::string& name);

    // Told that it is in use, last below its parent. None for a template without such a component.
    template <class T>
    static T* Spawn(SpawnPool& pool, Transform& prefab, Transform& parent) {
        SceneObject* made = Spawn(pool, prefab, parent);
        return made ? made->GetComponent<T>() : nullptr;
    }

private:
    static SceneObject* Spawn(SpawnPool& pool, Transform& prefab, Transform& parent);
};

}  // namespace client
