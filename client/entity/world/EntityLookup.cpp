#include "client/entity/world/EntityLookup.h"

#include "client/effects/play/EffectSystemLocator.h"
#include "client/scene/ground/GridMap.h"

namespace client {

void EntityLookup::AddEntity(int64_t handle, Creature& creature) {
    if (m_Entities.Contains(handle)) RemoveEntity(handle, 0, false);
    m_Entities[handle] = &creature;
    creature.SetEntityWorld(this);
}

Creature* EntityLookup::FindEntity(int64_t handle) const {
    const Ref<Creature>* found = m_Entities.Find(handle);
    return found ? found->get() : nullptr;
}
bool EntityLookup::FindEntity(int64_t handle, Creature*& creature) const {
    return (creature = FindEntity(handle)) != nullptr;
}

void EntityLookup::SaveEffectResoure(int id) {
    if (m_RecordingObjects) m_recordedEffects.insert(id);
}

void EntityLookup::ClearResoure() {
    for (auto& [handle, creature] : m_Entities)
        if (creature) Destroy(creature->sceneObject());
    for (int effect : std::set<int>(m_recordedEffects)) EffectSystemLocator::effectManager->StopEffect(effect);
    m_Entities.Clear();
}

bool EntityLookup::DetectGroundHeight(float x, float z, float& y) {
    return IsRealWorld && GridMap::Instance().DetectGroundHeight(x, z, y);
}

}  // namespace client
