// The sender of a chat message, or a partner in a private talk. Pooled; every message holds a reference to its sender.
//
//     CountedPtr<ChatActorInfo> anna = ChatActorInfo::Create();
//     anna->actorID = 10044;
//     anna->SetJson(R"({"srvIndex": 3})");
//     int server = anna->safeJsonData().srvIndex;
#pragma once

#include "client/chat/records/JsonExtension.h"
#include "client/frame/base/RefObject.h"
#include "engine/core/Variant.h"

namespace client {

// Additional data about a message and its sender, received as JSON. The members have the names of the JSON keys.
class ChatJsonData : public IChatMessageJsonData {
public:
    int srvIndex = 0, srvShow = 0;
    int appendPrefabIndex = -1;  // index of the template for a second box below the message; -1: no second box
    uint32_t sendTime = 0;       // by the server's clock
    int isDecodeEmot = 1;
    int resetPrefabIndex = -1;  // index of the template that replaces the usual one; -1: the usual one
    std::string msg;            // text that ChatSimulateChatQuick shows instead of the message
    int msgVaild = -1;          // seconds for which the message is shown; -1: no limit

    int serverIndex() const override { return srvIndex; }
    void SetExpirationTime() override { ExpireIn(msgVaild); }
    int GetPrefabIndex(int pid) const { return resetPrefabIndex == -1 ? pid : resetPrefabIndex; }
    bool GetAppendPrefabIndex(int& index) const {
        index = appendPrefabIndex == -1 ? 0 : appendPrefabIndex;
        return appendPrefabIndex != -1;
    }
    bool IsDecodeEmot() const { return isDecodeEmot == 1; }
    // Resets all fields except the expiration time to their defaults.
    void Reset();

    BOOST_DESCRIBE_CLASS(ChatJsonData, (),
                         (srvIndex, srvShow, appendPrefabIndex, sendTime, isDecodeEmot, resetPrefabIndex, msg, msgVaild,
                          GetPrefabIndex, GetAppendPrefabIndex, IsDecodeEmot),
                         (), ())
};

class ChatActorInfo final : public RefObject {
public:
    int64_t actorID = 0;
    uint16_t actorlevel = 0;
    int icon = 0;
    // Pairs of numbers: whether the player's VIP status is active, and the VIP level. The server sends one pair;
    // scripts can set more. Clones share the list.
    std::shared_ptr<std::vector<uint8_t>> vipinfo = std::make_shared<std::vector<uint8_t>>();
    std::string actorName;
    int serverID = 0;
    bool online = false;
    float newPrivateChat_timeStamp = 0;  // unscaled time of the latest unread message; 0: all are read
    int totalPrivateChat_Count = 0;
    int Job = 0;
    bool IsGuangBo = false;  // the sender's message is a paid broadcast

    static CountedPtr<ChatActorInfo> Create();
    CountedPtr<ChatActorInfo> Clone() const;

    const std::string& json() const { return extension_.text(); }
    void SetJson(std::string_view text) { extension_.SetText(text); }
    // Return the parsed additional data. If the text isn't valid JSON, jsonData throws and safeJsonData returns the
    // defaults.
    std::shared_ptr<ChatJsonData> jsonData() const { return extension_.Read(); }
    ChatJsonData& safeJsonData() const { return extension_.ReadOrDefaults(); }

    Variant::List vipList() const { return Variant::List(vipinfo->begin(), vipinfo->end()); }
    void SetVipList(const Variant::List& list);
    int vipLevel() const { return vipinfo->size() > 1 ? (*vipinfo)[1] : 0; }

    void OnRecycle() { MakeAnew(*this); }

    BOOST_DESCRIBE_CLASS(ChatActorInfo, (),
                         (actorID, actorlevel, icon, actorName, serverID, online, newPrivateChat_timeStamp,
                          totalPrivateChat_Count, Job, IsGuangBo, Clone),
                         (), ())

protected:
    void DeleteSelf() override;

private:
    JsonExtension<ChatJsonData> extension_;
};

}  // namespace client
