// How pets think and what all of them share.
//
//     const petaiconfig* habits = PetModel::Instance().GetAIConfig(pet.entityID32(), 1);
#pragma once

#include "client/frame/base/Singleton.h"
#include "client/tables/ActorTables.h"
#include "client/tables/EntityTables.h"

namespace client {

class PetModel : public Singleton<PetModel> {
public:
    static void InitConfig();  // reads it now
    // None without the table: then pets neither heal nor teleport.
    const pet_common_config* petCommonConfig() const;
    // Below this share of its health a pet wants to be healed; 0 without the table.
    static float GetAIHealRatio();
    // That of `defaultid` where there is no such row.
    const petaiconfig* GetAIConfig(int id, int defaultid) const;
    // In the table's order, without those that only stand in.
    std::vector<const petaiconfig*> GetPetAIConfigList() const;
};

}  // namespace client
