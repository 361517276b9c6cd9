#include "client/entity/control/MoveControl.h"

#include "client/entity/control/FindCreature.h"
#include "client/entity/subsystems/EntityTeleportSubSystem.h"
#include "client/net/Protocols.h"

namespace client {

using namespace Protocols;

namespace {

struct WirePlace {
    int x = 0, z = 0;  // centimetres
};

// Converts a position to whole centimetres. Returns an empty value if it doesn't fit into a message.
std::optional<WirePlace> ToWire(const Vec3& metres) {
    const float x = metres.x * EntityDefines::METER_TO_CMETER, z = metres.z * EntityDefines::METER_TO_CMETER;
    constexpr float limit = 2147483648.0f;
    if (!(std::abs(x) < limit && std::abs(z) < limit)) return std::nullopt;
    return WirePlace{int(x), int(z)};
}

template <class Codec, class... Handle>
void SendMove(const Codec& codec, const Vec3& src, const Vec3& target, Handle... handle) {
    if (MoveControl::dontSendMove) return;
    const std::optional<WirePlace> from = ToWire(src), to = ToWire(target);
    if (from && to) codec(handle..., from->x, from->z, 0, to->x, to->z, 0);
}

}  // namespace

// ---- movements sent to the server

void MoveControl::Req_MovePlayer(const Vec3& src, const Vec3& target) {
    SendMove(Protocol_1::Protocol_1_send, src, target);
}
void MoveControl::Req_MovePet(int64_t handle, const Vec3& src, const Vec3& target) {
    SendMove(Protocol_1::Protocol_4_send, src, target, handle);
}
void MoveControl::Req_MoveEntity(int64_t handle, const Vec3& src, const Vec3& target) {
    SendMove(Protocol_1::Protocol_255_send, src, target, handle);
}
void MoveControl::Req_Turn(uint16_t dir) {
    Protocol_1::Protocol_3_send(dir);
}
void MoveControl::Req_EntityWalkQueued(int64_t handle, int actionID, const Vec3& target) {
    const std::optional<WirePlace> to = ToWire(target);
    if (!to) return;
    const locationStruct place{handle, to->x, to->z};
    Protocol_1::Protocol_5_send(uint8_t(0), uint16_t(0), std::span(&place, 1));
}

// ---- movements received from the server

void MoveControl::StartupApplication() {
    NetworkManager& network = NetworkManager::Instance();
    network.Register(1, 1, Recv_ObjMove);
    network.Register(0, 8, Recv_EntityStopMove);
    network.Register(0, 27, Recv_EntityTeleport);
    network.Register(0, 9, Recv_EntityMove);
    network.Register(0, 1, Recv_PlayerSetPosition);
    network.Register(0, 25, Recv_EntityChangeDir);
}

void MoveControl::Recv_ObjMove(NetPacket& packet) {
    int64_t handle;
    int ctx, cty, stx, sty, path, moved;
    Protocol_1::Protocol_1_recv(packet, handle, ctx, cty, stx, sty, path, moved);
    if (auto* follower = dynamic_cast<IPathFollower*>(FindCreature(handle)))
        follower->RunPath(ctx, cty, stx, sty, path, moved);
}

void MoveControl::Recv_EntityTeleport(NetPacket& packet) {
    int64_t handle;
    EntityTeleportSubSystem::Teleport teleport;
    Protocol_0::Protocol_27_recv(packet, handle, teleport.actionID, teleport.x, teleport.z, teleport.endDir,
                                 teleport.type);
    if (EntityManager* world = EntityManager::Instance())
        world->SubSystem<EntityTeleportSubSystem>()->HandleEntityTeleport(handle, teleport);
}

void MoveControl::Recv_EntityChangeDir(NetPacket& packet) {
    int64_t handle;
    uint16_t direction;
    Protocol_0::Protocol_25_recv(packet, handle, direction);
    if (Creature* creature = FindCreature(handle)) creature->ChangeDir(direction, false);
}

}  // namespace client
