// Converts the latest messages of a private talk to the contents of its file and back.
//
//     Bytes bytes = PrivateChatSerializer::GetBytes(talk);
//     std::vector<CountedPtr<ChatStruct>> messages = PrivateChatDeSerializer::GetObject(bytes);
#pragma once

#include "client/chat/records/ChatMessageBase.h"
#include "client/frame/base/RefList.h"
#include "engine/files/Files.h"

namespace client {

struct PrivateChatSerializer {
    static inline int OfflinePrivateChatNum = 20;  // messages kept for each talk
    static Bytes GetBytes(const RefList<ChatMessageBase>& data);
};

struct PrivateChatDeSerializer {
    // Returns the messages, oldest first. Throws if the data is damaged; only an unreadable date is tolerated and
    // replaced by the default date.
    static std::vector<CountedPtr<ChatStruct>> GetObject(ByteView data);
    // Reads a talk from its file, or returns an empty list if there is no file. A damaged file is renamed, so that the
    // next message doesn't overwrite it.
    static std::vector<CountedPtr<ChatStruct>> ReadTalk(const fs::path& file);
};

}  // namespace client
