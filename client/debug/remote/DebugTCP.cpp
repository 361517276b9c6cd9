#include "client/debug/remote/DebugTCP.h"

#include "engine/core/Log.h"

namespace client::DebugUtils {

static size_t SizeOf(const Packet& packet) {
    return sizeof packet + packet.byteDataLength() + packet.stringData().size();
}

DebugTCP::~DebugTCP() {
    Close();
}

std::shared_ptr<TcpSocket> DebugTCP::CurrentSocket() const {
    std::scoped_lock guard(_mConnLocker);
    return socket_;
}

bool DebugTCP::Status() const {
    auto socket = CurrentSocket();
    return socket && socket->isConnected();
}

bool DebugTCP::Connect(const std::string& address, int remotePort) {
    if (Status()) return true;
    Close();
    // no callback may add data to `packetReader` while it is cleared for the new connection
    std::scoped_lock guard(callbackLock);
    Address = address;
    Port = remotePort;
    ++connectionID;
    packetReader.Clear();
    Clear();
    std::shared_ptr<TcpSocket> socket;
    try {
        socket = std::make_shared<TcpSocket>(
            address, remotePort, TcpSocket::TimeOuts{.sendMs = s_SEND_TIMEOUT, .receiveMs = s_RECV_TIMEOUT});
    } catch (const std::exception& e) {
        Fail(nullptr, NetRet::NS_RET_CONNECT_BEGIN_ERROR, SocketCode::SocketError, e.what());
        return false;
    }
    {
        std::scoped_lock change(_mConnLocker);
        socket_ = socket;
    }
    socket->Connect([self = weak_from_this(), token = socket.get()](const SocketFault& fault) {
        if (auto tcp = self.lock()) tcp->OnConnect(token, fault);
    });
    return true;
}

void DebugTCP::OnConnect(Token token, const SocketFault& fault) {
    std::scoped_lock guard(callbackLock);  // prevents Connect() from starting another connection meanwhile
    NetStatus none = NetStatus::NS_NONE;
    if (token != CurrentSocket().get() || !_mState.compare_exchange_strong(none, NetStatus::NS_CONNECT)) return;
    if (fault) return Fail(token, NetRet::NS_RET_CONNECT_END_ERROR, fault.code, fault.text);
    if (OnConnectedCallback) OnConnectedCallback(connectionID);
    Receive();
}

void DebugTCP::Receive() {
    if (auto socket = CurrentSocket())
        socket->WhenReadable([self = weak_from_this(), token = socket.get()](const SocketFault& fault) {
            if (auto tcp = self.lock()) tcp->OnReceive(token, fault);
        });
}

void DebugTCP::OnReceive(Token token, SocketFault fault) {
    auto socket = CurrentSocket();
    if (!socket || token != socket.get() || _mState != NetStatus::NS_CONNECT) return;
    const size_t count = fault ? 0 : socket->ReadSome(_mRecvBuff, fault);
    if (fault && fault.code != SocketCode::WouldBlock)
        return Fail(token, NetRet::NS_RET_RECV_END_ERROR, fault.code, fault.text, "Recv Error:");
    if (!fault && count == 0) return Fail(token, NetRet::NS_RET_RECV_REMOTE_CLOSE, SocketCode::SocketError, "closed");
    std::scoped_lock guard(callbackLock);
    if (token != CurrentSocket().get()) return;
    packetReader.Read(ByteView(_mRecvBuff).first(count), [this](PacketHolder packet) { Enqueue(std::move(packet)); });
    S_DOWNLOADED += int64_t(count);
    if (!RestIfFull()) Receive();
}

bool DebugTCP::RestIfFull() {
    std::scoped_lock guard(queueLock_);
    return rests_ = waiting_ > maxWaiting;
}

void DebugTCP::Enqueue(PacketHolder packet) {
    std::scoped_lock guard(queueLock_);
    waiting_ += SizeOf(*packet);
    m_MessageQueue.push_back(std::move(packet));
}

PacketHolder DebugTCP::GetMessage() {
    std::unique_lock guard(queueLock_);
    if (m_MessageQueue.empty()) return nullptr;
    PacketHolder packet = std::move(m_MessageQueue.front());
    m_MessageQueue.pop_front();
    waiting_ -= SizeOf(*packet);
    const bool goesOn = rests_ && waiting_ <= maxWaiting;
    if (goesOn) rests_ = false;
    guard.unlock();
    if (goesOn) Receive();
    return packet;
}

void DebugTCP::Clear() {
    std::scoped_lock guard(queueLock_);
    m_MessageQueue.clear();
    waiting_ = 0;
    rests_ = false;
}

void DebugTCP::Send(std::string_view message) {
    packetWritter.Write(message);
    auto socket = CurrentSocket();
    if (!socket || !socket->isConnected()) return;
    if (const SocketFault fault = socket->Send(packetWritter.buffer()))
        Fail(socket.get(), NetRet::NS_RET_SEND_BEGIN_ERROR, SocketCode::Success, fault.text, "Send Error:");
    else
        S_UPLOADED += int64_t(packetWritter.dataSize());
}

void DebugTCP::Close() {
    std::shared_ptr<TcpSocket> socket;
    {
        std::scoped_lock guard(_mConnLocker);
        socket.swap(socket_);
    }
    if (socket) socket->Close();
}

void DebugTCP::Disconnect(bool reset) {
    _mState = NetStatus::NS_CLOSE;
    Close();
    std::scoped_lock guard(callbackLock);
    OnConnectedCallback = nullptr;
    if (auto disconnected = std::exchange(OnDisconnectCallback, nullptr)) disconnected();
    if (reset) _mState = NetStatus::NS_NONE;
}

// Reports a failure of the connection, unless an earlier one has been reported.
void DebugTCP::Fail(Token token, NetRet kind, SocketCode code, const std::string& message, const char* log) {
    std::scoped_lock guard(callbackLock);
    if (token && token != CurrentSocket().get()) return;
    Disconnect(false);
    if (log) LogWarning("{}{}", log, message);
    if (OnErrorCallback) OnErrorCallback({kind, code, message, connectionID});
}

}  // namespace client::DebugUtils
