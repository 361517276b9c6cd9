// What the player says, and the rules for it: how long, how often, and to whom.
//
//     ChatSending::Req_SendPublicMsg(eWorld, "hello", false, 0, "hello");  // false: refused; the player knows why
//
// A private message stands in its talk only when the server has confirmed it.
#pragma once

#include "client/chat/records/ChatMessageBase.h"

namespace client {

class NetPacket;

class ChatSending {
public:
    enum MsgType { Typed = 0, Voice = 1 };

    // Paid ones go out on channel 1. `sourceString` is the text as typed, when its length counts.
    static bool Req_SendPublicMsg(int channelID, const std::string& msg, bool isNeedMoney, int msgType,
                                  const std::string& sourceString);
    // To `specTarget`, or to whom the player has chosen.
    static bool Req_SendPrivateMsg(const std::string& message, ChatActorInfo* specTarget, int msgType,
                                   const std::string& sourceString);
    static int GetSpeakCD(int channelID);  // whole seconds; 0 or less: free
    static CountedPtr<ChatStruct> CreatePrivateChatStruct();
    // What the player's own private messages carry.
    static void SetPrivateMeJson(const std::string& json) { _privateMeJson = json; }

    // The last private message, and whom it was for, until the server confirms it. Earlier ones wait beside it.
    static inline CountedPtr<ChatStruct> chat1;
    static inline CountedPtr<ChatActorInfo> chat2;

    BOOST_DESCRIBE_CLASS(ChatSending, (),
                         (Req_SendPublicMsg, Req_SendPrivateMsg, GetSpeakCD, CreatePrivateChatStruct, SetPrivateMeJson,
                          chat1, chat2),
                         (), ())

    // ---- for the chat itself
    static void Recv_PrivateMsgConfirm(NetPacket& packet);
    static void ShowConfirmed();  // every frame
    static void ForgetOwnSender();

private:
    static bool _ChannelCheck(const std::string& message, const std::string& sourceString, int channelID,
                              std::optional<bool> needMoney);
    static bool _Req_SendPublicMsg(int channelID, const std::string& msg, const std::string& sourceString,
                                   bool isNeedMoney, int msgType);
    static bool _Req_SendPrivateMsg(int64_t actorID, const std::string& actorName, const std::string& message,
                                    int msgType, const std::string& sourceString);
    static CountedPtr<ChatActorInfo> OwnSender();

    struct Sent {
        CountedPtr<ChatStruct> message;
        CountedPtr<ChatActorInfo> target;
        std::optional<double> confirmed = {};  // when
    };
    static void ForgetLost();
    static void KeepLast();
    static void Show(const Sent& sent);

    static inline std::vector<Sent> earlier_;       // than chat1, as they were sent
    static inline uint32_t connection_ = 0;         // that they went out over
    static inline std::map<int, float> mChannelCD;  // when the player last spoke, in game time
    static inline CountedPtr<ChatActorInfo> playerChatActorInfo;
    static inline std::string _privateMeJson;
};

}  // namespace client
