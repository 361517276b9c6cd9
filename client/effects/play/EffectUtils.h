// Effects on models: at a named place, or following it.
#pragma once

#include "client/common/IHardPointFinder.h"
#include "client/effects/play/EffectObject.h"

namespace client {

struct EffectUtils {
    // False when there is no such place, or when nothing is played; then nothing was made either.
    static bool LoadEffect(Transform& parent, EffectObject*& effect, int effectID, const std::string& hardPointName,
                           const Vec3& offset, int layer, IHardPointFinder* finder,
                           std::function<void(SceneObject&)> onLoaded, int LODLevel);
    static bool FindHardPoint(Transform*& node, const std::string& hardPointName, Transform& parent,
                              IHardPointFinder* finder);
    // Where it is now; it doesn't come along.
    static void AttachEffectPositionOnly(EffectObjectBase& effect, const Vec3& offset, const std::string& hardPointName,
                                         Transform& parent, IHardPointFinder* finder);
    // Follows, by a named ballistics entry or plainly.
    static void AttachEffectFollowParent(EffectObjectBase& effect, const std::string& ballisticsName,
                                         int ballisticsIndex, Transform& parent,
                                         const std::shared_ptr<IGameEntityPtr>& entity);
};

}  // namespace client
