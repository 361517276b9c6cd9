// Finds where a message ends in the received bytes. Skips damaged data: bytes without a frame tag and impossible
// lengths.
#include "client/net/FrameReader.h"
#include "client/net/NetPoolManager.h"
#include "client/net/TimesSoFar.h"
#include "engine/core/Log.h"

namespace client {

static constexpr uint8_t tag[] = {NetPacket::TAG_VALUE & 255, NetPacket::TAG_VALUE >> 8};

std::optional<int32_t> FrameReader::TakeInt() {
    if (rest().size() < 4) return {};
    int32_t value = 0;
    std::memcpy(&value, rest().data(), 4);
    start_ += 4;
    return value;
}

PacketHolder FrameReader::Next() {
    while (FindTag() && rest().size() >= NetPacket::HEADER_LENGTH) {
        int32_t length = 0;
        std::memcpy(&length, rest().data() + NetPacket::DATALEN_OFFSET, 4);
        if (length < 2 || length > MAX_PAYLOAD) {
            if (auto times = TimesSoFar(++impossibleLengths_))
                LogError("NetPacket of {} bytes skipped last_sid={} last_pid={} last_size={}{}", length, last_sid,
                         last_pid, last_size, *times);
            start_ += sizeof tag;
            skipping_ = true;
            continue;
        }
        size_t size = size_t(length) + NetPacket::HEADER_LENGTH;
        if (rest().size() < size) break;
        PacketHolder packet = NetPoolManager::Instance().GetNetPacket(int(size));
        packet->UnPacket(rest().first(size));
        start_ += size;
        last_sid = packet->SysId;
        last_pid = packet->MsgId;
        last_size = int(size);
        skipping_ = false;
        return packet;
    }
    MakeRoom();
    return nullptr;
}

// Advances to the next tag. If there is none, only a last byte that may begin a tag is kept.
bool FrameReader::FindTag() {
    ByteView bytes = rest();
    auto found = std::search(bytes.begin(), bytes.end(), std::begin(tag), std::end(tag));
    const bool isFound = found != bytes.end();
    size_t skipped = size_t(found - bytes.begin());
    if (!isFound && !bytes.empty() && bytes.back() == tag[0]) --skipped;
    if (skipped > 0 && !std::exchange(skipping_, true))
        if (auto times = TimesSoFar(++missingTags_))
            LogError(
                "NetPacket no header TAG_VALUE found skip [{}] bytes last_sid={} last_pid={} last_size={} "
                "startIndex={}{}",
                skipped, last_sid, last_pid, last_size, start_, *times);
    start_ += skipped;
    return isFound;
}

void FrameReader::MakeRoom() {
    if (start_ > 0) std::copy(m_RecvBuff.begin() + long(start_), m_RecvBuff.begin() + long(end_), m_RecvBuff.begin());
    end_ -= std::exchange(start_, 0);
    if (end_ < m_RecvBuff.size()) return;
    m_RecvBuff.resize(m_RecvBuff.size() * 2);
    MAX_RECV_BUFF = int(m_RecvBuff.size());
    LogWarning("RecvBuff is full enlarging recv buff to {}", m_RecvBuff.size());
}

}  // namespace client
