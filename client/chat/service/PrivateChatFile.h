// The newest messages of one private talk as the bytes of its file.
//
//     Bytes bytes = PrivateChatSerializer::GetBytes(talk);
//     std::vector<CountedPtr<ChatStruct>> messages = PrivateChatDeSerializer::GetObject(bytes);
#pragma once

#include "client/chat/records/ChatMessageBase.h"
#include "client/frame/base/RefList.h"
#include "engine/files/Files.h"

namespace client {

struct PrivateChatSerializer {
    static inline int OfflinePrivateChatNum = 20;  // messages kept of each talk
    static Bytes GetBytes(const RefList<ChatMessageBase>& data);
};

struct PrivateChatDeSerializer {
    // Oldest first. Throws when the data is damaged; a date that can't be read costs only itself.
    static std::vector<CountedPtr<ChatStruct>> GetObject(ByteView data);
    // None without a file. A damaged one is set aside, so that the next message doesn't end it.
    static std::vector<CountedPtr<ChatStruct>> ReadTalk(const fs::path& file);
};

}  // namespace client
