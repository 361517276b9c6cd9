// Which channels of the chat have messages that the player hasn't seen, and so a red dot.
#include "client/chat/service/ChatReadTimes.h"
#include "engine/core/Time.h"

namespace client {

static uint32_t TimeOf(const ChatReadTimes::Times& times, int channel) {
    auto found = times.find(channel);
    return found == times.end() ? 0 : found->second;
}

void ChatReadTimes::UpdateChannelMessageSendTime(int chID, uint32_t msgSendTime) {
    if (TimeOf(m_ChannelMessageSendTime, chID) > msgSendTime) return;
    m_ChannelMessageSendTime[chID] = msgSendTime;
    SetRedDotChannelDirty(chID);
}

void ChatReadTimes::UpdateChannelReadTime(int chID, uint32_t recvTime) {
    auto [time, isNew] = m_ChannelMessageReadTime.try_emplace(chID, recvTime);
    if (!isNew && time->second >= recvTime) return;
    time->second = recvTime;
    m_ChannelReadTimeFileDirty = true;
    SetRedDotChannelDirty(chID);
}

bool ChatReadTimes::IsNewMessageOnChannel(int chID) const {
    return TimeOf(m_ChannelMessageReadTime, chID) < TimeOf(m_ChannelMessageSendTime, chID);
}

bool ChatReadTimes::IsRedDotChannelDirty(std::optional<std::vector<int>>& channels) {
    channels.reset();
    m_ChannelRedDotDirtyCheckTimePass += Time::delta();
    if (m_ChannelRedDotDirtyCheckTimePass < m_ChannelRedDotDirtyCheckInterval) return false;
    m_ChannelRedDotDirtyCheckTimePass = 0;
    if (m_ChannelRedDotDirtyHash.empty()) return false;
    channels.emplace(m_ChannelRedDotDirtyHash.begin(), m_ChannelRedDotDirtyHash.end());
    return true;
}

void ChatReadTimes::ResetChannelTimeStamps() {
    m_ChannelMessageSendTime.clear();
    m_ChannelMessageReadTime.clear();
}

}  // namespace client
