// What a creature is asked to wear waits here until it is seen and its turn comes. For each slot the last wish counts.
//
//     creature.loadModule()->AddLoadRequest(LoadModuleFunctionType::loadBodyPart, int(eBodyParts::HP_WING), 30);
#pragma once

#include "client/entity/modules/IEntityModule.h"

namespace client {

enum class LoadModuleFunctionType {
    loadBody = 0,
    loadWeapon = 1,
    loadMount = 2,
    loadLook = 3,         // and which of `eOutfitParts`
    loadBodyPart = 100,   // and which part
    loadFlowObject = 200  // and which kind
};

class LoadModule : public IEntityModule, public EntitySystem::EntityModule::IUpdateEvent {
public:
    explicit LoadModule(Creature& owner) : m_Creature(owner) {}
    EntityModuleType typeID() const override { return EntityModuleType::LoadModule; }
    int executionOrder() const override { return UpdateEventExecutionOrder::loadModule; }
    void OnUpdate() override;
    void OnRecycle() override { m_LoadQueueList.clear(); }

    bool isEveryFrame = false;  // for those whose looks matter most
    // While the player walks, the clothes, weapons and mounts of others come late: the further away somebody is, the
    // later. New looks take time, which he would feel.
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
