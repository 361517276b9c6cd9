// Handles the server's replies to skills used by pets.
#pragma once

#include "client/net/NetPacket.h"

namespace client {

class PetInterface {
public:
    static void StartupApplication();

private:
    static void Recv_PetUseSkill(NetPacket& packet);
    static void Recv_HunShiUseSkill(NetPacket& packet);  // result of a soul pet's skill
    static void Handle_PetUseSkill(int result, int skillID, int cd, int64_t handle);
};

}  // namespace client
