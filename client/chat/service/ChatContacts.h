// The player's contacts: the private chat partners that the contacts panel lists, and which of them have sent an unread
// message. Scripts store them in a file as a sequence of records. Only scripts use the last field, InForseShow:
//
//     job-actor id-name-level-last chat time-unread-icon-JSON-forced;
//     2-10044-Anna-60-2024/05/01 10:00:00-False-301--True;
#pragma once

#include "client/chat/records/ChatMessageBase.h"
#include "engine/core/OrderedMap.h"

namespace client {

struct LianXiRenItem {
    uint8_t Job = 0;
    int64_t ActorId = 0;
    std::string Name;
    int Level = 0, Icon = 0;
    std::string ExtendJson;
    DateTime LastChatTime;  // by the local clock
    bool HasUnReadMsg = false, InForseShow = false;
    std::string lastChatTimeText() const { return LastChatTime.Text(); }
    BOOST_DESCRIBE_CLASS(LianXiRenItem, (), (Job, ActorId, Name, Level, Icon, ExtendJson, HasUnReadMsg, InForseShow),
                         (), ())

    // Reads one record of the file. Name and JSON may contain a "-". Returns nullopt for an invalid record.
    static std::optional<LianXiRenItem> Parse(std::string_view record);
};

class ChatContacts {
public:
    OrderedMap<int64_t, std::shared_ptr<LianXiRenItem>> mLianXiRenList;

    // Adds the sender of a private message to the contacts. Scripts show a notice unless the talk with the sender is
    // open.
    static void AddNewReceiver(const ChatStruct* info);
    static bool CheckHasUnRead(int64_t actorID);
    // Shows the notice of the first contact with an unread message, or hides the notice if there is none.
    void RefreshTongZhi();
    // If the list is full, removes the contact with the oldest message, unless `aid` is in the list already.
    void CleanOldestLianXiRen(int64_t aid);

    LianXiRenItem* FindContact(int64_t actorID) const;

    BOOST_DESCRIBE_CLASS(ChatContacts, (), (mLianXiRenList, AddNewReceiver, CheckHasUnRead, RefreshTongZhi), (), ())

    // ---- used by the chat itself, not by scripts
    void LoadContacts(int64_t actorid);

private:
    static constexpr size_t most = 50;
};

}  // namespace client
