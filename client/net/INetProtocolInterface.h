// What the connection service requires of a transport, and how a transport reports back.
#pragma once

#include "client/net/NetPacket.h"
#include "engine/net/SocketFault.h"

namespace client {

// Kinds of transport failure; the scripts receive their names.
enum class NetRet {
    NS_RET_OK = 0,
    NS_RET_CONNECT_BEGIN_ERROR = 1,
    NS_RET_CONNECT_END_ERROR = 2,
    NS_RET_SEND_BEGIN_ERROR = 3,
    NS_RET_SEND_END_ERROR = 4,
    NS_RET_RECV_BEGIN_ERROR = 5,
    NS_RET_RECV_END_ERROR = 6,
    NS_RET_RECV_REMOTE_CLOSE = 7,
    NS_RET_RECV_BUFFER_FULLED = 8
};
BOOST_DESCRIBE_ENUM(NetRet, NS_RET_OK, NS_RET_CONNECT_BEGIN_ERROR, NS_RET_CONNECT_END_ERROR, NS_RET_SEND_BEGIN_ERROR,
                    NS_RET_SEND_END_ERROR, NS_RET_RECV_BEGIN_ERROR, NS_RET_RECV_END_ERROR, NS_RET_RECV_REMOTE_CLOSE,
                    NS_RET_RECV_BUFFER_FULLED)

// One transport failure, on its way to the main thread.
struct NetErrorEvent {
    NetRet m_errorType = NetRet::NS_RET_OK;
    SocketCode m_errorCode = SocketCode::Success;
    std::string m_errorMsg;
    uint32_t m_connectID = 0;
};

// The transport may call these on any thread, but never two at the same time.
struct NetCallbacks {
    std::function<void(uint32_t connectionID)> OnConnected;
    std::function<void(uint32_t connectionID)> OnCommunicated;
    std::function<void(const NetErrorEvent&)> OnError;
    std::function<void()> OnDisconnect;
};

class INetProtocolInterface {
public:
    virtual ~INetProtocolInterface() = default;

    // Replaces the callbacks. Blocks while one of the old ones runs on another thread; after that, none of them is
    // called any more.
    virtual void SetCallbacks(NetCallbacks callbacks) = 0;
    virtual const std::string& Address() const = 0;
    virtual int Port() const = 0;
    virtual bool Connect(const std::string& address, int port) = 0;
    virtual void Disconnect() = 0;
    // Sends or queues a packet. Returns false if that isn't possible now; the packet is then dropped.
    virtual bool SendToSrv(PacketHolder packet) = 0;
    // Called once per frame: sends the packets that have been queued.
    virtual void Update() = 0;
};

}  // namespace client
