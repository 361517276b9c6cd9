// Halo, rune and throne: visual effects that are applied as buffs. The table row of each lists its buffs.
#pragma once

#include "client/entity/looks/eOutfitParts.h"
#include "client/entity/modules/IEntityModule.h"
#include "client/tables/TableRow.h"

namespace client {

class HaloModule : public IEntityModule, public IOnDestroyEvent {
public:
    explicit HaloModule(Creature& owner) : m_Creature(owner) {}
    EntityModuleType typeID() const override { return EntityModuleType::HaloModule; }
    void OnRecycle() override { SetHaloID(0); }
    void OnDestroy() override { m_HaloBuffHandles.clear(); }

    virtual int outfitParts() const { return eOutfitParts::HALO; }
    // Shows the effect with this id; 0 removes it. While the creature hides this part of its outfit, nothing is shown.
    void SetModel(int ID);

protected:
    virtual SharedList<int> ReadBuffList(int id) const;

private:
    void SetHaloID(int id);
    Creature& m_Creature;
    int m_HaloID = 0;
    std::vector<int64_t> m_HaloBuffHandles;
};

class RuneModule : public HaloModule {
public:
    using HaloModule::HaloModule;
    EntityModuleType typeID() const override { return EntityModuleType::RuneModule; }
    int outfitParts() const override { return eOutfitParts::RUNE; }

private:
    SharedList<int> ReadBuffList(int id) const override;
};

class ThroneModule : public HaloModule {
public:
    using HaloModule::HaloModule;
    EntityModuleType typeID() const override { return EntityModuleType::ThroneModule; }
    int outfitParts() const override { return eOutfitParts::THRONE; }

private:
    SharedList<int> ReadBuffList(int id) const override;
};

}  // namespace client
