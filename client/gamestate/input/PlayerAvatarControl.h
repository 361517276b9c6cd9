// The way to the local player's creature.
//
//     if (ICreature* player = PlayerAvatarControl::playerAvatar()) ...
#pragma once

#include "client/entity/creature/ICreature.h"
#include "client/frame/contracts/LocalPlayer.h"

namespace client {

class PlayerAvatarControl {
public:
    // None until the player has entered the world, and after leaving it.
    static ICreature* playerAvatar() { return LocalPlayer::creature(); }
    static bool IsJoyMove() { return m_IsJoyMove; }  // the stick leads him
    static void SetIsJoyMove(bool value) { m_IsJoyMove = value; }
    static void SetPlayerAvatar(ICreature* avatar) {
        LocalPlayer::SetCreature(avatar);
        LocalPlayer::SetTransform(avatar ? avatar->thisTransform() : nullptr);
    }

private:
    static inline bool m_IsJoyMove = false;
};

}  // namespace client
