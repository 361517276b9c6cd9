#include "client/net/NetworkHelper.h"

#include "client/assets/patch/WWWLoader.h"
#include "client/frame/log/WebRequestLogger.h"
#include "client/net/NetWorkProtocolParser.h"
#include "engine/core/Log.h"
#include "engine/core/Sequence.h"
#include "engine/core/Time.h"
#include "engine/jobs/ThreadPool.h"
#include "engine/net/Network.h"
#include "engine/platform/DeviceInfo.h"

namespace client {

void NetworkHelper::InitNetWorkProtocolParser(const std::string& filename) {
    if (NetWorkProtocolParser::Instance().isBound()) return;
    NetWorkProtocolParser::Instance().Init();
    NetWorkProtocolParser::Instance().Load(filename);
}

std::string NetworkHelper::GetProtocolXMLFileMD5() {
    auto* info = NetWorkProtocolParser::Instance().netWorkProtocolInfo();
    return info ? info->protocolXMLFileMD5 : std::string();
}

uint32_t NetworkHelper::Connect(const std::string& address, int port, int index) {
    return NetworkManager::Instance().Connect(address, port);
}

void NetworkHelper::Disconnect(int which) {
    NetworkManager::Instance().Disconnect();
}

void NetworkHelper::SetOnSocketCommunicateDelegate(NetworkManager::ConnectionDelegate callback) {
    NetworkManager::Instance().onSocketCommunicateDelegate = std::move(callback);
}

void NetworkHelper::SetOnSocketErrorEventDelegate(NetworkManager::ErrorDelegate callback) {
    NetworkManager::Instance().onSocketErrorEventDelegate = std::move(callback);
}

std::shared_ptr<NetPacket> NetworkHelper::GetNetPacket(uint8_t sysID, uint8_t funcID) {
    return NetworkManager::Instance().CreatePacket(sysID, funcID);
}

void NetworkHelper::Send(const NetPacket& packet) {
    NetworkManager::Instance().SendPacket(packet.Copy());
}

void NetworkHelper::SendSelf(const NetPacket& packet) {
    constexpr int firstField = 6;  // position of the first field in a packet, after the series number and the two ids
    NetWorkService* service = NetworkManager::Instance().GetNetWorkService();
    if (!service) return;
    PacketHolder received = packet.Copy();
    received->Seek(SEEK_SET, firstField);
    received->connectionID = service->connectionID();
    service->AddRecvNetPacket(std::move(received));
}

static Sequence RunPing(std::string address, float tick, float timeout, NetworkHelper::PingResult resultCallback) {
    double start = Time::realTime();
    engine::Ping ping(address);
    while (!ping.isDone()) {
        if (tick > 0)
            co_await Seconds(tick);
        else
            co_await NextFrame();
        auto passed = float(Time::realTime() - start);
        if (passed <= timeout || ping.isDone()) continue;
        resultCallback(address, "timeout", passed);
        co_return;
    }
    resultCallback(address, ping.address(), float(ping.milliseconds()));
}

void NetworkHelper::Ping(const std::string& address, float tick, float timeout, PingResult resultCallback) {
    RunSequence(RunPing(address, tick, timeout, std::move(resultCallback)));
}

int NetworkHelper::GetCurrentInternetReachability() {
    return int(DeviceInfo::reachability);
}

void NetworkHelper::SetWWWDownload(bool load) {
    WWWLoader::enableDownload = load;
}

std::string NetworkHelper::GetIPAddress(int typeID) {
    if (typeID == int(AddressFamily::IPv6) && !SupportsIPv6()) return {};
    std::string last;
    for (const NetworkInterface& interface : NetworkInterfaces()) {
        auto matches = [&](const std::string& address) {
            auto family = FamilyOf(address);
            return family && int(*family) == typeID;
        };
        auto first = std::find_if(interface.addresses.begin(), interface.addresses.end(), matches);
        if (first != interface.addresses.end()) last = *first;
    }
    return last;
}

std::optional<std::string> NetworkHelper::GetFirstIPFromDomain(const std::string& domain) {
    std::vector<std::string> addresses = LookUpHost(domain);
    return addresses.empty() ? std::nullopt : std::optional(addresses.front());
}

static Sequence RunLookUp(std::string domain, NetworkHelper::AddressDelegate callback) {
    // These threads are never joined: a lookup can't be cancelled, and would delay the end of the program.
    static auto* threads = new ThreadPool(4);
    auto address = std::make_shared<std::optional<std::string>>();
    const auto job = threads->Start([=](const Job&) { *address = NetworkHelper::GetFirstIPFromDomain(domain); });
    co_await NextFrame();  // Otherwise, a fast answer would arrive within the call.
    co_await job;
    callback(*address);
}

void NetworkHelper::FindFirstIPFromDomain(const std::string& domain, AddressDelegate callback) {
    RunSequence(RunLookUp(domain, std::move(callback)));
}

bool NetworkHelper::IsRecvProtocol(int sysID, int funcID) {
    LogWarning("This function should not be Called in runtime");
    return true;
}

void NetworkHelper::WebRequestLogger_Initialize(const Texts& logTypeFilter, int inputWebRequestTimeout,
                                                int inputSameLogSendMaxCount, TextDelegate onErrorCallback) {
    if (auto* logger = WebRequestLogger::Instance())
        logger->Initialize(logTypeFilter, inputWebRequestTimeout, inputSameLogSendMaxCount, std::move(onErrorCallback));
}

void NetworkHelper::WebRequestLogger_SetOptions(float sendInterval, float errorWait, int retryCount) {
    if (auto* logger = WebRequestLogger::Instance()) logger->SetOptions(sendInterval, errorWait, retryCount);
}

void NetworkHelper::WebRequestLogger_ResetRequest(const std::string& inputBaseURL, bool clearWaitingList) {
    if (auto* logger = WebRequestLogger::Instance()) logger->ResetRequest(inputBaseURL, clearWaitingList);
}

void NetworkHelper::WebRequestLogger_SetPostFields(const Texts& kvDict) {
    if (auto* logger = WebRequestLogger::Instance()) logger->SetPostFields(kvDict);
}

void NetworkHelper::WebRequestLogger_SetServerTime(int serverTime) {
    if (auto* logger = WebRequestLogger::Instance()) logger->SetServerTime(serverTime);
}

}  // namespace client
