// The mount of a creature: mounting, dismounting, and what follows when the mount's model is loaded, such as passenger
// seats and a larger shadow. A state bit says whether the creature rides (CreatureCore::IsMounting), an attribute which
// mount it has. The rider's own seat is a node of the mount's model; the rider's actor keeps the rider on it
// (actor/model/ActorMount.cpp).
//
//     rider.mount().Mount(2001);
//     rider.mount().UnMount(true);
#pragma once

#include "client/entity/modules/IEntityModule.h"
#include "engine/core/SceneObject.h"

namespace client {

class Actor;
class AttachmentSlot;

class MountModule : public IEntityModule, public EntitySystem::EntityModule::IUpdateEvent {
public:
    static inline float s_DefaultShadowScale = 0.8f;

    explicit MountModule(Creature& owner) : m_Creature(owner) {}
    EntityModuleType typeID() const override { return EntityModuleType::MountModule; }
    int executionOrder() const override { return UpdateEventExecutionOrder::mountModule; }
    void OnUpdate() override;
    void OnRecycle() override;

    void OnStateChangeCheckMount(int newValue, int oldValue);
    virtual void MountByAttribute(int oldValue);
    // Mounts if the creature's state says that it rides, otherwise does nothing. An id below 1 dismounts.
    virtual void Mount(int id);
    // mounts even if the creature's state doesn't say that it rides, but not if the creature is dead
    void MountWhenSeen(int id);
    void UnMount(bool isRestoreWeanpon);
    virtual void MountInternal(int id);  // loads the mount; called when the queued request is executed
    virtual void UnMountInternal(bool isRestoreWeanpon);
    void ShowMount(bool show);

    // ---- called by the actor when the mount has loaded or was left
    void OnMountCallback(AttachmentSlot& slot);
    void OnUnMountCallback();
    void ClearMountSeat();

    // ---- for scripts that load the mount themselves
    void MountActorLoadMainAsset(int id, bool unMountOldFirst);
    void MountActorLoadAttachment(int partID, int id);
    void PlayMountAnimation();

private:
    Actor* mountActor() const;  // null before the first ride
    void FindMountSeat(int modelid);
    void MountRootUnVisible();
    // Fades the mount in or out. Returns false if the mount isn't loaded or has no such animation.
    bool PlayMountEffect(bool appears, std::function<void()> finished);

    Creature& m_Creature;
    int waitsForTrain_ = 0;                       // mount requested while on a train; 0: no request
    std::vector<Ref<Transform>> m_MountSeatList;  // seats on the mount; null where its model lacks the node
    std::vector<Ref<Transform>> m_TempSeatList;   // nodes that carry the passengers; moved to the seats in each frame
};

}  // namespace client
