// Lets a creature carry others at named nodes of its model, and be carried itself; see CarriedCreatures.h.
//
//     mule.Hook(srcActionID, rider, dstActionID, "HP_SADDLE");
//     mule.creatureHookerModule()->UnHookAll(0, CarriedCreatures::idle);
#pragma once

#include "client/common/components/TransformHook.h"
#include "client/entity/creature/CarriedCreatures.h"
#include "client/entity/modules/IEntityModule.h"
#include "engine/core/Claimed.h"

namespace client {

class CreatureHookModule : public IEntityModule {
public:
    explicit CreatureHookModule(Creature& owner) : m_Creature(owner) {}
    EntityModuleType typeID() const override { return EntityModuleType::CreatureHookModule; }
    void BeginLife() override { hangsStraight_.End(); }
    void OnRecycle() override { m_Enabled = true; }

    // Makes this creature carry `dst` at the node `HP` of its model. Returns false if there is no model or no such
    // node, or while carrying is disabled.
    bool Hook(int srcActionID, ICreature& dst, const std::string& HP);
    // Makes this creature carry the one with the lookup id `dstID`, by which scripts know it. Each of the two runs an
    // action.
    bool Hook(int srcActionID, int dstID, int dstActionID, const std::string& HP);
    void UnHook(const std::string& HP, int srcActionID, int dstActionID, const ICreature* who = nullptr);
    void UnHookAll(int srcActionID, int dstActionID);

    void EnableHook() { m_Enabled = true; }
    void DisableHook() { m_Enabled = false; }

    // ---- being carried
    void OnHook(TransformHook& hook, const ICreature& carrier);
    void OnUnHook();

private:
    void OnLostTransformHook(int id, int flag);  // called when this creature is no longer carried; notifies its scripts
    void LeaveFormerCarrier(TransformHook& next);

    Creature& m_Creature;
    bool m_Enabled = true;
    Ref<TransformHook> point_;  // the point that carries this creature, or that carried it last
    Claim<bool> hangsStraight_;
};

}  // namespace client
