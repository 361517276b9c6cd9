#include "client/chat/records/ChatSettings.h"

#include "client/files/DataLoader.h"
#include "client/files/RawDataDictionary.h"

namespace client {

ChatSettings& ChatSettings::GetChatSettings() {
    if (instance_) return *instance_;
    instance_ = std::make_unique<ChatSettings>();
    static constexpr const char* file = "config/rawsetting/chat_settings.bytes";
    try {
        const Bytes bytes = DataLoader::ReadData(RawDataConfig::rootPath, file);
        BinaryReader in(bytes, file);
        instance_->Read(in);
    } catch (const FileNotFound&) {
    }
    return *instance_;
}

static void ReadPairs(BinaryReader& in, std::map<int, int>& pairs) {
    for (uint32_t left = in.ReadCount(8); left > 0; --left) {
        const int key = in.Read<int>();
        pairs[key] = in.Read<int>();
    }
}

void ChatSettings::Read(BinaryReader& in) {
    ReadPairs(in, flags);
    ReadPairs(in, crown);
    for (uint32_t left = in.ReadCount(24); left > 0; --left) {
        const int channel = in.Read<int>();
        Chat_requirement& needs = channel_settings[channel] = {};
        for (int* value : {&needs.level, &needs.vip, &needs.cost, &needs.cdtime}) *value = in.Read<int>();
        needs.recv_channel.resize(in.ReadCount(4));
        in.ReadArray<int>(needs.recv_channel);
    }
    MaxInput = in.Read<int>();
    MaxEmot = in.Read<int>();
}

}  // namespace client
