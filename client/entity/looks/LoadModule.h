// Queues changes of a creature's appearance until the creature is visible and its turn has come. A new request replaces
// an earlier one for the same slot.
//
//     creature.loadModule()->AddLoadRequest(LoadModuleFunctionType::loadBodyPart, int(eBodyParts::HP_WING), 30);
#pragma once

#include "client/entity/modules/IEntityModule.h"

namespace client {

enum class LoadModuleFunctionType {
    loadBody = 0,
    loadWeapon = 1,
    loadMount = 2,
    loadLook = 3,         // `slot` is one of `eOutfitParts`
    loadBodyPart = 100,   // `slot` is one of `eBodyParts`
    loadFlowObject = 200  // slot: the type of the floating object (FlowObject)
};

class LoadModule : public IEntityModule, public EntitySystem::EntityModule::IUpdateEvent {
public:
    explicit LoadModule(Creature& owner) : m_Creature(owner) {}
    EntityModuleType typeID() const override { return EntityModuleType::LoadModule; }
    int executionOrder() const override { return UpdateEventExecutionOrder::loadModule; }
    void OnUpdate() override;
    void OnRecycle() override { m_LoadQueueList.clear(); }

    bool isEveryFrame = false;  // true: requests aren't delayed (local player and its pets)
    // While the local player walks, the clothes, weapons and mounts of other creatures are loaded later, because
    // loading would make the movement stutter. The delay grows with the creature's distance.
    static void OthersDressLater() { intervalScale = 1; }
    static void OthersDressAtOnce() { intervalScale = 0; }

    void AddLoadRequest(LoadModuleFunctionType type, int slot, int id);
    void RemoveLoadRequest(LoadModuleFunctionType type, int slot = 0);
    static void Execution(Creature& creature, LoadModuleFunctionType type, int slot, int id);

private:
    struct LoadRequest {
        LoadModuleFunctionType type;
        int slot, id;
    };
    bool IsDue();

    static inline float intervalScale = 0;
    Creature& m_Creature;
    std::deque<LoadRequest> m_LoadQueueList;
    float m_TimePassed = 0;
};

}  // namespace client
