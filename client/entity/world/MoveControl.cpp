#include "client/entity/world/MoveControl.h"

#include "client/entity/world/EntityManager.h"
#include "client/net/Protocols.h"
#include "engine/math/Numbers.h"

namespace client {

using namespace Protocols;

namespace {

int Centimetres(float metres) {
    return ToInt(metres * EntityDefines::METER_TO_CMETER);
}
Vec3 Metres(int x, int z) {
    return Vec3{float(x), 0, float(z)} * EntityDefines::CMETER_TO_METER;
}
Creature* Find(int64_t handle) {
    return EntityManager::Instance() ? EntityManager::Instance()->FindEntity(handle) : nullptr;
}

}  // namespace

// ---- to the server

void MoveControl::Req_MovePlayer(const Vec3& src, const Vec3& target) {
    if (!dontSendMove)
        Protocol_1::Protocol_1_send(Centimetres(src.x), Centimetres(src.z), 0, Centimetres(target.x),
                                    Centimetres(target.z), 0);
}
void MoveControl::Req_MovePet(int64_t handle, const Vec3& src, const Vec3& target) {
    if (!dontSendMove)
        Protocol_1::Protocol_4_send(handle, Centimetres(src.x), Centimetres(src.z), 0, Centimetres(target.x),
                                    Centimetres(target.z), 0);
}
void MoveControl::Req_MoveEntity(int64_t handle, const Vec3& src, const Vec3& target) {
    if (!dontSendMove)
        Protocol_1::Protocol_255_send(handle, Centimetres(src.x), Centimetres(src.z), 0, Centimetres(target.x),
                                      Centimetres(target.z), 0);
}
void MoveControl::Req_Turn(uint16_t dir) {
    Protocol_1::Protocol_3_send(dir);
}
void MoveControl::Req_EntityWalkQueued(int64_t handle, int actionID, const Vec3& target) {
    const locationStruct place{handle, Centimetres(target.x), Centimetres(target.z)};
    Protocol_1::Protocol_5_send(uint8_t(0), uint16_t(0), std::span(&place, 1));
}

// ---- from the server

void MoveControl::StartupApplication() {
    NetworkManager& network = NetworkManager::Instance();
    network.Register(0, 8, Recv_EntityStopMove);
    network.Register(0, 9, Recv_EntityMove);
    network.Register(0, 1, Recv_PlayerSetPosition);
    network.Register(0, 25, Recv_EntityChangeDir);
}

// The local player knows better where he is, as long as the server's idea is near enough.
void MoveControl::Recv_EntityStopMove(NetPacket& packet) {
    int64_t handle;
    int x, z;
    Protocol_0::Protocol_8_recv(packet, handle, x, z);
    Creature* creature = Find(handle);
    if (!creature) return;
    const Vec3 place = Metres(x, z);
    const float off = creature->Distance2D(place);
    if (creature->IsEntityOf(TYPE_MAIN_PLAYER) &&
        ((off < 0.5f && !creature->IsMoving()) ||
         (off < 1 && creature->IsMovingTo(place, EntityDefines::EPSILON_SQR_LOOSE))))
        return;
    creature->ResetLocationFromServer(place.x, place.z);
}

// Who isn't here yet will start from there.
void MoveControl::Recv_EntityMove(NetPacket& packet) {
    int64_t handle;
    int fromX, fromZ, toX, toZ;
    Protocol_0::Protocol_9_recv(packet, handle, fromX, fromZ, toX, toZ);
    Creature* creature = Find(handle);
    const Vec3 target = Metres(toX, toZ);
    if (!creature) {
        if (auto record = EntityManager::GetAttr(handle)) record->UpdateMovePosition(fromX, fromZ, toX, toZ);
    } else if (fromX != toX || fromZ != toZ) {
        creature->CommandServerWalk(target, 1, false);
    } else if (creature->IsMoving()) {
        creature->ResetLocationFromServer(target.x, target.z);
    }
}

void MoveControl::Recv_PlayerSetPosition(NetPacket& packet) {
    int64_t handle;
    int unused, x, z, alsoUnused;
    Protocol_0::Protocol_1_recv(packet, unused, x, z, alsoUnused, handle);
    Creature* creature = Find(handle);
    if (!creature) return;
    const Vec3 place = Metres(x, z);
    creature->ResetLocationFromServer(place.x, place.z);
    if (!creature->IsEntityOf(TYPE_MAIN_PLAYER)) creature->StartAI("idle", -1);
}

void MoveControl::Recv_EntityChangeDir(NetPacket& packet) {
    int64_t handle;
    uint16_t direction;
    Protocol_0::Protocol_25_recv(packet, handle, direction);
    if (Creature* creature = Find(handle)) creature->ChangeDir(direction, false);
}

}  // namespace client
