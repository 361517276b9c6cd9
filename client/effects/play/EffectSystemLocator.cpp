#include "client/effects/play/EffectSystemLocator.h"

#include "client/effects/play/EffectObject.h"
#include "client/frame/ObjectLookup.h"

namespace client {

void EffectSystemLocator::OnEffectLODChanged(int lodIndex, int maxIndex) {
    m_EffectLOD = lodIndex;
    m_MaxEffectLOD = maxIndex;
    onEffectLODChanged.Fire(lodIndex, maxIndex);
}

std::string EffectSystemLocator::GenerateUserID(const IObjectLookupItem& item, const std::string& guid, int index) {
    return fmt::format("{}_{}_{}", item.objectLookupID, guid, index);
}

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
