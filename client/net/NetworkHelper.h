// The network as the scripts see it. Main thread.
//
//     NetworkHelper.InitNetWorkProtocolParser("config/protocol/protocols.bytes")
//     NetworkHelper.FindFirstIPFromDomain("game.example", function(address)
//         if address then NetworkHelper.Connect(address, 7000, 0) end
//     end)
#pragma once

#include "client/net/NetworkManager.h"

namespace client {

class NetworkHelper {
public:
    using PingResult = Delegate<void(const std::string& address, const std::string& answer, float time)>;
    using TextDelegate = Delegate<void(const std::string&)>;
    using AddressDelegate = Delegate<void(const std::optional<std::string>&)>;
    using Texts = std::vector<std::string>;

    // Loads the protocol description. Only the first call has an effect, even if it fails.
    static void InitNetWorkProtocolParser(const std::string& filename);
    static std::string GetProtocolXMLFileMD5();

    // Connects to a numeric address; domain names aren't accepted. Returns the connection's id; success and failure are
    // reported through the delegates.
    static uint32_t Connect(const std::string& address, int port, int index);
    static void Disconnect(int which);
    static void SetOnSocketCommunicateDelegate(NetworkManager::ConnectionDelegate callback);
    static void SetOnSocketErrorEventDelegate(NetworkManager::ErrorDelegate callback);

    // Creates a packet that the script fills and sends. The script may keep it and send it again; each call of Send
    // sends the present content.
    static std::shared_ptr<NetPacket> GetNetPacket(uint8_t sysID, uint8_t funcID);
    static void Send(const NetPacket& packet);
    // Delivers a packet from `GetNetPacket` to this client, as if the server had sent it.
    static void SendSelf(const NetPacket& packet);

    // Sends one ping and checks for its reply every `tick` seconds. Calls back with the address that replied and the
    // time in milliseconds, or with "timeout" and the seconds that have passed.
    static void Ping(const std::string& address, float tick, float timeout, PingResult resultCallback);
    static int GetCurrentInternetReachability();  // 0: no network, 1: mobile network, 2: local network
    static void SetWWWDownload(bool load);

    // `typeID` is 0 for IPv4, 1 for IPv6. Returns the first such address of the last interface that has one, or an
    // empty text.
    static std::string GetIPAddress(int typeID);
    // Returns the first address of a domain, or nullopt if the DNS lookup fails. Blocks during the lookup.
    static std::optional<std::string> GetFirstIPFromDomain(const std::string& domain);
    // Passes the same result to `callback`, in a later frame. The game goes on in the meantime.
    static void FindFirstIPFromDomain(const std::string& domain, AddressDelegate callback);

    static bool IsRecvProtocol(int sysID, int funcID);
    // Without effect; old scripts still call them.
    static void EnableSendBufferBlocker() {}
    static void FlushSendBufferBlocker() {}

    // Forwarded to the WebRequestLogger, if there is one.
    static void WebRequestLogger_Initialize(const Texts& logTypeFilter, int inputWebRequestTimeout,
                                            int inputSameLogSendMaxCount, TextDelegate onErrorCallback);
    static void WebRequestLogger_SetOptions(float sendInterval, float errorWait, int retryCount);
    static void WebRequestLogger_ResetRequest(const std::string& inputBaseURL, bool clearWaitingList);
    static void WebRequestLogger_SetPostFields(const Texts& kvDict);
    static void WebRequestLogger_SetServerTime(int serverTime);

    BOOST_DESCRIBE_CLASS(NetworkHelper, (),
                         (InitNetWorkProtocolParser, GetProtocolXMLFileMD5, Connect, Disconnect,
                          SetOnSocketCommunicateDelegate, SetOnSocketErrorEventDelegate, GetNetPacket, Send, SendSelf,
                          Ping, GetCurrentInternetReachability, SetWWWDownload, GetIPAddress, GetFirstIPFromDomain,
                          FindFirstIPFromDomain, IsRecvProtocol, EnableSendBufferBlocker, FlushSendBufferBlocker,
                          WebRequestLogger_Initialize, WebRequestLogger_SetOptions, WebRequestLogger_ResetRequest,
                          WebRequestLogger_SetPostFields, WebRequestLogger_SetServerTime),
                         (), ())
};

}  // namespace client
