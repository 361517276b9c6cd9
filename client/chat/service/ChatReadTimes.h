// Up to which time each channel was read, and when it was last written to: a channel whose newest message nobody has
// seen gets a red dot. Times are those of the messages, on the server's clock. The read times are kept in a file of the
// player; it follows a change after 3 s.
//
//     chat.UpdateChannelReadTime(1, message.sendTime);
//     if (chat.IsNewMessageOnChannel(1)) ShowDot(1);
#pragma once

#include "client/Common.h"
#include "engine/files/Bytes.h"

namespace client {

class ChatReadTimes {
public:
    using Times = std::map<int, uint32_t>;  // by channel

    void UpdateChannelMessageSendTime(int chID, uint32_t msgSendTime);
    void UpdateChannelReadTime(int chID, uint32_t recvTime);
    bool IsNewMessageOnChannel(int chID) const;

    // Channels to look at again. Asked each frame; the answer comes every 0.2 s, and then only when there are some.
    void SetRedDotChannelDirty(int chID) { m_ChannelRedDotDirtyHash.insert(chID); }
    void ClearRedDotChannelDirty() { m_ChannelRedDotDirtyHash.clear(); }
    bool IsRedDotChannelDirty(std::optional<std::vector<int>>& channels);

    void ReadChannelRecvTime(int64_t actorid);
    void WriteChannelReadTimeFile(const Times& data);
    void ResetChannelTimeStamps();

    static Bytes ToBytes(const Times& data);
    // Throws when the data is shorter than it says; `data` has what came before.
    static void FromBytes(ByteView bytes, Times& data);

    BOOST_DESCRIBE_CLASS(ChatReadTimes, (),
                         (UpdateChannelMessageSendTime, UpdateChannelReadTime, IsNewMessageOnChannel,
                          SetRedDotChannelDirty, ClearRedDotChannelDirty, IsRedDotChannelDirty,
                          WriteChannelReadTimeFile, ResetChannelTimeStamps),
                         (), ())

    // ---- for the chat itself
    void DelayWriteChannelReadTime(float seconds);
    void WriteReadTimesNow();  // what waits to be written

private:
    static constexpr float m_ChannelReadTimeDirtyWriteInterval = 3, m_ChannelRedDotDirtyCheckInterval = 0.2f;
    Times m_ChannelMessageSendTime, m_ChannelMessageReadTime;
    std::set<int> m_ChannelRedDotDirtyHash;
    bool m_ChannelReadTimeFileDirty = false;
    float m_ChannelReadTimeFileDirtyTimePass = 0, m_ChannelRedDotDirtyCheckTimePass = 0;
};

}  // namespace client
