// Stores for each channel up to which time it has been read, and the time of its latest message. A channel with unread
// messages gets a red dot. All times are send times of messages, by the server's clock. The read times are written to a
// file of the player 3 s after a change.
//
//     chat.UpdateChannelReadTime(1, message.sendTime);
//     if (chat.IsNewMessageOnChannel(1)) ShowDot(1);
#pragma once

#include "client/Common.h"
#include "engine/files/Bytes.h"

namespace client {

class ChatReadTimes {
public:
    using Times = std::map<int, uint32_t>;  // send times of messages, by channel

    void UpdateChannelMessageSendTime(int chID, uint32_t msgSendTime);
    void UpdateChannelReadTime(int chID, uint32_t recvTime);
    bool IsNewMessageOnChannel(int chID) const;

    // Channels whose red dot needs an update. IsRedDotChannelDirty is called in each frame, but returns true at most
    // every 0.2 s, and only if there are such channels.
    void SetRedDotChannelDirty(int chID) { m_ChannelRedDotDirtyHash.insert(chID); }
    void ClearRedDotChannelDirty() { m_ChannelRedDotDirtyHash.clear(); }
    bool IsRedDotChannelDirty(std::optional<std::vector<int>>& channels);

    void ReadChannelRecvTime(int64_t actorid);
    void WriteChannelReadTimeFile(const Times& data);
    void ResetChannelTimeStamps();

    static Bytes ToBytes(const Times& data);
    // Reads the file's content into `data`. Throws if the content is too short; `data` then contains the entries read
    // so far.
    static void FromBytes(ByteView bytes, Times& data);

    BOOST_DESCRIBE_CLASS(ChatReadTimes, (),
                         (UpdateChannelMessageSendTime, UpdateChannelReadTime, IsNewMessageOnChannel,
                          SetRedDotChannelDirty, ClearRedDotChannelDirty, IsRedDotChannelDirty,
                          WriteChannelReadTimeFile, ResetChannelTimeStamps),
                         (), ())

    // ---- used by the chat itself, not by scripts
    void DelayWriteChannelReadTime(float seconds);
    void WriteReadTimesNow();  // writes pending changes at once

private:
    static constexpr float m_ChannelReadTimeDirtyWriteInterval = 3, m_ChannelRedDotDirtyCheckInterval = 0.2f;
    Times m_ChannelMessageSendTime, m_ChannelMessageReadTime;
    std::set<int> m_ChannelRedDotDirtyHash;
    bool m_ChannelReadTimeFileDirty = false;
    float m_ChannelReadTimeFileDirtyTimePass = 0, m_ChannelRedDotDirtyCheckTimePass = 0;
};

}  // namespace client
