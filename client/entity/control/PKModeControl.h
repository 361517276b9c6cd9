// Whom the local player fights: his mode decides which camp each other player is in, and with him his pets. Scripts may
// take the decision over.
//
//     player.SetCampValue(PKModeControl::MainPlayerChangePkMode(ePKMode(record.pk_mode())));
#pragma once

#include "client/Common.h"
#include "engine/core/Delegate.h"

namespace client {

class Creature;

// Others may come; in them everybody is an enemy.
enum class ePKMode {
    fpPeaceful = 0,
    fpTeam = 1,
    fpGuild = 2,
    fpGoodEvil = 3,
    fpPK = 4,
    fpServer = 5,
    fpStandPoint = 6
};

class PKModeControl {
public:
    static inline bool handlePKModeInPlinth = true;  // other players' camps follow the mode
    // True: the scripts have seen to the others.
    static inline Delegate<bool(int mode)> onMainPlayerPKModeChanged;

    // Answers the player's own camp.
    static int MainPlayerChangePkMode(ePKMode mode);
    static void HandleMainPlayerChangePKModePlinth(ePKMode mode, bool updateCampValue);
    // All other players here, and their pets.
    static void HandleMainPlayerChangePKModePlinth_Impl(ePKMode mode);

    // As the local player sees him; an enemy as long as there is none.
    static int GetCampType(const Creature& tar);
    static int GetCampType_PlayerPKMode(const Creature& src, const Creature& tar);

private:
    static inline ePKMode _mainPlayerPKMode = ePKMode::fpPeaceful;
};

}  // namespace client
