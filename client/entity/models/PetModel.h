// How the AI of pets behaves, and settings that all pets share.
//
//     const petaiconfig* habits = PetModel::Instance().GetAIConfig(pet.entityID32(), 1);
#pragma once

#include "client/frame/base/Singleton.h"
#include "client/tables/ActorTables.h"
#include "client/tables/EntityTables.h"

namespace client {

class PetModel : public Singleton<PetModel> {
public:
    static void InitConfig();  // loads the table of the pets' AI now instead of at its first use
    // Returns the settings that all pets share, or null if the table is missing: pets then neither heal nor teleport.
    const pet_common_config* petCommonConfig() const;
    // Pets below this fraction of their health want to be healed. 0 if the table is missing.
    static float GetAIHealRatio();
    // Returns the row with this id, or the row `defaultid` if there is none.
    const petaiconfig* GetAIConfig(int id, int defaultid) const;
    // Returns the rows in table order, without the default rows (id below 0).
    std::vector<const petaiconfig*> GetPetAIConfigList() const;
};

}  // namespace client
