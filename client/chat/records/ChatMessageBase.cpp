#include "client/chat/records/ChatMessageBase.h"

#include "client/assets/pools/ObjectPool.h"
#include "client/chat/service/ChatConfiguration.h"

namespace client {

bool ChatMessageBase::IsExpired(DateTime now) const {
    const IChatMessageJsonData* extension = GetJsonData();
    return extension && extension->ExpirationTime && *extension->ExpirationTime < now;
}

CountedPtr<ChatStruct> ChatStruct::Create(eChatMessageType flag) {
    CountedPtr<ChatStruct> message(ObjectRecyclablePool<ChatStruct>::Get().release());
    message->Initialize(flag);
    return message;
}

void ChatStruct::Initialize(eChatMessageType flag) {
    Reset(flag);
    isPrivateOfflineMsg = false;
}

void ChatStruct::Reset(eChatMessageType flag) {
    _msgType = flag;
    read = false;
}

void ChatStruct::DeleteSelf() {
    ObjectRecyclablePool<ChatStruct>::Recycle(std::unique_ptr<ChatStruct>(this));
}

CountedPtr<SystemMessage> SystemMessage::Create(uint8_t sp, const std::string& m, const std::string& jsonstr) {
    CountedPtr<SystemMessage> message(ObjectRecyclablePool<SystemMessage>::Get().release());
    message->Initialize(sp, m, jsonstr);
    message->safeJsonData().SetExpirationTime();
    return message;
}

void SystemMessage::Initialize(uint8_t sp, const std::string& m, const std::string& jsonstr) {
    type = sp;
    msg = m;
    SetJsonString(jsonstr);
    show_pos = sp == 0 ? int16_t(0) : ChatConfiguration::NoticeTypeDic.At(sp)->Pos;
}

void SystemMessage::DeleteSelf() {
    ObjectRecyclablePool<SystemMessage>::Recycle(std::unique_ptr<SystemMessage>(this));
}

}  // namespace client
