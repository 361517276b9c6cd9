// Data about the local player that exists independently of its creature: the server's record, and defaults for each
// job.
//
//     if (PlayerAvatarModel::Instance().PlayerHandle() == record.owner()) ...       // such as the player's own pet
#pragma once

#include "client/frame/base/Singleton.h"
#include "client/net/EntityAttribute.h"
#include "client/tables/ActorTables.h"

namespace client {

class PlayerAvatarModel : public Singleton<PlayerAvatarModel> {
public:
    static constexpr float defaultMountBillboardOffset = 0.7f;
    CountedPtr<actor_attr> Attributes;  // null before the record arrives and after the game has ended
    int64_t InteractableEntity = 0;     // entity the player can interact with at the moment

    void SetAttribute(CountedPtr<actor_attr> record) { Attributes = std::move(record); }
    int64_t PlayerHandle() const { return Attributes ? Attributes->handle() : 0; }
    void LeaveState() { Attributes = nullptr; }

    static const actorinitconfig* GetAvatarDefault(int job);
    // Return the height of a rider's overhead display and the additional distance of the camera, in metres.
    static float GetAdBoardOffset(int mountModel, int job);
    static float GetCameraDistOffset(int mountModel, int job);
    static const char* GetActorIconName(int sex) { return sex == 1 ? "icon_head_1" : "icon_head_2"; }
};

}  // namespace client
