// The server's clock: whole seconds since 2010, told at each entry into the game and counted on from there. The
// device's clock may be set meanwhile, and its steady one may stand still while it sleeps; both ways of counting are
// offered.
//
//     if (GameUtilityControl::GetCoolDownTime(shop.opensAt) == 0) Open();
//
// Scripts reach it through `LuaHelper`.
#pragma once

#include "client/frame/base/Singleton.h"
#include "client/frame/contracts/IGameStateListener.h"
#include "engine/text/DateTime.h"

namespace client {

class NetPacket;

class GameUtilityControl : public Singleton<GameUtilityControl>, public IGameStateListener {
public:
    // Seconds since it was told; "Date" means by the device's calendar.
    static double GetPassTime();
    static double GetPassDateTime();
    static uint32_t GetServerTimeInSecond() { return ServerTime + uint32_t(GetPassTime()); }
    static uint32_t GetServerDateTimeInSecond() { return ServerTime + uint32_t(GetPassDateTime()); }
    // The time that has passed is added: scripts count on it.
    static uint32_t GetServerDiffTime(uint32_t servertime) { return servertime - ServerTime + uint32_t(GetPassTime()); }
    static uint32_t GetServerDiffDateTime(uint32_t servertime) {
        return servertime - ServerTime + uint32_t(GetPassDateTime());
    }
    // Seconds until then; 0 when it is over.
    static int GetCoolDownTime(uint32_t servertime);
    // The device's own until it is told.
    static DateTime GetServerTime();

    void StartupApplication() override;
    void EnterGameState() override;
    void LeaveGameState() override;

private:
    static void Recv_ServerTime(NetPacket& packet);

    static inline uint32_t ServerTime = 0;
    static inline double ServerRecvTime = 0;                   // real time
    static inline std::optional<DateTime> ServerRecvDateTime;  // UTC; none until it is told
};

}  // namespace client
