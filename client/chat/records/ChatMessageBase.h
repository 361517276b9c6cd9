// Messages in channels and private talks: those of players, and notices of the system. Pooled and reference-counted.
//
//     CountedPtr<ChatStruct> message = ChatStruct::Create(eChatMessageType::ePublic);
//     message->id = ChatMessageBase::NextId();
//     message->SetActorInfo(sender);
#pragma once

#include "client/chat/records/ChatActorInfo.h"

namespace client {

enum class eChatMessageType : int32_t { eSystem = 0, ePublic = 1, ePrivate = 2 };
BOOST_DESCRIBE_ENUM(eChatMessageType, eSystem, ePublic, ePrivate)

class ChatMessageBase : public RefObject {
public:
    eChatMessageType _msgType = eChatMessageType::eSystem;
    uint32_t id = 0;                  // increases from message to message
    static inline uint32_t guid = 0;  // the last id used

    static uint32_t NextId() { return ++guid; }
    // Returns the message's additional data, or null for a player's message without a sender. Invalid JSON counts as
    // empty.
    virtual IChatMessageJsonData* GetJsonData() const = 0;
    bool IsExpired(DateTime now) const;

    BOOST_DESCRIBE_CLASS(ChatMessageBase, (), (_msgType, id, guid), (), ())
};

class ChatStruct final : public ChatMessageBase {
public:
    uint8_t channelID = 0;
    std::string msg;
    DateTime receiveTime;  // by the local clock
    bool read = false;
    bool isPrivateOfflineMsg = false;  // the player's own message to somebody who was offline

    // Takes a message from the pool. The caller has to set the channel, text, sender and time.
    static CountedPtr<ChatStruct> Create(eChatMessageType flag);
    void Initialize(eChatMessageType flag);
    void Reset(eChatMessageType flag);

    ChatActorInfo* actorInfo() const { return _actorInfo.get(); }
    CountedPtr<ChatActorInfo> sender() const { return _actorInfo; }  // like actorInfo, for scripts
    void SetActorInfo(CountedPtr<ChatActorInfo> sender) { _actorInfo = std::move(sender); }
    IChatMessageJsonData* GetJsonData() const override { return _actorInfo ? &_actorInfo->safeJsonData() : nullptr; }
    std::string receiveTimeText() const { return receiveTime.Text(); }

    void OnRecycle() { MakeAnew(*this); }

    BOOST_DESCRIBE_CLASS(ChatStruct, (ChatMessageBase), (channelID, msg, read, isPrivateOfflineMsg), (), ())

protected:
    void DeleteSelf() override;

private:
    CountedPtr<ChatActorInfo> _actorInfo;
};

// Additional data about a system notice, received as JSON. The members have the names of the JSON keys.
class SystemMessageJsonData : public IChatMessageJsonData {
public:
    int srvIndex = 0, msgVaild = -1;

    int serverIndex() const override { return srvIndex; }
    void SetExpirationTime() override { ExpireIn(msgVaild); }
    void Reset() {
        srvIndex = 0;
        msgVaild = -1;
    }

    BOOST_DESCRIBE_CLASS(SystemMessageJsonData, (), (srvIndex, msgVaild), (), ())
};

class SystemMessage final : public ChatMessageBase {
public:
    int16_t show_pos = 0;  // where notices of this type are shown
    std::string msg;
    int type = 0;  // type of the notice, 0 to 255

    // Takes a notice from the pool. Its type `sp` must be 0 or a configured type; otherwise this throws KeyNotFound.
    static CountedPtr<SystemMessage> Create(uint8_t sp, const std::string& m, const std::string& jsonstr);
    void Initialize(uint8_t sp, const std::string& m, const std::string& jsonstr);

    const std::string& jsonString() const { return extension_.text(); }
    void SetJsonString(const std::string& text) { extension_.SetText(text); }
    std::shared_ptr<SystemMessageJsonData> jsonData() const { return extension_.Read(); }
    SystemMessageJsonData& safeJsonData() const { return extension_.ReadOrDefaults(); }
    IChatMessageJsonData* GetJsonData() const override { return &safeJsonData(); }

    void OnRecycle() { MakeAnew(*this); }

    BOOST_DESCRIBE_CLASS(SystemMessage, (ChatMessageBase), (show_pos, msg, type), (), ())

protected:
    void DeleteSelf() override;

private:
    JsonExtension<SystemMessageJsonData> extension_;
};

}  // namespace client
