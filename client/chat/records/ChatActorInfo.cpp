#include "client/chat/records/ChatActorInfo.h"

#include "client/assets/pools/ObjectPool.h"

namespace client {

void ChatJsonData::Reset() {
    srvIndex = srvShow = 0;
    appendPrefabIndex = resetPrefabIndex = msgVaild = -1;
    sendTime = 0;
    isDecodeEmot = 1;
    msg.clear();
}

using ActorPool = ObjectRecyclablePool<ChatActorInfo>;

CountedPtr<ChatActorInfo> ChatActorInfo::Create() {
    return CountedPtr<ChatActorInfo>(ActorPool::Get().release());
}

CountedPtr<ChatActorInfo> ChatActorInfo::Clone() const {
    ActorPool::pool().CountMade();  // the clone isn't taken from the pool, but will be returned there
    CountedPtr<ChatActorInfo> copy(new ChatActorInfo);
    copy->actorID = actorID;
    copy->actorName = actorName;
    copy->IsGuangBo = IsGuangBo;
    copy->Job = Job;
    copy->actorlevel = actorlevel;
    copy->icon = icon;
    copy->SetJson(json());
    copy->newPrivateChat_timeStamp = newPrivateChat_timeStamp;
    copy->online = online;
    copy->serverID = serverID;
    copy->vipinfo = vipinfo;
    return copy;
}

void ChatActorInfo::SetVipList(const Variant::List& list) {
    vipinfo = std::make_shared<std::vector<uint8_t>>();
    for (const Variant& each : list) vipinfo->push_back(each.As<uint8_t>());
}

void ChatActorInfo::DeleteSelf() {
    ActorPool::Recycle(std::unique_ptr<ChatActorInfo>(this));
}

}  // namespace client
