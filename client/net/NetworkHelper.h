// The network as the scripts use it. Main thread.
//
//     NetworkHelper.InitNetWorkProtocolParser("config/protocol/protocols.bytes")
//     NetworkHelper.Connect(NetworkHelper.GetFirstIPFromDomain("game.example"), 7000, 0)
#pragma once

#include "client/net/IScriptBridge.h"

namespace client {

class NetworkHelper {
public:
    using PingResult = std::function<void(const std::string& address, const std::string& answer, float time)>;

    // Set by the script host before scripts run.
    static inline IScriptBridge* scripts = nullptr;

    // Once per run; later calls do nothing, also after a failed load.
    static void InitNetWorkProtocolParser(const std::string& filename);
    static std::string GetProtocolXMLFileMD5();

    // Numeric addresses only. Answers the connection's id; the rest comes through the delegates.
    static uint32_t Connect(const std::string& address, int port, int index);
    static void Disconnect(int which);
    static void SetOnSocketCommunicateDelegate(std::function<void(uint32_t id)> callback);
    static void SetOnSocketErrorEventDelegate(
        std::function<void(const std::string& type, const std::string& code, const std::string& error, uint32_t id)>
            callback);

    static PacketHolder GetNetPacket(uint8_t sysID, uint8_t funcID);
    static void Send(PacketHolder packet);
    // Delivers a packet from `GetNetPacket` to this client, as if the server had sent it.
    static void SendSelf(PacketHolder packet);

    // Asks every `tick` seconds. Calls back with the address that answered and the milliseconds it took, or with
    // "timeout" and the seconds that have passed.
    static void Ping(const std::string& address, float tick, float timeout, PingResult resultCallback);

    // 0 for IPv4, 1 for IPv6: the first such address of the last interface that has one, or an empty text.
    static std::string GetIPAddress(int typeID);
    // Blocks for the look-up; nothing when it finds none.
    static std::optional<std::string> GetFirstIPFromDomain(const std::string& domain);

    static bool IsRecvProtocol(int sysID, int funcID);
    // Still called by old scripts.
    static void EnableSendBufferBlocker() {}
    static void FlushSendBufferBlocker() {}

private:
    static inline bool s_LoadOnce = false;
};

}  // namespace client
