// What is known of the local player before and beside his creature: the server's record of him, and how people of his
// job are.
//
//     if (PlayerAvatarModel::Instance().PlayerHandle() == record.owner()) ...       // his own pet, say
#pragma once

#include "client/frame/base/Singleton.h"
#include "client/net/EntityAttribute.h"
#include "client/tables/ActorTables.h"

namespace client {

class PlayerAvatarModel : public Singleton<PlayerAvatarModel> {
public:
    static constexpr float defaultMountBillboardOffset = 0.7f;
    CountedPtr<actor_attr> Attributes;  // none until it has arrived, and after the game
    int64_t InteractableEntity = 0;     // whom he can deal with now

    void SetAttribute(CountedPtr<actor_attr> record) { Attributes = std::move(record); }
    int64_t PlayerHandle() const { return Attributes ? Attributes->handle() : 0; }
    void LeaveState() { Attributes = nullptr; }

    static const actorinitconfig* GetAvatarDefault(int job);
    // On a mount: how high the sign over his head hangs, and how much farther the camera stands.
    static float GetAdBoardOffset(int mountModel, int job);
    static float GetCameraDistOffset(int mountModel, int job);
    static const char* GetActorIconName(int sex) { return sex == 1 ? "icon_head_1" : "icon_head_2"; }
};

}  // namespace client
