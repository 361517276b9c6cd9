// Casts that the server has decided arrive here and are played, wherever their caster is seen.
#pragma once

#include "client/Common.h"

namespace client {

class NetPacket;

struct SkillControlActionProtocolParser {
    static void Recv_PlayerCastSkillRet(NetPacket& packet);            // of the local player
    static void Recv_EntityCastSkill_ActionResult(NetPacket& packet);  // of anybody
    static void Recv_EntityCastSkill_ActionStart(NetPacket& packet);   // of one that strikes later
};

}  // namespace client
