#include "client/entity/looks/RefreshAllBodyPartsModule.h"

#include "client/entity/creature/Creature.h"
#include "client/entity/settings/EntityConfig.h"

namespace client {

RefreshAllBodyPartsModule::RefreshAllBodyPartsModule(Creature& owner) : m_Creature(owner) {
    EntityConfig::GetRefreshAllBodyPartsModuleConfig(owner.entityType(), m_BitAttrKeys, m_BitCheckValue);
}

// A mask of 0 stands for all bits.
bool RefreshAllBodyPartsModule::CheckDirty(int key, int changedBits) const {
    if (!m_BitAttrKeys || !m_BitCheckValue) return false;
    for (size_t i = 0; i < m_BitAttrKeys->size() && i < m_BitCheckValue->size(); ++i)
        if ((*m_BitAttrKeys)[i] == key && ((*m_BitCheckValue)[i] == 0 || (changedBits & (*m_BitCheckValue)[i])))
            return true;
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
