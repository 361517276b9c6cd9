#include "client/entity/models/PetModel.h"

#include "client/tables/SharedTable.h"

namespace client {

void PetModel::InitConfig() {
    FindRow<petaiconfig>(0);
}

const pet_common_config* PetModel::petCommonConfig() const {
    return FindRow<pet_common_config>(0);
}
float PetModel::GetAIHealRatio() {
    const pet_common_config* common = Instance().petCommonConfig();
    return common ? common->heal_hp_rate : 0;
}

const petaiconfig* PetModel::GetAIConfig(int id, int defaultid) const {
    const petaiconfig* row = FindRow<petaiconfig>(id);
    return row ? row : FindRow<petaiconfig>(defaultid);
}

std::vector<const petaiconfig*> PetModel::GetPetAIConfigList() const {
    std::vector<const petaiconfig*> list;
    for (const petaiconfig& row : ReadOnce(TableOf<petaiconfig>(), petaiconfig::URL).GetData())
        if (row.id >= 0) list.push_back(&row);
    return list;
}

}  // namespace client
