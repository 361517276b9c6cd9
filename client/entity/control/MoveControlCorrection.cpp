// Resolves differences between a creature's position on the server and in this client. The server's position is used,
// unless the creature is the local player and the difference is small.
#include "client/entity/commands/MoveCommands.h"
#include "client/entity/control/FindCreature.h"
#include "client/entity/control/MoveControl.h"
#include "client/net/Protocols.h"

namespace client {

using namespace Protocols;

// metres by which a standing creature may be off the server's position without being corrected
static constexpr float near = 0.5f;

static Vec3 Metres(int x, int z) {
    return Vec3{float(x), 0, float(z)} * EntityDefines::CMETER_TO_METER;
}

// Stops the creature at the server's position. The local player stays in place if that position is near enough.
void MoveControl::Recv_EntityStopMove(NetPacket& packet) {
    int64_t handle;
    int x, z;
    Protocol_0::Protocol_8_recv(packet, handle, x, z);
    Creature* creature = FindCreature(handle);
    if (!creature) return;
    const Vec3 place = Metres(x, z);
    const float off = creature->Distance2D(place);
    if (creature->IsEntityOf(TYPE_MAIN_PLAYER) &&
        ((off < near && !creature->IsMoving()) ||
         (off < 1 && creature->IsMovingTo(place, EntityDefines::EPSILON_SQR_LOOSE))))
        return;
    creature->ResetLocationFromServer(place.x, place.z);
}

// Starts or ends a movement reported by the server. Because of the network delay, the creature may be a little ahead of
// the reported position, or behind it: then it walks on from where it is, and stops where the server has it. If it is
// too far away, it is moved there at once. For a creature that isn't in the world yet, only the record is updated.
void MoveControl::Recv_EntityMove(NetPacket& packet) {
    int64_t handle;
    int fromX, fromZ, toX, toZ;
    Protocol_0::Protocol_9_recv(packet, handle, fromX, fromZ, toX, toZ);
    Creature* creature = FindCreature(handle);
    if (!creature) {
        if (auto record = EntityManager::GetAttr(handle)) record->UpdateMovePosition(fromX, fromZ, toX, toZ);
        return;
    }
    const bool stays = fromX == toX && fromZ == toZ, walks = creature->IsMoving() || creature->HasMoveTween();
    const Vec3 place = Metres(fromX, fromZ);
    const bool isFar = creature->Distance2D(place) > (stays && !walks ? near : 3);
    if (isFar || (stays && walks && !AnyCommandMove::EndAt(*creature, place)))
        creature->ResetLocationFromServer(place.x, place.z);
    if (stays) return;
    const Vec3 goal = Metres(toX, toZ);
    creature->CommandServerWalk(goal, 1, false);
    // A creature that is ahead of the reported start slows down. Otherwise it would arrive early and stand for a moment:
    // companions could walk faster than they do, and report a new path several times a second.
    SteppingCommand::SetPace(*creature, creature->MoveSpeed() * creature->Distance2D(goal) / Distance(place, goal));
}

void MoveControl::Recv_PlayerSetPosition(NetPacket& packet) {
    int64_t handle;
    int unused, x, z, alsoUnused;
    Protocol_0::Protocol_1_recv(packet, unused, x, z, alsoUnused, handle);
    Creature* creature = FindCreature(handle);
    if (!creature) return;
    const Vec3 place = Metres(x, z);
    creature->ResetLocationFromServer(place.x, place.z);
    if (!creature->IsEntityOf(TYPE_MAIN_PLAYER)) creature->StartAI("idle", -1);
}

}  // namespace client
