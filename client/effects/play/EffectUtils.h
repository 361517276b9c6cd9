// Effects on models.
#pragma once

#include "client/common/IHardPointFinder.h"
#include "client/effects/play/EffectObject.h"

namespace client {

class EffectUtils {
public:
    // An empty name is the parent itself. Else the finder is asked first, then it may be a path below the parent.
    static Transform* FindHardPoint(const std::string& hpName, Transform& parent, IHardPointFinder* finder);
    // Plays on at a named place until it is stopped. None when it isn't played: no such place, LOD level -1, id 0.
    static EffectObject* LoadEffect(Transform& parent, int effectID, const std::string& hpName, const Vec3& offset,
                                    int rendererLayer, IHardPointFinder* finder,
                                    std::function<void(SceneObject&)> loadCallback, int LODLevel);
};

}  // namespace client
