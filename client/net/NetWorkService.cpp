#include "client/net/NetWorkService.h"

#include "client/net/NetPoolManager.h"
#include "client/net/NetTCP.h"
#include "engine/core/Time.h"

namespace client {

NetWorkService::~NetWorkService() {
    ReleaseTransport();
}

uint32_t NetWorkService::Connect(const std::string& address, int port) {
    PackSeries = 0;
    ReleaseTransport();
    uint32_t id = ++m_ConnectionID;
    _mTcpService = std::make_shared<NetTCP>(id);
    _mTcpService->SetCallbacks({
        .OnConnected =
            [this](uint32_t) {
                if (s_OnConnected) s_OnConnected(*this);
            },
        .OnCommunicated =
            [this](uint32_t) {
                m_IsCommunicating = true;
                if (s_OnCommunicated) s_OnCommunicated(*this);
            },
        .OnError = [this](const NetErrorEvent& error) { TellAfterLastPacket(error); },
        .OnDisconnect = [this] { m_IsCommunicating = false; },
    });
    _mTcpService->Connect(address, port);
    return id;
}

void NetWorkService::Disconnect() {
    m_IsCommunicating = false;
    ReleaseTransport();
}

void NetWorkService::ReleaseTransport() {
    auto transport = std::exchange(_mTcpService, nullptr);
    if (!transport) return;
    transport->Disconnect();
    transport->SetCallbacks({});
    m_IsCommunicating = false;
    NetPoolManager::Instance().OnDisconnect();
    std::scoped_lock guard(lossLock_);
    loss_.reset();
}

// Reports an error after all received messages have been dispatched, since the last ones often tell the reason for a
// disconnect.
void NetWorkService::TellAfterLastPacket(const NetErrorEvent& error) {
    {
        std::scoped_lock guard(lossLock_);
        loss_ = error;
    }
    if (NetPoolManager::Instance().RecvPacketSize() == 0) TellLoss();
}

void NetWorkService::TellLoss() {
    std::unique_lock guard(lossLock_);
    std::optional<NetErrorEvent> loss = std::exchange(loss_, std::nullopt);
    guard.unlock();
    if (loss && s_OnSocketError) s_OnSocketError(*this, *loss);
}

PacketHolder NetWorkService::CreatePacket(uint8_t sysId, uint8_t msgId) {
    return NetPoolManager::Instance().GetNetPacket(sysId, msgId, ++PackSeries);
}

void NetWorkService::SendPacket(PacketHolder packet) {
    if (FakeLatencyUP > 0)
        mSendQueue.Push(std::move(packet));
    else if (_mTcpService)
        _mTcpService->SendToSrv(std::move(packet));
}

void NetWorkService::AddRecvNetPacket(PacketHolder packet) {
    NetPoolManager::Instance().AddRecvPacket(std::move(packet));
}

void NetWorkService::OnUpdate() {
    if (FakeLatencyUP > 0) SendPacketLantency();
    if (FakeLatencyDown > 0)
        BroadcastPacketLoopLantency();
    else
        BroadcastPacketLoop();
    if (NetPoolManager::Instance().RecvPacketSize() == 0) TellLoss();
    if (auto transport = _mTcpService) transport->Update();
}

void NetWorkService::SendPacketLantency() {
    if (mSendQueue.size() == 0 || Time::time() - LastFakeLatencySended < FakeLatencyUP) return;
    LastFakeLatencySended = Time::time();
    if (_mTcpService) _mTcpService->SendToSrv(mSendQueue.Pop());
}

}  // namespace client
