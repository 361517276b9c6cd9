/*
 * Adds a position, and on request a rotation, to the virtual PlayEffect: each overload calls the
 * simpler one first and touches `obj` only if that returned true, so implementations must set
 * `obj` whenever they report success.
 */
#include "client/effects/play/IEffectManager.h"

#include "client/effects/play/EffectObject.h"

namespace client {

bool IEffectManager::PlayEffect(EffectObject*& obj, int effectID, int LODLevel, const Vec3& position, int layer,
                                LifeTimeType eventType, Priority priority) {
    if (!PlayEffect(obj, effectID, LODLevel, layer, eventType, priority)) return false;
    obj->transform().SetPosition(position);
    return true;
}
bool IEffectManager::PlayEffect(EffectObject*& obj, int effectID, int LODLevel, const Vec3& position,
                                const Quat& rotation, int layer, LifeTimeType eventType, Priority priority) {
    if (!PlayEffect(obj, effectID, LODLevel, position, layer, eventType, priority)) return false;
    obj->transform().SetRotation(rotation);
    return true;
}

}  // namespace client
