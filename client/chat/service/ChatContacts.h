// Whom the player talks to: the list that the contacts panel shows, and who in it has written something unread. The
// scripts keep it in a file, one record behind the other:
//
//     job-actor id-name-level-last chat time-unread-icon-JSON-forced;       2-10044-Anna-60-2024/05/01
//     10:00:00-False-301--True;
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
    DateTime LastChatTime;  // on the local clock
    bool HasUnReadMsg = false, InForseShow = false;
    std::string lastChatTimeText() const { return LastChatTime.Text(); }
    BOOST_DESCRIBE_CLASS(LianXiRenItem, (), (Job, ActorId, Name, Level, Icon, ExtendJson, HasUnReadMsg, InForseShow),
                         (), ())

    // Names and JSON may hold a "-". None for what is no record.
    static std::optional<LianXiRenItem> Parse(std::string_view record);
};

class ChatContacts {
public:
    OrderedMap<int64_t, std::shared_ptr<LianXiRenItem>> mLianXiRenList;

    // Somebody wrote to the player. Unless that talk is open, the scripts show a notice.
    static void AddNewReceiver(const ChatStruct* info);
    static bool CheckHasUnRead(int64_t actorID);
    // Shows the notice of the first contact that has written something unread, or hides it.
    void RefreshTongZhi();
    // Who was silent for longest makes room in a full list, unless `aid` is there already.
    void CleanOldestLianXiRen(int64_t aid);

    LianXiRenItem* FindContact(int64_t actorID) const;

    BOOST_DESCRIBE_CLASS(ChatContacts, (), (mLianXiRenList, AddNewReceiver, CheckHasUnRead, RefreshTongZhi), (), ())

    // ---- for the chat itself
    void LoadContacts(int64_t actorid);

private:
    static constexpr size_t most = 50;
};

}  // namespace client
