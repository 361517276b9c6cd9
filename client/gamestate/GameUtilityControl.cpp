// The server sends its time once; the client counts on from there.
#include "client/gamestate/GameUtilityControl.h"

#include "client/common/UnixHelper.h"
#include "client/frame/config/CSTRING.h"
#include "client/net/Protocols.h"
#include "client/script/LuaHelper.h"
#include "engine/core/Time.h"

namespace client {

using namespace Protocols;

namespace {

struct ClockForScripts : ServerClock {
    double Now(bool wallClock) override {
        return wallClock ? GameUtilityControl::GetServerDateTimeInSecond()
                         : GameUtilityControl::GetServerTimeInSecond();
    }
    double ToLocal(uint32_t serverTime, bool wallClock) override {
        return wallClock ? GameUtilityControl::GetServerDiffDateTime(serverTime)
                         : GameUtilityControl::GetServerDiffTime(serverTime);
    }
    double SinceMessage(bool wallClock) override {
        return wallClock ? GameUtilityControl::GetPassDateTime() : GameUtilityControl::GetPassTime();
    }
};

}  // namespace

double GameUtilityControl::GetPassTime() {
    return Time::realTime() - ServerRecvTime;
}
double GameUtilityControl::GetPassDateTime() {
    if (!ServerRecvDateTime) return 0;
    // The user may have set the device's date or time back.
    return std::max(0.0, std::chrono::duration<double>(DateTime::UtcNow() - *ServerRecvDateTime).count());
}

int GameUtilityControl::GetCoolDownTime(uint32_t servertime) {
    return std::max(int(servertime - ServerTime - uint32_t(GetPassTime())), 0);
}

DateTime GameUtilityControl::GetServerTime() {
    if (!ServerRecvDateTime) return DateTime::Now();
    return Helpers::UnixHelper::ShortUnixTimeToDateTime(GetServerDateTimeInSecond());
}

void GameUtilityControl::StartupApplication() {
    NetworkManager::Instance().Register(26, 8, Recv_ServerTime);
    LuaHelper::serverClock = std::make_shared<ClockForScripts>();
}

void GameUtilityControl::EnterGameState() {
    if (NetworkManager::Instance().SocketState() == eSocketHelperState::eCommunication) Protocol_26::Protocol_5_send();
}

void GameUtilityControl::LeaveGameState() {
    ServerTime = 0;
    ServerRecvTime = 0;
    ServerRecvDateTime = std::nullopt;
}

void GameUtilityControl::Recv_ServerTime(NetPacket& packet) {
    uint32_t time, unused;
    Protocol_26::Protocol_8_recv(packet, time, unused);
    ServerTime = time;
    ServerRecvTime = Time::realTime();
    ServerRecvDateTime = DateTime::UtcNow();
    LogInfo("{}{}", CSTRING::GET_CN(BuiltInText::ServerTime), GetServerTime().Text());
}

}  // namespace client
