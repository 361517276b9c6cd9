// Receives casts decided by the server and plays them.
#pragma once

#include "client/Common.h"

namespace client {

class EntityLookup;
class NetPacket;

struct SkillControlActionProtocolParser {
    static void Recv_PlayerCastSkillRet(NetPacket& packet);  // casts of the local player
    // casts of any creature, with the targets that are hit
    static void Recv_EntityCastSkill_ActionResult(NetPacket& packet);
    static void Recv_EntityCastSkill_ActionStart(NetPacket& packet);  // starts of casts; their hits are reported later
    // Plays a cast that no server has sent, for the actors of a cut-scene (MovieActor). Caster and targets are looked
    // up in `entityWorld`; positions are in centimetres. Does nothing if the skill or action is unknown.
    static void Recv_EntityCastSkill_ActionStart(int64_t casterHandle, int skillID, int actionID, int posX, int posY,
                                                 int casterDir, std::vector<int64_t> targetList,
                                                 EntityLookup& entityWorld);
};

}  // namespace client
