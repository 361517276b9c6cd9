// Receives messages. Each message is added to the channels that accept it, shown by the views of these channels and
// passed to the scripts.
//
//     ChatReceiving::RegisterChatMessageHandlers(handler);            // a view; see ChatHandlerBase
//     chat.LocalSystemMessage(0, 3, "the gate opens", "", 0);         // handled like a notice from the server
//
// Until the bottom panel exists, the latest messages are kept for it.
#pragma once

#include "client/chat/records/ChatMessageBase.h"

namespace client {

class ChatHandlerBase;
class NetPacket;
class PacketCursor;

enum class MessageType { Public = 1, Private = 2, System = 3 };
BOOST_DESCRIBE_ENUM(MessageType, Public, Private, System)

struct BottomTmpMessage {
    MessageType Type = MessageType::Public;
    CountedPtr<client::ChatStruct> ChatStruct;  // set for public and private messages, otherwise null
    CountedPtr<client::SystemMessage> SystemMessage;
    BOOST_DESCRIBE_CLASS(BottomTmpMessage, (), (Type, ChatStruct, SystemMessage), (), ())
};

struct Recv_PublicChatMsg_Model {
    int showLevel = 0;  // players below this level don't see the message
    CountedPtr<ChatStruct> info;
    uint8_t flag = 0;  // 1: a broadcast, which only scripts receive
};

class ChatReceiving {
public:
    static inline bool HasBottomCreate = false;
    static inline std::deque<BottomTmpMessage> BottomTmpMessageList;

    static void RegisterSystemMessageHandlers(ChatHandlerBase& o);
    static void RegisterChatMessageHandlers(ChatHandlerBase& o);
    static void UnRegisterSystemMessageHandlers(ChatHandlerBase& o);
    static void UnRegisterChatMessageHandlers(ChatHandlerBase& o);

    // Handles a system notice as if the server had sent it. Throws if the level or type is outside 0 to 255.
    static void PutSystemMessageMySelf(int level, int noticeType, const std::string& message,
                                       const std::string& jsonstr);
    void LocalSystemMessage(uint8_t level, uint8_t type, const std::string& text, const std::string& jsonstr,
                            int channel);
    // Called by scripts when the bottom panel has been created. Shows the waiting messages of the given types in it.
    static void LoadBottomMessage(const std::vector<int>& types);

    // Handles a private message. For the player's own messages, `partner` is the recipient.
    static void HandelChatPrivateMessageMain(ChatStruct& info, bool IsPlayer, ChatActorInfo& partner);

    BOOST_DESCRIBE_CLASS(ChatReceiving, (),
                         (HasBottomCreate, BottomTmpMessageList, PutSystemMessageMySelf, LocalSystemMessage,
                          LoadBottomMessage),
                         (), ())

    // ---- used by the chat itself, not by scripts
    static void RegisterMessages();
    static void Recv_PublicChatMsg(NetPacket& packet);
    static void Recv_SystemMsg(NetPacket& packet);
    static void Recv_PrivateMsg(NetPacket& packet);
    static void Recv_OfflineMsg(NetPacket& packet);
    static void Recv_9_13Msg(NetPacket& packet);
    static void Recv_9_14Msg(NetPacket& packet);

    static void ResetHasReceiveOfflineMsg() { _hasReceiveOfflineMsg.clear(); }
    static void ForgetReplay();
    static void ForgetHandlers();

private:
    static Recv_PublicChatMsg_Model ReadPublicMessage(PacketCursor& in);
    static void HandlePublicMessage(const Recv_PublicChatMsg_Model& model, bool isOffline);
    static void HandelChatPublicMessage(ChatStruct& message, bool isOffline);
    static void HandleSystemMessage(uint8_t level, uint8_t type, const std::string& text, const std::string& jsonstr);
    static void TellChatHandlers(ChatStruct& message, bool isOffline);
    static void KeepForBottomPanel(BottomTmpMessage message);

    static inline std::set<int> _hasReceiveOfflineMsg;  // channels whose offline messages have arrived
    static inline std::vector<Ref<ChatHandlerBase>> ChatMessageHandlers, SystemMessageHandlers;
};

}  // namespace client
