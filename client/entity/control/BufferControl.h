// Buffs that the server puts on creatures and takes off. Who isn't here yet comes with them: they wait in his record.
//
//     buff->buff_handle = BufferControl::GenerateClientBufferHandle();     // for one that this client makes itself
#pragma once

#include "client/frame/base/Singleton.h"
#include "client/frame/contracts/IGameStateListener.h"

namespace client {

class NetPacket;

class BufferControl : public Singleton<BufferControl>, public IGameStateListener {
public:
    static constexpr int64_t BUFF_HANDLE_NONE = 0;
    // What goes, too, when a creature stops showing its buffs: effects without a buff, those of the client's own buffs;
    // and which buffs keep theirs.
    static inline bool s_CullNoneBuff = false, s_CullClientBuff = false;
    static inline std::unordered_set<int> s_CullBuffPreservedID;

    // Negative, and never the same twice.
    static int64_t GenerateClientBufferHandle() { return --s_clientBuffHandle; }

    // Hears the server from here on, and takes the scripts' rows.
    void StartupApplication() override;

private:
    static void Recv_AddBuffer(NetPacket& packet);
    static void Recv_DelOneBuffer(NetPacket& packet);
    static void Recv_DelOneTypeBuffer(NetPacket& packet);
    static void Recv_InitData(NetPacket& packet);

    static inline int64_t s_clientBuffHandle = 0;
};

}  // namespace client
