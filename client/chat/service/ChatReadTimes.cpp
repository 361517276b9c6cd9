// Finds the channels with unread messages, and stores the read times in a file.
#include "client/chat/service/ChatReadTimes.h"

#include "client/chat/service/ChatInterface.h"
#include "client/common/UnixHelper.h"
#include "client/script/Serialzer.h"
#include "client/script/UserLocalSetting.h"
#include "engine/core/Attempt.h"
#include "engine/core/Time.h"

namespace client {

// ---- channels with unread messages, which get a red dot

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
    if (!Time::IsDue(m_ChannelRedDotDirtyCheckTimePass, m_ChannelRedDotDirtyCheckInterval)) return false;
    if (m_ChannelRedDotDirtyHash.empty()) return false;
    channels.emplace(m_ChannelRedDotDirtyHash.begin(), m_ChannelRedDotDirtyHash.end());
    return true;
}

void ChatReadTimes::ResetChannelTimeStamps() {
    m_ChannelMessageSendTime.clear();
    m_ChannelMessageReadTime.clear();
}

// ---- the file of the read times

namespace {

constexpr const char* fileName = "ChannelReadTime.bytes";

WriteUserDataHelper FolderOf(int64_t actor) {
    return {std::to_string(actor), "", "default"};
}

}  // namespace

void ChatReadTimes::ReadChannelRecvTime(int64_t actorid) {
    m_ChannelMessageReadTime.clear();
    m_ChannelReadTimeFileDirty = false;
    if (actorid == 0) return;
    Attempt("the read times of the chat", [&] {
        if (std::optional<Bytes> bytes = FolderOf(actorid).ReadAllBytes(fileName))
            FromBytes(*bytes, m_ChannelMessageReadTime);
    });
}

void ChatReadTimes::DelayWriteChannelReadTime(float seconds) {
    if (!m_ChannelReadTimeFileDirty) return;
    m_ChannelReadTimeFileDirtyTimePass += seconds;
    if (m_ChannelReadTimeFileDirtyTimePass >= m_ChannelReadTimeDirtyWriteInterval) WriteReadTimesNow();
}

void ChatReadTimes::WriteReadTimesNow() {
    m_ChannelReadTimeFileDirtyTimePass = 0;
    if (std::exchange(m_ChannelReadTimeFileDirty, false))
        Attempt("the read times of the chat", [&] { WriteChannelReadTimeFile(m_ChannelMessageReadTime); });
}

void ChatReadTimes::WriteChannelReadTimeFile(const Times& data) {
    const ChatInterface* chat = ChatInterface::Instance();
    if (chat && chat->m_MainPlayerID != 0) FolderOf(chat->m_MainPlayerID).WriteAllBytes(fileName, ToBytes(data));
}

// Returns the contents of the file of read times. The file repeats each time as readable text, for developers.
Bytes ChatReadTimes::ToBytes(const Times& data) {
    BinaryWriter out;
    out.Write<int32_t>(int32_t(data.size()));
    for (auto [channel, time] : data) {
        out.Write<int32_t>(channel);
        out.Write<uint32_t>(time);
        out.WriteText(fmt::format("\n{} = {}\n", channel, Helpers::UnixHelper::ShortUnixTimeToDateTime(time).Text()));
    }
    return out.Take();
}

void ChatReadTimes::FromBytes(ByteView bytes, Times& data) {
    BinaryReader in(bytes, fileName);
    for (uint32_t left = in.ReadCount(9); left > 0; --left) {
        const int channel = in.Read<int32_t>();
        data[channel] = in.Read<uint32_t>();
        in.ReadText();
    }
}

}  // namespace client
