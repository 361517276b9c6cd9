// The player's private talks: with whom, what was said, and whom he has chosen to write to now.
//
//     chat.SetPrivateChatActorIdAndName(10044, "Anna");
//     for (auto& message : *chat.GetPriveateChatMessageList(10044, 10)) ...          // the newest first
//
// Each talk has a file of its own, with its newest messages. It is written when the talk leaves memory, and when the
// player leaves or the client pauses, for phones end paused clients.
#pragma once

#include "client/chat/service/PrivateChatFile.h"
#include "engine/core/OrderedMap.h"

namespace client {

class ChatPartners {
public:
    int64_t actorId = 0;  // whom the next private message goes to
    std::string actorName;
    std::map<uint32_t, Variant> PrivateChatList;       // the scripts' own
    static inline int MaxRecentPrivateChatActor = 12;  // and one more
    static inline int MaxCacheActorInfo = 32;          // for scripts

    static void SetPrivateChatActorIdAndName(int64_t actorId, const std::string& actorName);
    static bool SetCurrentChatByActorID(int64_t actorID);  // false without a chat window
    static void SetCurrentChatExternal(int64_t actorID, uint16_t actorlevel, int icon,
                                       const std::vector<uint8_t>& vipinfo, const std::string& actorName, int serverID,
                                       bool online);
    static void ClearCurrentPrivate();
    static void SetOnlineFlag(int64_t actorID, bool flag);
    static void SetOfflinePrivateChatNum(int num) { PrivateChatSerializer::OfflinePrivateChatNum = num; }

    using Messages = std::vector<CountedPtr<ChatMessageBase>>;
    // At most `num`, the newest first. None when there is no such talk.
    std::optional<Messages> GetPriveateChatMessageList(int64_t actorID, int num);
    // Whole seconds since 1970 on the local clock, -1 for nobody. Mode 2: of the talk, else of the contact.
    static double GetLastChatTime(int64_t actorId, int mode);

    // Who writes is refused; the player's own setting.
    bool GetShieldPrivateChat() const;
    void SetShieldPrivateChat(bool isShieldPrivateChat);

    static bool GetNewMessage(int64_t uid) { return true; }
    ChatActorInfo* CurrentPrivateChatTarget() const { return mCurrentPrivateChatTarget.get(); }
    // Whom the player writes to. None while he has chosen nobody.
    CountedPtr<ChatActorInfo> ChosenPartner() const;
    // Of the current target, or of whoever wrote last. None without.
    const RefList<ChatMessageBase>* GetPrivateChatMessageList();
    // Whose talk the player sees, him he writes to: for who comes back to the private talks.
    void ChooseShownPartner();
    const RefList<ChatActorInfo>& RecentChatActorInfoList() const { return recent_; }
    const RefList<ChatMessageBase>* FindTalk(int64_t partner) const;  // in memory
    // Whether a window that shows `channel` takes the message: always, but for the private talks, of which it shows one.
    bool BelongsToOpenTalk(const ChatStruct& message, int channel) const;

    BOOST_DESCRIBE_CLASS(ChatPartners, (),
                         (actorId, actorName, PrivateChatList, MaxRecentPrivateChatActor, MaxCacheActorInfo,
                          SetPrivateChatActorIdAndName, SetCurrentChatByActorID, SetCurrentChatExternal,
                          ClearCurrentPrivate, SetOnlineFlag, SetOfflinePrivateChatNum, GetPriveateChatMessageList,
                          GetLastChatTime, GetShieldPrivateChat, SetShieldPrivateChat),
                         (), ())

    // ---- for the chat itself
    void WriteLocalChat(int64_t targetactorId);
    void SavePrivateTalks();  // those that have changed
    void ClearMChatPrivateMessageLookup();
    void ClearRecentChatActors() { recent_.Clear(); }

    struct PrivateTalk {
        RefList<ChatMessageBase> messages;  // oldest first
        bool isChanged = false;
        void Append(ChatMessageBase& message, int most);
    };
    // Reads the file of a talk that left memory before.
    PrivateTalk& TalkWith(int64_t partner);
    void EmptyTalk(int64_t partner);
    void RememberPartner(ChatActorInfo& sender);  // the newest at the end
    void LoadTalks(int64_t actorid);
    bool RefusesPrivateChat();
    void ForgetPartner();  // another player comes

private:
    ChatActorInfo* FindRecent(int64_t actorID) const;
    const RefList<ChatMessageBase>* OpenTalk(int64_t partner);  // also out of its file
    void CheckRecentPrivateChatListSize();
    CountedPtr<ChatActorInfo> PartnerOf(int64_t partner, const RefList<ChatMessageBase>& messages) const;

    OrderedMap<int64_t, std::unique_ptr<PrivateTalk>> mChatPrivateMessageLookup;
    RefList<ChatActorInfo> recent_;  // oldest first
    CountedPtr<ChatActorInfo> mCurrentPrivateChatTarget;
    std::optional<bool> _isShieldPrivateChat;  // unknown until somebody writes
};

}  // namespace client
