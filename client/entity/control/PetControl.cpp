#include "client/entity/control/PetControl.h"

#include "client/entity/creature/Creature.h"

namespace client {

void PetControl::StartAI(const std::string& sname) {
    IsStartAIAsGroup = true;
    for (size_t i = 0; i < mBattlePlayerPet.size(); ++i)
        if (auto* pet = mBattlePlayerPet[i] ? dynamic_cast<Creature*>(mBattlePlayerPet[i]->rawObject()) : nullptr)
            pet->StartAI(sname, -1);
        else
            LogWarning("PlayerPet = null StartAI {}", i);
}

}  // namespace client
