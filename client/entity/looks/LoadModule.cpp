/*
 * Keeps wanted changes of a creature's look in a list until they may be carried out.
 * AddLoadRequest and RemoveLoadRequest edit the list, OnUpdate empties it in one go as soon as
 * IsDue agrees, and Execution passes an entry on to the creature or its mount.
 */
#include "client/entity/looks/LoadModule.h"

#include "client/entity/creature/Creature.h"
#include "client/entity/looks/MountModule.h"

namespace client {

// ---- requests

void LoadModule::AddLoadRequest(LoadModuleFunctionType type, int slot, int id) {
    for (LoadRequest& each : m_LoadQueueList)
        if (each.type == type && each.slot == slot) {
            // The entry keeps its place: body 5, weapon 7, body 9 runs as body 9, then weapon 7.
            each.id = id;
            return;
        }
    m_LoadQueueList.push_back({type, slot, id});
}
void LoadModule::RemoveLoadRequest(LoadModuleFunctionType type, int slot) {
    std::erase_if(m_LoadQueueList, [=](const LoadRequest& each) { return each.type == type && each.slot == slot; });
}

// ---- executing the requests

bool LoadModule::IsDue() {
    if (isEveryFrame) return true;
    const EntityLODSettingData* level = m_Creature.lodSetting();
    m_TimePassed += m_Creature.localDeltaTime();
    // With scale 1, an interval of 0.5 and frames of 0.2, the sums 0.2 and 0.4 wait and 0.6
    // passes. With scale 0, the first frame that takes any time passes.
    if (intervalScale * (level ? level->loadModuleUpdateInterval : 0) >= m_TimePassed) return false;
    m_TimePassed = 0;
    return true;
}

void LoadModule::OnUpdate() {
    if (m_LoadQueueList.empty() || !m_Creature.IsVisible() || !IsDue()) return;
    while (!m_LoadQueueList.empty()) {
        // Copied because pop_front destroys the entry.
        const LoadRequest next = m_LoadQueueList.front();
        m_LoadQueueList.pop_front();
        Execution(m_Creature, next.type, next.slot, next.id);
    }
}

void LoadModule::Execution(Creature& creature, LoadModuleFunctionType type, int slot, int id) {
    using enum LoadModuleFunctionType;
    switch (type) {
        case loadBody:
            return creature.ChangeBodyInternal(id);
        case loadWeapon:
            return creature.ChangeWeaponInternal(id);
        case loadMount:
            return creature.mount().MountInternal(id);
        case loadLook:
            return creature.ChangeLookInternal(eOutfitParts::Part(slot), id);
        case loadBodyPart:
            return creature.ChangeBodyPartInternal(eBodyParts(slot), id);
        case loadFlowObject:
            return creature.ChangeFlowObjectInternal(slot, id);
    }
}

}  // namespace client
