#include "client/entity/looks/HaloModule.h"

#include "client/entity/buffs/CreatureBuffs.h"
#include "client/entity/creature/Creature.h"
#include "client/tables/AttachmentTables.h"
#include "client/tables/SharedTable.h"

namespace client {

void HaloModule::SetModel(int ID) {
    SetHaloID(m_Creature.IsOutfitVisible(outfitParts()) ? ID : 0);
}

// The server may have removed some of the halo's buffs together with others of the same kind. The halo is applied again
// then, even if its id is unchanged.
void HaloModule::SetHaloID(int id) {
    const bool isWhole = std::all_of(m_HaloBuffHandles.begin(), m_HaloBuffHandles.end(), [&](int64_t handle) {
        return CreatureBuffs::GetBuff(m_Creature, handle) != nullptr;
    });
    if (m_HaloID == id && isWhole) return;
    m_HaloID = id;
    for (int64_t handle : std::exchange(m_HaloBuffHandles, {})) m_Creature.buffs().RemoveBuffer(handle, true);
    const SharedList<int> buffs = id ? ReadBuffList(id) : SharedList<int>();
    for (size_t i = 0; i < buffs.size(); ++i) m_HaloBuffHandles.push_back(m_Creature.buffs().AddClientBuff(buffs[i]));
}

template <class Row>
static SharedList<int> AppearanceOf(int id) {
    const Row* row = FindRow<Row>(id);
    return row ? row->appearance : SharedList<int>();
}
SharedList<int> HaloModule::ReadBuffList(int id) const {
    return AppearanceOf<haloconfig>(id);
}
SharedList<int> RuneModule::ReadBuffList(int id) const {
    return AppearanceOf<runeconfig>(id);
}
SharedList<int> ThroneModule::ReadBuffList(int id) const {
    return AppearanceOf<throneconfig>(id);
}

}  // namespace client
