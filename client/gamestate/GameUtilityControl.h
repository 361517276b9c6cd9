// The server's clock, in whole seconds since 2010. The server sends its time at each entry into the game; the client
// adds the time that has elapsed since. There are two ways to measure that: by the device's date and time, which the
// user may change, and by its steady clock, which may stop while the device sleeps.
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
    // Seconds since the server sent its time. Functions with "Date" in their names measure by the device's date and
    // time.
    static double GetPassTime();
    static double GetPassDateTime();
    static uint32_t GetServerTimeInSecond() { return ServerTime + uint32_t(GetPassTime()); }
    static uint32_t GetServerDateTimeInSecond() { return ServerTime + uint32_t(GetPassDateTime()); }
    // Return the seconds from ServerTime to `servertime`, plus the seconds that have passed since ServerTime. To get
    // the remaining time, these would have to be subtracted, but the scripts rely on the sum.
    static uint32_t GetServerDiffTime(uint32_t servertime) { return servertime - ServerTime + uint32_t(GetPassTime()); }
    static uint32_t GetServerDiffDateTime(uint32_t servertime) {
        return servertime - ServerTime + uint32_t(GetPassDateTime());
    }
    // Seconds until `servertime`; 0 if that has passed.
    static int GetCoolDownTime(uint32_t servertime);
    // Returns the server's time, or the device's own until the server has sent its time.
    static DateTime GetServerTime();

    void StartupApplication() override;
    void EnterGameState() override;
    void LeaveGameState() override;

private:
    static void Recv_ServerTime(NetPacket& packet);

    static inline uint32_t ServerTime = 0;
    static inline double ServerRecvTime = 0;                   // Time::realTime() when ServerTime arrived
    static inline std::optional<DateTime> ServerRecvDateTime;  // UTC; empty until ServerTime has arrived
};

}  // namespace client
