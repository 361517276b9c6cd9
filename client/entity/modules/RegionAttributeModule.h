// Detects in which region of the map a creature stands and notifies its scripts of each change (eRegionChange).
//
//     if (hero.regionAttributeModule()->IsAreaType(safeArea)) ...
#pragma once

#include "client/entity/modules/IEntityModule.h"

namespace client {

class RegionAttributeModule : public IEntityModule, public EntitySystem::EntityModule::IUpdateEvent {
public:
    explicit RegionAttributeModule(Creature& owner);
    ~RegionAttributeModule() override;
    EntityModuleType typeID() const override { return EntityModuleType::RegionAttributeModule; }
    int executionOrder() const override { return UpdateEventExecutionOrder::regionAttributeModule; }
    void OnUpdate() override { UpdateRegion(); }
    void OnRecycle() override;
    // lets the next update search the region again, after the map's regions have changed
    void LookAnew() { m_LastGridX = m_LastGridZ = -1; }

    void UpdateRegion();
    int GetRegionIdx() const;  // 0 or less: no region
    // Returns whether the creature is in a region of this type. Outside all regions, only type 0 matches.
    bool IsAreaType(int etype) const;

private:
    Creature& m_Creature;
    int m_LastRegionIdx = -1, m_LastGridX = -1, m_LastGridZ = -1;
};

}  // namespace client
