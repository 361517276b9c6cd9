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
    static ICreature* playerAvatar() { return _playerAvatar.get(); }
    static void SetPlayerAvatar(ICreature* avatar) {
        _playerAvatar = avatar;
        LocalPlayer::SetTransform(avatar ? avatar->thisTransform() : nullptr);
    }

private:
    static inline Ref<ICreature> _playerAvatar;
};

}  // namespace client
