// Plays effects on models: at an attachment point, or following the model.
#pragma once

#include "client/common/IHardPointFinder.h"
#include "client/effects/play/EffectObject.h"

namespace client {

struct EffectUtils {
    // Plays an effect at an attachment point of a model. If the point doesn't exist or the effect can't be played,
    // returns false and sets `effect` to null.
    static bool LoadEffect(Transform& parent, EffectObject*& effect, int effectID, const std::string& hardPointName,
                           const Vec3& offset, int layer, IHardPointFinder* finder,
                           std::function<void(SceneObject&)> onLoaded, int LODLevel);
    static bool FindHardPoint(Transform*& node, const std::string& hardPointName, Transform& parent,
                              IHardPointFinder* finder);
    // Moves the effect to the attachment point's current position; it doesn't follow.
    static void AttachEffectPositionOnly(EffectObjectBase& effect, const Vec3& offset, const std::string& hardPointName,
                                         Transform& parent, IHardPointFinder* finder);
    // Makes the effect follow `entity`, on the path of the ballistics configuration `ballisticsName` if that exists.
    static void AttachEffectFollowParent(EffectObjectBase& effect, const std::string& ballisticsName,
                                         int ballisticsIndex, Transform& parent,
                                         const std::shared_ptr<IGameEntityPtr>& entity);
};

}  // namespace client
