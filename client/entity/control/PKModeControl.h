// Derives the camps of other players and their pets from the local player's PK mode. Scripts can take over this
// decision.
//
//     player.SetCampValue(PKModeControl::MainPlayerChangePkMode(ePKMode(record.pk_mode())));
#pragma once

#include "client/Common.h"
#include "engine/core/Delegate.h"

namespace client {

class Creature;

// Decides which other players are the local player's enemies. For values that aren't listed here, all other players
// are.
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
    static inline bool handlePKModeInPlinth = true;  // whether other players' camps follow the PK mode
    // Called when the mode changes. Returns true if the scripts have updated the camps themselves.
    static inline Delegate<bool(int mode)> onMainPlayerPKModeChanged;

    // Applies the local player's new PK mode to the camps of all other players. Returns the local player's camp.
    static int MainPlayerChangePkMode(ePKMode mode);
    static void HandleMainPlayerChangePKModePlinth(ePKMode mode, bool updateCampValue);
    // Updates the camps of all other players in the world and of their pets.
    static void HandleMainPlayerChangePKModePlinth_Impl(ePKMode mode);

    // Gives the pets of another player the camp of their owner, who has just come or has changed his camp.
    static void RefreshPets(const Creature& owner);

    // Returns the camp to which `tar` belongs from the local player's point of view; the enemy camp if there is no
    // local player.
    static int GetCampType(const Creature& tar);
    static int GetCampType_PlayerPKMode(const Creature& src, const Creature& tar);

private:
    static inline ePKMode _mainPlayerPKMode = ePKMode::fpPeaceful;
};

}  // namespace client
