#include "client/entity/looks/RefreshAllBodyPartsModule.h"

#include "client/entity/creature/Creature.h"
#include "client/entity/settings/EntityConfig.h"

namespace client {

// Returns whether the outfit must be rebuilt after these bits of the attribute `key` have changed. The configuration
// lists the attributes that matter, each with a mask of its relevant bits; 0 stands for all bits. It is looked up each
// time, because a reused object may now be of another kind.
bool RefreshAllBodyPartsModule::CheckDirty(int key, int changedBits) const {
    const std::vector<int>*keys, *masks;
    if (!EntityConfig::GetRefreshAllBodyPartsModuleConfig(m_Creature.entityType(), keys, masks)) return false;
    for (size_t i = 0; i < keys->size(); ++i)
        if ((*keys)[i] == key && ((*masks)[i] == 0 || (changedBits & (*masks)[i]))) return true;
    return false;
}
void RefreshAllBodyPartsModule::OnIntAttrChange(int key, int newValue, int oldValue) {
    if (newValue != oldValue && CheckDirty(key, newValue ^ oldValue)) SetDirty();
}
void RefreshAllBodyPartsModule::SetDirty() {
    m_DirtyFlag |= !m_Creature.waitingForFirstFrustumCulling();
}
void RefreshAllBodyPartsModule::OnLateUpdate() {
    if (std::exchange(m_DirtyFlag, false)) m_Creature.OnBodyPartsDirty();
}

}  // namespace client
