// Controls the pets that fight beside the local player as a group.
#pragma once

#include "client/entity/creature/CreaturePtr.h"
#include "client/frame/base/Singleton.h"
#include "client/frame/contracts/IGameStateListener.h"

namespace client {

class PetControl : public Singleton<PetControl>, public IGameStateListener, public IGameModeListener {
public:
    static inline std::vector<std::shared_ptr<CreaturePtr>> mBattlePlayerPet;
    static inline bool IsStartAIAsGroup = false;

    // Starts the AI of all pets in the group. Logs a warning for each pet that no longer exists.
    static void StartAI(const std::string& sname);

    void LeaveGameState() override { mBattlePlayerPet.clear(); }
    void LeaveMode(IGameMode* newMode) override { IsStartAIAsGroup = false; }
};

}  // namespace client
