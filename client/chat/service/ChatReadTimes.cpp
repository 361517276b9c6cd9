// The file of the times up to which each channel was read.
#include "client/chat/service/ChatInterface.h"
#include "client/common/UnixHelper.h"
#include "client/script/Serialzer.h"
#include "client/script/UserLocalSetting.h"
#include "engine/core/Attempt.h"

namespace client {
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

// Beside each time stands a note for people who look into the file.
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
