// Sends the player's messages, and checks the rules for their length, frequency and recipient.
//
//     ChatSending::Req_SendPublicMsg(eWorld, "hello", false, 0, "hello");  // false: refused; the player is told why
//
// A private message is added to its talk only when the server has confirmed it.
#pragma once

#include "client/chat/records/ChatMessageBase.h"

namespace client {

class NetPacket;

class ChatSending {
public:
    enum MsgType { Typed = 0, Voice = 1 };

    // Sends a message to a channel; a paid one always goes to channel 1. `sourceString` is the text as typed, if its
    // length should be checked.
    static bool Req_SendPublicMsg(int channelID, const std::string& msg, bool isNeedMoney, int msgType,
                                  const std::string& sourceString);
    // Sends to `specTarget` or, if that is null, to the partner whom the player has chosen.
    static bool Req_SendPrivateMsg(const std::string& message, ChatActorInfo* specTarget, int msgType,
                                   const std::string& sourceString);
    static int GetSpeakCD(int channelID);  // remaining cooldown in whole seconds; 0 or less: ready
    static CountedPtr<ChatStruct> CreatePrivateChatStruct();
    // JSON that is attached to the player's own private messages.
    static void SetPrivateMeJson(const std::string& json) { _privateMeJson = json; }

    // The last private message and its recipient, until the server confirms it. Earlier messages are in earlier_.
    static inline CountedPtr<ChatStruct> chat1;
    static inline CountedPtr<ChatActorInfo> chat2;

    BOOST_DESCRIBE_CLASS(ChatSending, (),
                         (Req_SendPublicMsg, Req_SendPrivateMsg, GetSpeakCD, CreatePrivateChatStruct, SetPrivateMeJson,
                          chat1, chat2),
                         (), ())

    // ---- used by the chat itself, not by scripts
    static void Recv_PrivateMsgConfirm(NetPacket& packet);
    static void ShowConfirmed();  // adds the confirmed messages to their talks; called in every frame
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
        std::optional<double> confirmed = {};  // unscaled time of the confirmation
    };
    static void ForgetLost();
    static void KeepLast();
    static void Show(const Sent& sent);

    // Private messages that the player has sent but that the chat doesn't show yet, in the order of sending. The latest
    // one is in `chat1` instead, until the server confirms it or the player sends another.
    static inline std::vector<Sent> earlier_;
    // id of the connection over which the messages of earlier_ were sent
    static inline uint32_t connection_ = 0;
    static inline std::map<int, float> mChannelCD;  // game time of the player's last message, by channel
    static inline CountedPtr<ChatActorInfo> playerChatActorInfo;
    static inline std::string _privateMeJson;
};

}  // namespace client
