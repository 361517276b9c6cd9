// Lets a creature carry others; see CarriedCreatures.h.
#pragma once

#include "client/entity/creature/CarriedCreatures.h"
#include "client/entity/creature/Creature.h"
#include "client/entity/modules/IEntityModule.h"

namespace client {

class CreatureHookModule : public IEntityModule {
public:
    explicit CreatureHookModule(Creature& owner) : m_Creature(owner) {}
    EntityModuleType typeID() const override { return EntityModuleType::CreatureHookModule; }
    void OnRecycle() override { m_Enabled = true; }

    // False without a model or such a point, and while disabled.
    bool Hook(int srcActionID, ICreature& dst, const std::string& HP) {
        return m_Creature.hasActor() && m_Enabled && CarriedCreatures::Hook(m_Creature, srcActionID, dst, HP);
    }
    void UnHook(const std::string& HP, int srcActionID, int dstActionID, const ICreature* who = nullptr) {
        CarriedCreatures::UnHook(m_Creature, HP, srcActionID, dstActionID, who);
    }
    void UnHookAll(int srcActionID, int dstActionID) {
        CarriedCreatures::UnHookAll(m_Creature, srcActionID, dstActionID);
    }

    void EnableHook() { m_Enabled = true; }
    void DisableHook() { m_Enabled = false; }

private:
    Creature& m_Creature;
    bool m_Enabled = true;
};

}  // namespace client
