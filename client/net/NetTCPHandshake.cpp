// The handshake, before the first message: both sides send a salt, and the client proves that it has derived the same
// key.
#include "client/net/NetTCP.h"

namespace client {

// Begins the handshake: sends the key text, if there is one, and then the client's salt.
void NetTCP::SetSafe() {
    if (!Advance(NetStatus::NS_CONNECT, NetStatus::NS_ENCRYREQ)) return;
    m_Salt = Utils::ConvertDateTimeInt(std::chrono::system_clock::now());
    Bytes opening = ToBytes(StringKeyForConnection);
    opening.insert(opening.end(), reinterpret_cast<uint8_t*>(&m_Salt), reinterpret_cast<uint8_t*>(&m_Salt + 1));
    if (SendSync_Impl(opening)) Advance(NetStatus::NS_ENCRYREQ, NetStatus::NS_ENCRYACK);
}

// Replies to the server's salt with the key's checksum. The four bytes of the salt may arrive one by one, or together
// with the first frames.
void NetTCP::RecvSalt() {
    std::optional<int32_t> salt = reader_.TakeInt();
    if (!salt) return;
    Encoder.SetSelfSalt(*salt);
    Encoder.SetTargetSalt(m_Salt);
    uint32_t crc = Encoder.GetKeyCRC();
    if (!SendSync_Impl({reinterpret_cast<uint8_t*>(&crc), 4})) return;
    std::scoped_lock guard(m_CallbackLocker);
    if (Advance(NetStatus::NS_ENCRYACK, NetStatus::NS_COMMU) && callbacks_.OnCommunicated)
        callbacks_.OnCommunicated(connectionID);
}

}  // namespace client
