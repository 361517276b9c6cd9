#include "client/net/NetTCP.h"

#include "client/net/NetPoolManager.h"
#include "engine/core/Log.h"
#include "engine/net/Network.h"

namespace client {

NetTCP::NetTCP(uint32_t connectionID) : connectionID(connectionID), m_RecvBuff(size_t(MAX_RECV_BUFF)) {}

void NetTCP::SetCallbacks(NetCallbacks callbacks) {
    std::scoped_lock guard(m_CallbackLocker);
    std::swap(callbacks_, callbacks);
}

std::shared_ptr<TcpSocket> NetTCP::CurrentSocket() const {
    std::scoped_lock guard(m_ConnLocker);
    return socket_;
}

bool NetTCP::Status() const {
    auto socket = CurrentSocket();
    return socket && socket->isConnected();
}

// Fails when a disconnect came in between.
bool NetTCP::Advance(NetStatus from, NetStatus to) {
    return m_State.compare_exchange_strong(from, to);
}

bool NetTCP::Connect(const std::string& address, int remotePort) {
    if (Status()) return true;
    address_ = address;
    port_ = remotePort;
    try {
        auto socket = std::make_shared<TcpSocket>(
            address, remotePort, TcpSocket::TimeOuts{.sendMs = s_SEND_TIMEOUT, .receiveMs = s_RECV_TIMEOUT});
        LogInfo("NetTCP.BeginConnect {} {} ({})", address, remotePort,
                FamilyOf(address) == AddressFamily::IPv6 ? "IPv6" : "IPv4");
        {
            std::scoped_lock guard(m_ConnLocker);
            socket_ = socket;
        }
        socket->Connect([self = weak_from_this(), token = socket.get()](const SocketFault& fault) {
            if (auto tcp = self.lock()) tcp->ConnectionCallback(token, fault);
        });
        return true;
    } catch (const std::exception& e) {
        Fail(NetRet::NS_RET_CONNECT_BEGIN_ERROR, SocketCode::SocketError, e.what());
        return false;
    }
}

void NetTCP::Disconnect() {
    m_State = NetStatus::NS_CLOSE;
    std::shared_ptr<TcpSocket> socket;
    {
        std::scoped_lock guard(m_ConnLocker);
        socket.swap(socket_);
    }
    if (socket) socket->Close();
    std::scoped_lock guard(m_CallbackLocker);
    callbacks_.OnConnected = callbacks_.OnCommunicated = nullptr;
    if (auto disconnected = std::exchange(callbacks_.OnDisconnect, nullptr)) disconnected();
}

// The first failure closes and is told; what else fails because of it is not.
void NetTCP::Fail(NetRet kind, SocketCode code, const std::string& message, const char* log) {
    if (m_State.exchange(NetStatus::NS_CLOSE) == NetStatus::NS_CLOSE) return;
    Disconnect();
    if (log) LogWarning("{}{}", log, message);
    std::scoped_lock guard(m_CallbackLocker);
    if (callbacks_.OnError) callbacks_.OnError({kind, code, message, connectionID});
}

void NetTCP::ConnectionCallback(Token token, const SocketFault& fault) {
    if (token != CurrentSocket().get() || !Advance(NetStatus::NS_NONE, NetStatus::NS_CONNECT)) return;
    if (fault) return Fail(NetRet::NS_RET_CONNECT_END_ERROR, fault.code, fault.text);
    {
        std::scoped_lock guard(m_CallbackLocker);
        if (callbacks_.OnConnected) callbacks_.OnConnected(connectionID);
    }
    SetSafe();
    Receive();
}

// Opens the handshake: the client's salt, and before it the key text where there is one.
void NetTCP::SetSafe() {
    if (!Advance(NetStatus::NS_CONNECT, NetStatus::NS_ENCRYREQ)) return;
    m_Salt = Utils::ConvertDateTimeInt(std::chrono::system_clock::now());
    Bytes opening = ToBytes(StringKeyForConnection);
    opening.insert(opening.end(), reinterpret_cast<uint8_t*>(&m_Salt), reinterpret_cast<uint8_t*>(&m_Salt + 1));
    if (SendSync_Impl(opening)) Advance(NetStatus::NS_ENCRYREQ, NetStatus::NS_ENCRYACK);
}

void NetTCP::Receive() {
    if (auto socket = CurrentSocket())
        socket->WhenReadable([self = weak_from_this(), token = socket.get()](const SocketFault& fault) {
            if (auto tcp = self.lock()) tcp->ReceiveBody(token, fault);
        });
}

void NetTCP::ReceiveBody(Token token, SocketFault fault) {
    auto socket = CurrentSocket();
    if (m_State == NetStatus::NS_CLOSE || !socket || token != socket.get()) return;
    size_t count = fault ? 0 : socket->ReadSome(std::span(m_RecvBuff).subspan(m_NextOffset), fault);
    if (fault && fault.code != SocketCode::WouldBlock)
        return Fail(NetRet::NS_RET_RECV_END_ERROR, fault.code, fault.text, "Recv Error:");
    if (!fault && count == 0) return Fail(NetRet::NS_RET_RECV_REMOTE_CLOSE, SocketCode::SocketError, "closed");
    S_DOWNLOADED += int64_t(count);
    ProcessReceived(m_NextOffset + count);
    Receive();
}

void NetTCP::ProcessReceived(size_t size) {
    ByteView received = ByteView(m_RecvBuff).first(size);
    size_t used = 0;
    if (m_State == NetStatus::NS_ENCRYACK) used = RecvSalt(received);
    if (m_State == NetStatus::NS_COMMU) used += ProcessNetMsg(received.subspan(used));
    KeepFrom(used, size);
}

// Answers the server's salt with the key's checksum. Its four bytes may come one by one, or with the first frames.
size_t NetTCP::RecvSalt(ByteView received) {
    if (received.size() < 4) return 0;
    int32_t salt = 0;
    std::memcpy(&salt, received.data(), 4);
    Encoder.SetSelfSalt(salt);
    Encoder.SetTargetSalt(m_Salt);
    uint32_t crc = Encoder.GetKeyCRC();
    if (!SendSync_Impl({reinterpret_cast<uint8_t*>(&crc), 4})) return 4;
    std::scoped_lock guard(m_CallbackLocker);
    if (Advance(NetStatus::NS_ENCRYACK, NetStatus::NS_COMMU) && callbacks_.OnCommunicated)
        callbacks_.OnCommunicated(connectionID);
    return 4;
}

// Queues the whole frames and answers how many bytes are done with.
size_t NetTCP::ProcessNetMsg(ByteView received) {
    static constexpr uint8_t tag[] = {NetPacket::TAG_VALUE & 255, NetPacket::TAG_VALUE >> 8};
    size_t start = 0;
    while (start < received.size() && m_State == NetStatus::NS_COMMU) {
        ByteView rest = received.subspan(start);
        auto found = std::search(rest.begin(), rest.end(), std::begin(tag), std::end(tag));
        if (found == rest.end()) return start + SkipGarbage(rest);
        start += size_t(found - rest.begin());
        rest = received.subspan(start);
        if (rest.size() < NetPacket::HEADER_LENGTH) return start;

        int32_t length = 0;
        std::memcpy(&length, rest.data() + NetPacket::DATALEN_OFFSET, 4);
        if (length < 2 || length > MAX_PAYLOAD) {
            LogError("NetPacket of {} bytes skipped last_sid={} last_pid={} last_size={}", length, last_sid, last_pid,
                     last_size);
            start += 2;
            continue;
        }
        size_t frame = size_t(length) + NetPacket::HEADER_LENGTH;
        if (rest.size() < frame) return start;
        PacketHolder packet = NetPoolManager::Instance().GetNetPacket(int(frame));
        packet->UnPacket(rest.first(frame));
        packet->connectionID = connectionID;
        last_sid = packet->SysId;
        last_pid = packet->MsgId;
        last_size = int(frame);
        skipping_ = false;
        NetPoolManager::Instance().AddRecvPacket(std::move(packet));
        start += frame;
    }
    return start;
}

// Bytes without a tag. The last one may begin the next tag and stays.
size_t NetTCP::SkipGarbage(ByteView garbage) {
    size_t skipped = garbage.back() == (NetPacket::TAG_VALUE & 255) ? garbage.size() - 1 : garbage.size();
    if (skipped > 0 && !std::exchange(skipping_, true))
        LogError("NetPacket no header TAG_VALUE found skip [{}] bytes last_sid={} last_pid={} last_size={}", skipped,
                 last_sid, last_pid, last_size);
    return skipped;
}

void NetTCP::KeepFrom(size_t start, size_t size) {
    if (start > 0) std::copy(m_RecvBuff.begin() + long(start), m_RecvBuff.begin() + long(size), m_RecvBuff.begin());
    m_NextOffset = size - start;
    if (m_NextOffset < m_RecvBuff.size()) return;
    MAX_RECV_BUFF = int(m_RecvBuff.size() * 2);
    m_RecvBuff.resize(size_t(MAX_RECV_BUFF));
    LogWarning("RecvBuff is full enlarging recv buff to {}", m_RecvBuff.size());
}

}  // namespace client
