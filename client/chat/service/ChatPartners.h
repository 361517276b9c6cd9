// The player's private talks: the partners, the messages, and the partner to whom the player is writing.
//
//     chat.SetPrivateChatActorIdAndName(10044, "Anna");
//     for (auto& message : *chat.GetPriveateChatMessageList(10044, 10)) ...          // newest first
//
// Each talk has a file with its latest messages. The file is written when the talk is removed from memory, when the
// player leaves, and when the client is paused, since phones may end paused clients.
#pragma once

#include "client/chat/service/PrivateChatFile.h"
#include "engine/core/OrderedMap.h"

namespace client {

class ChatPartners {
public:
    int64_t actorId = 0;  // recipient of the next private message
    std::string actorName;
    std::map<uint32_t, Variant> PrivateChatList;       // only used by scripts
    static inline int MaxRecentPrivateChatActor = 12;  // limit for recent partners, not counting the latest one
    static inline int MaxCacheActorInfo = 32;          // only used by scripts

    static void SetPrivateChatActorIdAndName(int64_t actorId, const std::string& actorName);
    // selects a partner in the chat window; returns false without a window
    static bool SetCurrentChatByActorID(int64_t actorID);
    static void SetCurrentChatExternal(int64_t actorID, uint16_t actorlevel, int icon,
                                       const std::vector<uint8_t>& vipinfo, const std::string& actorName, int serverID,
                                       bool online);
    static void ClearCurrentPrivate();
    static void SetOnlineFlag(int64_t actorID, bool flag);
    static void SetOfflinePrivateChatNum(int num) { PrivateChatSerializer::OfflinePrivateChatNum = num; }

    using Messages = std::vector<CountedPtr<ChatMessageBase>>;
    // Returns at most `num` messages, newest first. Returns nullopt if there is no such talk.
    std::optional<Messages> GetPriveateChatMessageList(int64_t actorID, int num);
    // Returns when the player last chatted with this partner, in seconds since 1970 by the local clock, or -1 if
    // unknown. Mode 2 takes the time from the talk's messages, other modes from the contact.
    static double GetLastChatTime(int64_t actorId, int mode);

    // Whether the player refuses private messages. The setting is saved for each player.
    bool GetShieldPrivateChat() const;
    void SetShieldPrivateChat(bool isShieldPrivateChat);

    static bool GetNewMessage(int64_t uid) { return true; }
    ChatActorInfo* CurrentPrivateChatTarget() const { return mCurrentPrivateChatTarget.get(); }
    // Returns the recipient of the player's private messages, or null if none is chosen.
    CountedPtr<ChatActorInfo> ChosenPartner() const;
    // Returns the talk with the current partner or, without one, with the player who wrote last. Returns null if there
    // is neither.
    const RefList<ChatMessageBase>* GetPrivateChatMessageList();
    // Called when the private channel is opened: chooses the partner whose talk is shown and to whom the player writes.
    void ChooseShownPartner();
    const RefList<ChatActorInfo>& RecentChatActorInfoList() const { return recent_; }
    // Returns the talk with this partner, or null if it isn't in memory.
    const RefList<ChatMessageBase>* FindTalk(int64_t partner) const;
    // Returns whether a window that shows `channel` should show the message. False only for a private message that
    // doesn't belong to the open talk.
    bool BelongsToOpenTalk(const ChatStruct& message, int channel) const;

    BOOST_DESCRIBE_CLASS(ChatPartners, (),
                         (actorId, actorName, PrivateChatList, MaxRecentPrivateChatActor, MaxCacheActorInfo,
                          SetPrivateChatActorIdAndName, SetCurrentChatByActorID, SetCurrentChatExternal,
                          ClearCurrentPrivate, SetOnlineFlag, SetOfflinePrivateChatNum, GetPriveateChatMessageList,
                          GetLastChatTime, GetShieldPrivateChat, SetShieldPrivateChat),
                         (), ())

    // ---- used by the chat itself, not by scripts
    void WriteLocalChat(int64_t targetactorId);
    void SavePrivateTalks();  // writes only talks that have changed
    void ClearMChatPrivateMessageLookup();
    void ClearRecentChatActors() { recent_.Clear(); }

    struct PrivateTalk {
        RefList<ChatMessageBase> messages;  // oldest first
        bool isChanged = false;
        void Append(ChatMessageBase& message, int most);
    };
    // Returns the talk with this partner. Reads it from its file if it isn't in memory.
    PrivateTalk& TalkWith(int64_t partner);
    void EmptyTalk(int64_t partner);
    // adds the partner to the list of recent ones, or updates the existing entry
    void RememberPartner(ChatActorInfo& sender);
    // Called when the player or the server deletes a contact: the private channel no longer opens the talk by itself.
    void RemovePartner(int64_t partner);
    void LoadTalks(int64_t actorid);
    bool RefusesPrivateChat();
    // clears the current recipient of private messages; called when another player enters the game
    void ForgetPartner();

private:
    ChatActorInfo* FindRecent(int64_t actorID) const;
    // returns the talk with this partner, which is read from its file if necessary, or null
    const RefList<ChatMessageBase>* OpenTalk(int64_t partner);
    void CheckRecentPrivateChatListSize();
    CountedPtr<ChatActorInfo> PartnerOf(int64_t partner, const RefList<ChatMessageBase>* talk) const;

    OrderedMap<int64_t, std::unique_ptr<PrivateTalk>> mChatPrivateMessageLookup;
    RefList<ChatActorInfo> recent_;  // partners of recent private chats, in the order in which they were added
    CountedPtr<ChatActorInfo> mCurrentPrivateChatTarget;
    // whether the player refuses private messages; empty until the setting is read
    std::optional<bool> _isShieldPrivateChat;
};

}  // namespace client
