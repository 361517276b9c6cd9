// Casts that the server has decided arrive here and are played, wherever their caster is seen.
#pragma once

#include "client/Common.h"

namespace client {

class EntityLookup;
class NetPacket;

struct SkillControlActionProtocolParser {
    static void Recv_PlayerCastSkillRet(NetPacket& packet);            // of the local player
    static void Recv_EntityCastSkill_ActionResult(NetPacket& packet);  // of anybody
    static void Recv_EntityCastSkill_ActionStart(NetPacket& packet);   // of one that strikes later
    // The same without a server, for stages: everybody is looked up in their own world. Places are centimetres. Unknown
    // rows do nothing.
    static void Recv_EntityCastSkill_ActionStart(int64_t casterHandle, int skillID, int actionID, int posX, int posY,
                                                 int casterDir, std::vector<int64_t> targetList,
                                                 EntityLookup& entityWorld);
};

}  // namespace client
