// Adds and removes buffs on behalf of the server. If the creature isn't in the world yet, its buffs are stored in its
// record.
//
//     buff->buff_handle = BufferControl::GenerateClientBufferHandle();     // for a buff created by this client
#pragma once

#include "client/frame/base/Singleton.h"
#include "client/frame/contracts/IGameStateListener.h"

namespace client {

class NetPacket;

class BufferControl : public Singleton<BufferControl>, public IGameStateListener {
public:
    static constexpr int64_t BUFF_HANDLE_NONE = 0;
    // Which effects CreatureBuffs::SetDisableBuff stops. It always stops the effects of buffs whose ids aren't in
    // s_CullBuffPreservedID. s_CullNoneBuff adds the effects that belong to no buff, s_CullClientBuff those of all
    // buffs that this client has added.
    static inline bool s_CullNoneBuff = false, s_CullClientBuff = false;
    static inline std::unordered_set<int> s_CullBuffPreservedID;

    // Returns a unique negative handle.
    static int64_t GenerateClientBufferHandle() { return --s_clientBuffHandle; }

    // Registers the message handlers and starts BufferModel, which receives the buff rows from scripts.
    void StartupApplication() override;

private:
    static void Recv_AddBuffer(NetPacket& packet);
    static void Recv_DelOneBuffer(NetPacket& packet);
    static void Recv_DelOneTypeBuffer(NetPacket& packet);
    static void Recv_InitData(NetPacket& packet);

    static inline int64_t s_clientBuffHandle = 0;
};

}  // namespace client
