// Sends the movements of creatures controlled by this client to the server, and carries out the movements that the
// server sends. Positions are transferred as x and z in whole centimetres, without the height.
#pragma once

#include "client/frame/base/Singleton.h"
#include "client/frame/contracts/IGameStateListener.h"
#include "client/net/NetPacket.h"
#include "engine/math/Vec.h"

namespace client {

// A creature that the server moves along a stored path (`CommonConfigModel::GetPath`). Positions and the distance
// already `moved` are in centimetres.
class IPathFollower {
public:
    virtual void RunPath(int ctx, int cty, int stx, int sty, int id, int moved) = 0;

protected:
    ~IPathFollower() = default;
};

class MoveControl : public Singleton<MoveControl>, public IGameStateListener {
public:
    static inline bool dontSendMove = false;

    static void Req_MovePlayer(const Vec3& src, const Vec3& target);
    static void Req_MovePet(int64_t handle, const Vec3& src, const Vec3& target);
    static void Req_MoveEntity(int64_t handle, const Vec3& src, const Vec3& target);
    static void Req_Turn(uint16_t dir);
    static void Req_EntityWalkQueued(int64_t handle, int actionID, const Vec3& target);

    // Registers the message handlers.
    void StartupApplication() override;

private:
    static void Recv_ObjMove(NetPacket& packet);
    static void Recv_EntityStopMove(NetPacket& packet);
    static void Recv_EntityTeleport(NetPacket& packet);
    static void Recv_EntityMove(NetPacket& packet);
    static void Recv_PlayerSetPosition(NetPacket& packet);
    static void Recv_EntityChangeDir(NetPacket& packet);
};

}  // namespace client
