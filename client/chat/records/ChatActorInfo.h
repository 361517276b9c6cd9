// Who sent a chat message, or whom one talks to. Pooled; every message holds its sender.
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

// The members are the keys.
class ChatJsonData : public IChatMessageJsonData {
public:
    int srvIndex = 0, srvShow = 0;
    int appendPrefabIndex = -1;  // a second box of this template below the message
    uint32_t sendTime = 0;       // on the server's clock
    int isDecodeEmot = 1;
    int resetPrefabIndex = -1;  // another template than the usual
    std::string msg;            // what quick lines show instead
    int msgVaild = -1;          // seconds that it is shown

    int serverIndex() const override { return srvIndex; }
    void SetExpirationTime() override { ExpireIn(msgVaild); }
    int GetPrefabIndex(int pid) const { return resetPrefabIndex == -1 ? pid : resetPrefabIndex; }
    bool GetAppendPrefabIndex(int& index) const {
        index = appendPrefabIndex == -1 ? 0 : appendPrefabIndex;
        return appendPrefabIndex != -1;
    }
    bool IsDecodeEmot() const { return isDecodeEmot == 1; }
    // Leaves the expiry alone.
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
    // Active or not, then the level. Clones share the list.
    std::shared_ptr<std::vector<uint8_t>> vipinfo = std::make_shared<std::vector<uint8_t>>();
    std::string actorName;
    int serverID = 0;
    bool online = false;
    float newPrivateChat_timeStamp = 0;  // unscaled time of the newest unread message; 0: none
    int totalPrivateChat_Count = 0;
    int Job = 0;
    bool IsGuangBo = false;  // a paid broadcast

    static CountedPtr<ChatActorInfo> Create();
    CountedPtr<ChatActorInfo> Clone() const;

    const std::string& json() const { return extension_.text(); }
    void SetJson(std::string_view text) { extension_.SetText(text); }
    // Throws while the text is no JSON; the other gives the defaults then.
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
